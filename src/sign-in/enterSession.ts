import { platformFlags } from '@/service/native/platformFlags'
import { syncDeviceRegistration } from '@/service/native/syncDeviceRegistration'
import { holdWrites } from '@/service/session/heldWrites'
import { countSession } from '@/service/session/useTokenRecord'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'

/**
 * Makes a user who has just signed in known to the application. The live hub is for its caller to start. Until the platform
 * has told who it is, nothing is written: the page may hold what another person has begun.
 */
export async function enterSession() {
  if (!platformFlags.isNativeMobile) countSession()
  useGlobalStore().setReaderMode('')
  await holdWrites(useUserStore().learnUser())
  if (platformFlags.isNativeMobile) void syncDeviceRegistration()
}
