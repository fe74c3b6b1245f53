import { registerAppDevice } from '../api/app'
import { useGlobalStore } from '../state/globalStore'
import { createUuid } from '../web/createUuid'
import { native } from './native'
import { readDevice } from './readDevice'

const KEY = 'anonymousUserId'

/** The installation's own id. */
async function getAnonymousUserId() {
  const stored = await native.preferences.get({ key: KEY })
  if (stored.value) return stored.value
  const value = createUuid()
  await native.preferences.set({ key: KEY, value })
  return value
}

/** Phone app: tells the platform which device the user is on, and learns whether it may sign in as a guest. */
export async function syncDeviceRegistration() {
  try {
    const { status, data } = await registerAppDevice({
      ...(await readDevice()),
      anonymousUserId: await getAnonymousUserId(),
      screenWidth: window.innerWidth,
      screenHeight: window.innerHeight,
    })
    if (status === 200) useGlobalStore().setIsGuest(data.isGuest)
  } catch {
    // tried again at the next start or sign-in
  }
}
