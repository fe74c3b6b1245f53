import type { Router } from 'vue-router'
import { areaPorts } from '@/service/areaPorts'
import { platformFlags } from '@/service/native/platformFlags'
import { syncDeviceRegistration } from '@/service/native/syncDeviceRegistration'
import { goToReturnTarget } from '@/service/session/returnAddress'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { closeCarrierPage } from './closeCarrierPage'

/** Takes a user who has just signed in to where they were going. The login dialog is gone by then. */
export async function completeSignIn(returnUrl: string, router: Router) {
  if (platformFlags.isNativeMobile) void closeCarrierPage()
  useGlobalStore().setReaderMode('')
  await useUserStore().fetchUserInfo()
  if (platformFlags.isNativeMobile) void syncDeviceRegistration()
  await goToReturnTarget(returnUrl, router)
  await areaPorts.initLiveHub()
}
