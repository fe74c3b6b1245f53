import type { TokenRecord } from '../api/account'
import { useTokenRecord } from './useTokenRecord'
import { useTokenTimer } from './useTokenTimer'

/** Keeps the session with which a sign-in answered the phone app. */
export async function acceptSession(session: Partial<TokenRecord>) {
  if (!session.accessToken) throw new Error('服务器没有返回登录凭证')
  await useTokenRecord().beginSession(session)
  useTokenTimer().startTokenTimer({ expires: session.expiresIn })
}
