import type { Router } from 'vue-router'
import { areaPorts } from '@/service/areaPorts'
import { platformFlags } from '@/service/native/platformFlags'
import { goToReturnTarget } from '@/service/session/returnAddress'
import { enterSession } from '../enterSession'
import { closeCarrierPage } from './closeCarrierPage'

/** Takes a user who has just signed in to where they were going. The login dialog is gone by then. */
export async function completeSignIn(returnUrl: string, router: Router) {
  if (platformFlags.isNativeMobile) void closeCarrierPage()
  await enterSession()
  await goToReturnTarget(returnUrl, router)
  await areaPorts.initLiveHub()
}
