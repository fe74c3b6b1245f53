import { Loading } from 'quasar'
import type { Router } from 'vue-router'
import { submitAttendance } from '@/service/api/activities'
import { submitTeachingAttendance } from '@/service/api/attendance'
import { native } from '@/service/native/native'
import { keepReturnUrl } from '@/service/session/returnAddress'
import { useUserStore } from '@/service/state/userStore'
import type { ScanResult } from '@/classroom/readScan'
import { readCheckIn } from '@/classroom/checkInResult'
import { isAuthoringUrl } from '@/service/web/addresses'
import { openAuthorizedWebPage } from '@/service/web/openAuthorizedWebPage'
import { openLoginDialog } from '@/sign-in/openLoginDialog'

/** What the screen shows of it. */
interface ScanViews {
  /** The answer to a class check-in. */
  showCheckIn: (answer: { message?: string }) => void
  /** The card of a check-in; no time is "". */
  showAttendance: (card: { status: string; time: string }) => void
  /** The class that a code belongs to. */
  openRoom: (code: string) => void
}

/** Settles when the phone app is back in front of the scanner, at the latest after 1.5 s. */
async function waitForApp() {
  let timer: ReturnType<typeof setTimeout> | undefined
  let listener: Promise<{ remove: () => Promise<void> }> | undefined
  await new Promise<void>(resolve => {
    timer = setTimeout(resolve, 1500)
    listener = native.app.addListener('appStateChange', ({ isActive }) => isActive && resolve())
  })
  clearTimeout(timer)
  void listener?.then(({ remove }) => remove())
}

async function openPreview(url: string, isAuth: boolean) {
  if (!isAuthoringUrl(url)) return // a code from elsewhere mustn't get the user's session
  if (isAuth) return openAuthorizedWebPage({ url, title: '预览教材' })
  keepReturnUrl(url)
  const hideOverlay = Loading.show({ group: 'scan', message: '正在打开登录...', delay: 0 })
  await waitForApp()
  hideOverlay()
  openLoginDialog()
}

/** Does what a scanned code stands for. Visitors can only look at a preview, once they have signed in, and apply. */
export async function dispatchScan(scan: ScanResult, router: Router, views: ScanViews) {
  const { type, url, code = '', linkType, teachingActivityId } = scan
  const { isAuth } = useUserStore()
  const kind = type.toLowerCase()

  if (type === 'preview' && url) return openPreview(url, isAuth)
  if (type === 'certification') {
    await router.push({ name: 'Certification', query: { code, ...(linkType && { type: linkType }) } })
    return
  }
  if (!isAuth) return
  if (type === 'classroom') {
    const { status, data } = await submitAttendance({ qrcode: code })
    if (status === 200) views.showCheckIn(data)
  } else if (kind === 'attendance') {
    const { status, data } = await submitTeachingAttendance({ code, teachingActivityId })
    if (status !== 200) return
    views.showAttendance(readCheckIn(data))
  } else if (kind === 'room' && code) views.openRoom(code)
}
