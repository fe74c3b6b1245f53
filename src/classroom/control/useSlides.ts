import { Notify } from 'quasar'
import { onBeforeUnmount, ref, shallowRef } from 'vue'
import {
  getCoursewareConversionResult,
  getCoursewareImageList,
  type CoursewareSlide,
} from '@/service/api/courseware'
import type { Id } from '@/service/http/apiTypes'
import { tellFailure } from '@/service/http/failures'
import { wait } from '@/service/timing/wait'

const POLL_MS = 2000
const LONGEST_MS = 300_000

/** The slides of a courseware. They may have to be converted first, which takes a while. */
export function useSlides(coursewareId: Id) {
  const slides = shallowRef<CoursewareSlide[]>([])
  const isLoading = ref(false)
  let latest = 0
  onBeforeUnmount(() => latest++)

  /** `convert` asks for the newest state of the file. The slides from before stay until there are others. */
  async function load(convert: boolean) {
    const load = ++latest
    isLoading.value = true
    const until = Date.now() + LONGEST_MS
    let answer = await getCoursewareImageList(coursewareId, convert).catch(() => undefined)
    const recordId = answer?.status === 200 ? answer.data.recordId : undefined
    /** A refused look says nothing about the conversion. */
    const isUnderWay = () =>
      answer && (answer.status !== 200 || !['completed', 'failed'].includes(answer.data.status))
    while (load === latest && recordId && isUnderWay() && Date.now() < until) {
      await wait(POLL_MS)
      if (load === latest) answer = await getCoursewareConversionResult(recordId).catch(() => undefined)
    }
    if (load !== latest) return
    isLoading.value = false
    if (answer?.status === 200 && answer.data.status === 'completed')
      slides.value = answer.data.slideItems ?? []
    else if (answer && answer.status !== 200) tellFailure(answer, '获取图片失败')
    else if (!answer || answer.data.status === 'failed')
      Notify.create({ type: 'negative', message: answer?.data.errorMessage || '获取图片失败' })
  }
  return { slides, isLoading, load }
}
