import { platformFlags } from '@/service/native/platformFlags'
import { syncDeviceRegistration } from '@/service/native/syncDeviceRegistration'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'

/** Makes a user who has just signed in known to the application. The live hub is for its caller to start. */
export async function enterSession() {
  useGlobalStore().setReaderMode('')
  const isTold = await useUserStore().fetchUserInfo()
  if (platformFlags.isNativeMobile) void syncDeviceRegistration()
  return isTold
}
