import { Notify } from 'quasar'
import type { Router } from 'vue-router'
import { areaPorts } from '@/service/areaPorts'
import { platformFlags } from '@/service/native/platformFlags'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { handPageOver, isPageReplaced } from '@/service/session/pageOwner'
import { forgetReturnUrl, goToReturnTarget } from '@/service/session/returnAddress'
import { useUserStore } from '@/service/state/userStore'
import { enterSession } from '../enterSession'
import { closeCarrierPage } from './closeCarrierPage'

/** The group of notices that tell how it went: the last word counts. */
export const SIGN_IN = 'signIn'

/** Takes a user who has just signed in to where they were going. The login dialog is gone by then. */
export async function completeSignIn(returnUrl: string, router: Router) {
  if (platformFlags.isNativeMobile) void closeCarrierPage()
  const isStillHere = rememberScreen(router)
  const user = useUserStore()
  await enterSession()
  const isReplaced = isPageReplaced()
  if (!user.isAuth && !isReplaced) {
    const message = '浏览器没有保存登录状态，请允许使用 Cookie 后重新登录'
    return void Notify.create({ type: 'negative', message, group: SIGN_IN })
  }
  if (isStillHere()) await goToReturnTarget(returnUrl, router)
  else forgetReturnUrl()
  if (!isReplaced) return areaPorts.initLiveHub()
  location.reload()
  handPageOver() // who stays when the browser asks, for words that aren't saved, gets a page of their own after them
}
