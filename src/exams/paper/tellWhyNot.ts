import { Notify } from 'quasar'
import type { ApiResponse } from '@/service/http/apiTypes'
import { asksToSignIn, createFailureNotice, settle } from '@/service/http/failures'

/** The platform's answer to a paper, nothing when none came. Whoever sends it says why it wasn't taken, once that is sure. */
export const takeQuietly = <T>(sending: Promise<ApiResponse<T>>) =>
  sending.then(settle, (error: Error) => void settle(error))

/** Says why a paper wasn't taken. Without an answer of the platform there is no reason to tell. */
export function tellWhyNot(answer?: ApiResponse) {
  if (asksToSignIn(answer)) return
  const words = '提交失败，请稍后重试'
  Notify.create(answer ? createFailureNotice(answer, words) : { type: 'negative', message: words })
}
