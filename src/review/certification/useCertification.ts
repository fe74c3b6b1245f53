import { Notify } from 'quasar'
import { computed, ref, watch } from 'vue'
import { useRoute } from 'vue-router'
import {
  applyTeacherBookInvite,
  authTeacherExclusiveLink,
  getTeacherAuthStatus,
  getTeacherBookInviteInfo,
  getTeacherExclusiveLinkInfo,
  type BookInviteInfo,
  type CertificationStatus,
  type TeacherAuthStatus,
} from '@/service/api/applications'
import { areaPorts } from '@/service/areaPorts'
import { useScanCodeMode } from '@/service/book/scanCodeMode'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { takeReason, unlessDone } from '@/service/http/failures'
import { platformFlags } from '@/service/native/platformFlags'
import { acceptSession } from '@/service/session/acceptSession'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { enterSession } from '@/sign-in/enterSession'
import { useWhenShownAgain } from '@/ui/useWhenShownAgain'
import { buildRequest } from './applicationForm'
import { useApplicationForm } from './useApplicationForm'

async function ask<T>(call: Promise<ApiResponse<T>>, words?: string) {
  const answer = await call.catch(() => undefined)
  return { reason: takeReason(answer, words), data: answer?.status === 200 ? answer.data : undefined }
}

const isDone = (answer?: ApiResponse) => answer?.status === 200

/**
 * Where a teacher's certification stands, and the form by which it is applied for. A scanned code fills in the school
 * that it was made for, or invites to a book, which is applied for together with the certification or alone.
 * `getPhoto` gives the file key of the photo that stands in the form, as long as that shows.
 */
export function useCertification(getPhoto: () => string | undefined) {
  const route = useRoute()
  const { scanCode, features } = useScanCodeMode(route)
  const user = useUserStore()
  const status = ref<CertificationStatus | ''>('')
  /** There is something to apply for. */
  const isOpen = computed(() => status.value === '未申请' || status.value === '未通过')
  const disagreeComment = ref('')
  const failure = ref('')
  /** File key of the photo in the last application. */
  const certificate = ref('')
  const exclusiveLinkId = ref<Id>('')
  /** The college of the application that an invitation tells of. */
  let lastTenantId: Id | undefined
  const invitation = ref<BookInviteInfo>()
  /** Why the teacher wants the book of the invitation. */
  const reason = ref('')

  const { form, place, fillInApplication, fillInPhone, takeDraft, forgetDraft } = useApplicationForm(getPhoto)

  function takeStatus({ isConfirmed, applyStatus, disagreeComment: comment }: Partial<TeacherAuthStatus>) {
    status.value = isConfirmed ? '已通过' : applyStatus || '未申请'
    disagreeComment.value = comment ?? ''
    if (isConfirmed) user.updateUserInfo({ isConfirmed: true })
    else if (user.isConfirmedTeacher && isOpen.value) user.updateUserInfo({ isConfirmed: false })
  }

  let loads = 0
  async function load() {
    const count = ++loads
    await user.waitForUser()
    if (count !== loads) return
    void fillInPhone()
    const { loadBookInviteInfo, loadExclusiveInfo } = features.value
    const code = scanCode.value
    const [standing, invited, linked] = await Promise.all([
      user.isAuth && !loadBookInviteInfo ? ask(getTeacherAuthStatus()) : undefined,
      loadBookInviteInfo ? ask(getTeacherBookInviteInfo(code), '获取用书申请信息失败。') : undefined,
      loadExclusiveInfo ? ask(getTeacherExclusiveLinkInfo(code), '获取专属链接信息失败。') : undefined,
    ])
    if (count !== loads) return
    if (linked?.reason) Notify.create({ type: 'negative', message: linked.reason }) // one can apply without the link's school
    const fault = standing?.reason || invited?.reason || ''
    if (!status.value) failure.value = fault // what is shown already stays
    if (fault) return

    invitation.value = invited?.data
    const present: Partial<TeacherAuthStatus> = standing?.data ?? {
      isConfirmed: invited?.data?.isTeacherAuth, // there may be no more to tell of certified teachers
      ...invited?.data?.authStatus,
    }
    if (invited?.data) invited.data.bookApplyDisagreeComment ||= present.disagreeComment
    takeStatus(present)
    if (!isOpen.value) return
    const { auth = {} } = present
    lastTenantId = invited ? auth.tenantId : undefined
    exclusiveLinkId.value = linked?.data?.id ?? auth.exclusiveLinkId ?? ''
    fillInApplication(auth, linked?.data)
    certificate.value = takeDraft(auth) ?? auth.certificate ?? ''
  }
  watch([() => user.userInfo.id, scanCode], load, { immediate: true })
  useWhenShownAgain(() => isOpen.value || load()) // the verdict may have come meanwhile

  const isBookWanted = computed(() => {
    if (!invitation.value) return false
    const { hasAppliedBook, bookApplyStatus = '' } = invitation.value
    return !(hasAppliedBook && ['未处理', '已通过'].includes(bookApplyStatus))
  })
  const isBookOnly = computed(() => isBookWanted.value && !!invitation.value?.isTeacherAuth)
  const isFormShown = computed(() => isOpen.value && !invitation.value?.isTeacherAuth)
  /** Guests with a scanned code are signed in by what they send. */
  const provesPhone = computed(() => !user.isAuth && !!scanCode.value)

  async function applyForBook() {
    const answer = await applyTeacherBookInvite({
      inviteQrKey: scanCode.value,
      memo: reason.value,
    }).catch(unlessDone(() => load().then(() => !isBookWanted.value)))
    if (isDone(answer)) Object.assign(invitation.value!, { hasAppliedBook: true, bookApplyStatus: '未处理' })
    return isDone(answer)
  }

  /** Hands the application in, with the file key of its photo. */
  async function apply(photo: string) {
    const code = scanCode.value
    const isGuest = provesPhone.value
    const body = {
      ...buildRequest(form.value, photo),
      tenantId: lastTenantId || queryText(route.query.tenantId),
      bookId: (!invitation.value && queryText(route.query.bookId)) || undefined,
      tenantIds: code ? undefined : form.value.tenantIds,
      exclusiveLinkId: code ? exclusiveLinkId.value : undefined,
      smsCode: isGuest ? form.value.smsCode : undefined,
      useToken: (isGuest && platformFlags.isNativeMobile) || undefined,
    }
    const invited = {
      exclusiveLinkId: Number(exclusiveLinkId.value) || 0,
      inviteQrKey: code,
      memo: reason.value,
    }
    const call = isBookWanted.value
      ? applyTeacherBookInvite({ ...body, ...invited })
      : authTeacherExclusiveLink(body)
    const answer = await call.catch(unlessDone(() => load().then(() => !isOpen.value)))
    if (isDone(answer)) {
      status.value = '处理中'
      forgetDraft()
      if (isGuest) await signIn(answer!.data)
      if (invitation.value) await load() // it tells of the book
    }
    return isDone(answer)
  }
  async function signIn(session: Parameters<typeof acceptSession>[0]) {
    if (session?.accessToken) await acceptSession(session)
    await enterSession()
    void areaPorts.initLiveHub()
  }

  return {
    status,
    disagreeComment,
    failure,
    certificate,
    form,
    place,
    invitation,
    reason,
    isBookWanted,
    isBookOnly,
    isFormShown,
    scanCode,
    provesPhone,
    load,
    apply,
    applyForBook,
  }
}
