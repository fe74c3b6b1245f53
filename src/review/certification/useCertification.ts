import { computed, ref, watch } from 'vue'
import { useRoute } from 'vue-router'
import { revealPhone } from '@/service/api/account'
import {
  authTeacherExclusiveLink,
  getTeacherAuthStatus,
  type CertificationStatus,
} from '@/service/api/applications'
import { takeReason } from '@/service/http/failures'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { buildRequest, createForm, readApplication, type ApplicationForm } from './applicationForm'
import { useSchoolPlace } from './useSchoolPlace'

/** Where a teacher's certification stands, and the form by which it is applied for. */
export function useCertification() {
  const { query } = useRoute()
  const user = useUserStore()
  const status = ref<CertificationStatus | ''>('')
  const disagreeComment = ref('')
  const failure = ref('')
  /** File key of the photo in the last application. */
  const certificate = ref('')

  const form = ref(createForm())
  const place = useSchoolPlace(form)
  const filledIn = Object.fromEntries(
    Object.entries(form.value).map(([name, value]) => [name, JSON.stringify(value)]),
  )
  /** Writes down what is known already, except where the user has written something else. */
  function fillIn(known: Partial<ApplicationForm>) {
    for (const [name, value] of Object.entries(known)) {
      if (JSON.stringify(form.value[name as keyof ApplicationForm]) !== filledIn[name]) continue
      Object.assign(form.value, { [name]: value })
      filledIn[name] = JSON.stringify(value)
    }
  }

  async function fillInPhone() {
    const { id, phoneNumber = '' } = user.userInfo
    if (!id || !phoneNumber) return
    let fullNumber: string | undefined = phoneNumber.trim()
    if (fullNumber.includes('*')) {
      const answer = await revealPhone({ userId: String(id) }, { isTapped: false }).catch(() => undefined)
      fullNumber = answer?.status === 200 ? answer.data.phoneNumber : undefined
    }
    if (fullNumber && user.userInfo.id === id) fillIn({ phoneNumber: fullNumber })
  }

  let loads = 0
  async function load() {
    const count = ++loads
    await user.waitForUser()
    if (count !== loads) return
    if (!user.isAuth) return void (status.value ||= '未申请')
    void fillInPhone()
    const answer = await getTeacherAuthStatus().catch(() => undefined)
    if (count !== loads) return
    const reason = takeReason(answer)
    if (!status.value) failure.value = reason // what is shown already stays
    if (answer?.status !== 200) return

    const { isConfirmed, applyStatus, auth, disagreeComment: comment = '' } = answer.data
    status.value = isConfirmed ? '已通过' : applyStatus
    disagreeComment.value = comment
    if (isConfirmed) user.updateUserInfo({ isConfirmed: true })
    if (applyStatus !== '未通过' && applyStatus !== '未申请') return
    user.updateUserInfo({ isConfirmed: false })
    if (!auth) return
    fillIn(readApplication(auth))
    certificate.value = auth.certificate ?? ''
  }
  watch(() => user.userInfo.id, load, { immediate: true })

  /** Hands the application in, with the file key of its photo. */
  async function apply(photo: string) {
    const body = {
      ...buildRequest(form.value, photo),
      tenantId: queryText(query.tenantId),
      bookId: queryText(query.bookId) || undefined,
      smsCode: undefined,
    }
    const answer = await authTeacherExclusiveLink(body).catch(() => undefined)
    if (!answer) await load() // it may have been carried out
    const isDone = answer?.status === 200 || answer?.status === 204
    if (isDone) status.value = '处理中'
    return isDone
  }

  const isOpen = computed(() => status.value === '未申请' || status.value === '未通过')
  return { status, disagreeComment, failure, certificate, form, place, isOpen, load, apply }
}
