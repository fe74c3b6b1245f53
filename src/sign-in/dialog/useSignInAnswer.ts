import { onUnmounted } from 'vue'
import { logoutAccount, type SignInAnswer } from '@/service/api/account'
import type { ApiResponse } from '@/service/http/apiTypes'
import { platformFlags } from '@/service/native/platformFlags'
import { acceptSession } from '@/service/session/acceptSession'
import { useUserStore } from '@/service/state/userStore'

interface Emit {
  (event: 'loginSuccess'): void
  (event: 'requirePasswordChange', tempToken: string): void
}

/** What both forms do with the answer to a sign-in. Who has closed the dialog meanwhile doesn't want it any more. */
export function useSignInAnswer(emit: Emit) {
  const { isNativeMobile } = platformFlags
  let isClosed = false
  onUnmounted(() => (isClosed = true))

  return async ({ status, data }: ApiResponse<SignInAnswer>) => {
    if (status !== 200) return
    if (data.requirePasswordChange) return emit('requirePasswordChange', data.tempToken ?? '')
    if (!isClosed) {
      if (isNativeMobile) await acceptSession(data)
      emit('loginSuccess')
    } else if (!isNativeMobile && !useUserStore().isAuth) await logoutAccount(true) // the browser has the cookie
  }
}
