import { randomUUID } from 'node:crypto'
import type { TokenRecord } from '../src/service/api/account.ts'
import type { Db } from './db.ts'

export const SESSION_DAYS = 30

/** The phone app's session of two hours, after which its refresh token buys a new one. */
export function grantTokens({ sessions }: Db, userId: number): TokenRecord {
  const record = { accessToken: randomUUID(), refreshToken: randomUUID(), expiresIn: 7200 }
  const endsAt = Date.now() + record.expiresIn * 1000
  sessions[record.accessToken] = { userId, endsAt, refreshToken: record.refreshToken }
  return record
}

/** A browser's session. Its token travels as a cookie. */
export function openSession({ sessions }: Db, userId: number) {
  const token = randomUUID()
  sessions[token] = { userId, endsAt: Date.now() + SESSION_DAYS * 86_400_000 }
  return token
}

/** Signs a user out everywhere. */
export function revokeSessions(db: Db, userId: number) {
  for (const session of Object.values(db.sessions))
    if (session.userId === userId) Object.assign(session, { endsAt: 0, refreshToken: undefined })
}

/** Whose session it is; nobody's once it has ended. */
export function findUser({ accounts, sessions }: Db, token: string) {
  const session = sessions[token]
  if (session && session.endsAt > Date.now()) return accounts.find(({ id }) => id === session.userId)
}
