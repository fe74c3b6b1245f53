import { Notify } from 'quasar'
import type { ApiResponse } from '@/service/http/apiTypes'
import { asksToSignIn, createFailureNotice } from '@/service/http/failures'

/** Says why a paper wasn't taken. Without an answer of the platform there is no reason to tell. */
export function tellWhyNot(answer?: ApiResponse) {
  if (asksToSignIn(answer)) return
  const words = '提交失败，请稍后重试'
  Notify.create(answer ? createFailureNotice(answer, words) : { type: 'negative', message: words })
}
