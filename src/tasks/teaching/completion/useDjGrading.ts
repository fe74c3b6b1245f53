import { Loading, Notify } from 'quasar'
import { computed, ref, watch } from 'vue'
import { countExamDjFiles, gradeExamDj } from '@/service/api/exams'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useConfirm } from '@/service/forms/useConfirm'
import type { Id } from '@/service/http/apiTypes'
import { tellFailure } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'

const ASK_AGAIN_MS = 3000

/**
 * Files of the kind "dj" can be graded by machine, all at once. The platform knows which they are. `onGraded` hears when
 * a run is over.
 */
export function useDjGrading(
  { originalTaskId, id = originalTaskId, ...task }: TaskDetails,
  roomId: Id,
  onGraded: () => unknown,
) {
  const { makeupExamId, activityId, teachingActivityId } = task
  const answers = { taskId: id!, roomId, makeupExamId, activityId, teachingActivityId }
  const { bookInfo } = useGlobalStore()
  const isOffered = !!id && !!bookInfo.allowCode && ['work', 'exam'].includes(task.taskType ?? '')

  const counts = ref({ djCount: 0, nonDjCount: 0 })
  const isGrading = ref(false)
  /** Runs begun here: what was counted before doesn't know of the latest. */
  let runs = 0
  async function countFiles() {
    if (!isOffered) return
    const before = runs
    const answer = await countExamDjFiles(answers).catch(() => undefined)
    if (runs !== before) return
    if (answer?.status !== 200) return void (counts.value = { djCount: 0, nonDjCount: 0 })
    const { djCount = 0, nonDjCount = 0 } = answer.data
    counts.value = { djCount, nonDjCount }
    isGrading.value = answer.data.isGrading
  }

  watch(isGrading, (isRunning, _, onCleanup) => {
    if (!isRunning) return onGraded()
    const timer = setInterval(countFiles, ASK_AGAIN_MS)
    onCleanup(() => clearInterval(timer))
  })

  const confirm = useConfirm()
  let isBusy = false
  async function grade() {
    if (isBusy) return
    const question = '有学生上传了非dj文件，将只批阅dj文件，是否继续？'
    if (counts.value.nonDjCount && !(await confirm(question))) return
    isBusy = true
    const endLoading = Loading.show({ group: 'dj', message: '正在批阅，请稍后...' })
    const answer = await gradeExamDj(answers).catch(() => undefined)
    endLoading()
    isBusy = false
    runs++
    isGrading.value = true // it may be so after a failure, too: the counts tell
    if (answer?.status !== 200) {
      tellFailure(answer, '批阅失败，请稍后重试！')
      return countFiles()
    }
    Notify.create({ type: 'positive', message: answer.data?.message || '批阅完成！' })
  }
  return { hasFiles: computed(() => counts.value.djCount > 0), isGrading, countFiles, grade }
}
