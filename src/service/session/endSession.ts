import { areaPorts, type LoginOptions } from '../areaPorts'
import { useUserStore } from '../state/userStore'
import { useTokenRecord } from './useTokenRecord'
import { useTokenTimer } from './useTokenTimer'

/** Forgets the user and asks for a new sign-in, which leads back to this page. */
export async function endSession(login?: LoginOptions) {
  await useTokenRecord().clearToken()
  useTokenTimer().clearTokenTimer()
  useUserStore().clearStaleUserSession()
  areaPorts.openLoginDialog(login)
}
