import { Notify } from 'quasar'
import { isNavigationFailure, NavigationFailureType, type RouteLocationNormalized } from 'vue-router'
import { resolveScanCodeMode, ScanCodeMode } from '@/service/book/scanCodeMode'
import { repeatRequestGuard } from '@/service/http/repeatRequestGuard'
import { platformFlags } from '@/service/native/platformFlags'
import { offlineText } from '@/service/network/offlineText'
import { rememberReaderEntry } from '@/service/nav/readBack'
import { isMoved } from '@/service/nav/useBackToClose'
import { readWeixinCode } from '@/sign-in/leaveForWeixin'
import { openLoginDialog } from '@/sign-in/openLoginDialog'
import { persist } from '@/service/state/persist'
import { useUserStore } from '@/service/state/userStore'
import { APP_NAME } from '@/service/tables/appName'

const OPENED_BY_NOTICE = ['PreparePost', 'ReaderPost', 'PrepareExam', 'ReaderExam']

/** Lets a discussion open the reply that a notice told of, also when the reader has put its address right first. */
export function fromMessagesGuard(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  const isSameTab = from.meta.fromMessages && from.meta.activeName === to.meta.activeName
  if ((from.name === 'MyNotification' || isSameTab) && OPENED_BY_NOTICE.includes(String(to.name)))
    to.meta.fromMessages = true
}

/** Where the user wants to go now. */
let latestTarget: RouteLocationNormalized | undefined
/** What the tab was called when they set off. */
let formerTitle: string | undefined

/** Keeps pages that need a user, or a teacher, from everybody else. */
export async function routeAuthGuard(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  latestTarget = to
  repeatRequestGuard.clearRequestMap()
  formerTitle ??= document.title
  if (to.meta.title) document.title = `${to.meta.title}-${APP_NAME}`
  const user = useUserStore()
  /** A typed address is a step of the tab already: from one more, Back would only lead here again. */
  const leadTo = (name: string) => ({ name, replace: isMoved(to, from) })

  const scanCodeMode = to.name === 'Certification' ? resolveScanCodeMode(to.query) : ScanCodeMode.NORMAL
  if (scanCodeMode !== ScanCodeMode.NORMAL) {
    await user.waitForUser() // the user of the last visit may have left, or be certified since
    if (to !== latestTarget) return // the router calls this one off
    if (user.isStudent) {
      Notify.create({ type: 'warning', message: '仅教师可以申请。' })
      return leadTo('Index')
    }
    if (user.isConfirmedTeacher && scanCodeMode !== ScanCodeMode.THREE_IN_ONE) {
      Notify.create({ type: 'info', message: '您已经是认证教师，无需申请。' })
      return leadTo('Index')
    }
  }

  if (to.meta.requireAuth && !user.isAuth) {
    if (readWeixinCode('login')) return false // the page loads again once it has signed the user in
    // a browser's refusal would ask for a sign-in that leads back
    const options = { withoutSignIn: !platformFlags.isNativeMobile, silentError: true }
    // at its start the page is asking already; a browser would send the same question only after that answer
    const isTold = await (from.matched.length ? user.fetchUserInfo(options) : user.waitForUser())
    if (to !== latestTarget) return // the router calls this one off
    if (!isTold && !user.isAuth) {
      if (!from.matched.length) throw new Error(offlineText) // the shell offers another try
      Notify.create({ type: 'negative', message: '没能查到您的登录状态，请稍后再试' })
      return false
    }
    if (!user.isAuth) {
      const returnUrl = encodeURIComponent(new URL(`#${to.fullPath}`, location.href).href)
      const login = openLoginDialog({ returnUrl, leadsBack: false }) // a typed address is in view already
      const shownTitle = formerTitle
      formerTitle = undefined // the tab is called after the wanted page as long as the dialog is open
      login.onCancel(() => {
        if (user.$router.currentRoute.value !== from) return // a link has led on
        document.title = shownTitle
        // who doesn't sign in stays where they were, unless that is nowhere yet or has no way out but this one
        if (!from.matched.length || from.name === 'Agreement') void user.$router.replace({ name: 'Index' })
      })
      return false
    }
  }
  if (to.name === 'Shelf') return leadTo(user.isTeacher ? 'TeacherBook' : 'MyBooks')
}

/** For the end of each navigation: a page that wasn't left, as its form asks first, gives the tab its name again. */
export function settleTitle(_to: unknown, _from: unknown, failure?: unknown) {
  if (isNavigationFailure(failure, NavigationFailureType.cancelled)) return // the next one is on its way
  if (failure && formerTitle !== undefined) document.title = formerTitle
  formerTitle = undefined
}

const isReaderPath = (path: string) => /reader|prepare/.test(path)
const isClassTabPath = (path: string) => /classroom|classreport|activelist/.test(path)

/** Notes how the reader was entered, for the way back out of it. */
export function readRouteCounter(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  if (!isReaderPath(to.path)) return
  if (!isReaderPath(from.path)) rememberReaderEntry(!from.matched.length)

  const isClassTabMove = isReaderPath(from.path) && (isClassTabPath(to.path) || isClassTabPath(from.path))
  if (!from.name || from.name === 'MyBooks' || from.name === 'TeacherBook' || isClassTabMove) return
  persist('readRouterCount', String(Number(localStorage.getItem('readRouterCount')) + 1))
}
