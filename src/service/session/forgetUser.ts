import { useUserStore } from '../state/userStore'

/** For whoever is asked to sign in again and doesn't: else the next call would ask once more. */
export const forgetUser = () => useUserStore().clearStaleUserSession()
