import type { WeixinFirstSignIn, WeixinSignInAnswer } from '@/service/api/identity'

/** What a first sign-in with WeChat still needs; nothing when the answer is a session. */
export function findFirstSignIn(answer: WeixinSignInAnswer | WeixinFirstSignIn) {
  const step = 'data' in answer && answer.data ? answer.data : answer
  return 'isFirstLogin' in step && step.isFirstLogin ? step : undefined
}
