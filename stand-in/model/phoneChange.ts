/*
 * Limits how often an account changes its phone number, ties a short-lived token to the account it
 * was issued for, and turns refusals into ordinary answers.
 */
import { randomUUID } from 'node:crypto'
import type { AccountEnvelope } from '../../src/service/api/account.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'

const TEN_MINUTES = 600_000

/** Twice a year is too often. */
export function mayChangePhone({ phoneChangedAt }: Account) {
  const since = new Date()
  // A negative month reaches into the year before: in March, 2 - 6 = -4 gives September.
  since.setMonth(since.getMonth() - 6)
  // An account that has never changed its number counts as 0, so it passes.
  return (phoneChangedAt ?? 0) < since.getTime()
}

/** Given to who has proved their old number. */
export function issueVerifyToken({ verifyTokens }: Db, { id }: Account) {
  const token = randomUUID()
  verifyTokens[token] = { userId: id, issuedAt: Date.now() }
  return token
}

export function checkVerifyToken({ verifyTokens }: Db, user: Account | undefined, token = '') {
  const issued = verifyTokens[token]
  // An unknown token fails at the id comparison, before `issuedAt` is read.
  const isValid = !!user && issued?.userId === user.id && issued.issuedAt > Date.now() - TEN_MINUTES
  if (!isValid) throw new ApiError(400, '链接无效或已失效')
}

/** These calls answer 200 also when they refuse. */
export function wrap<T>(work: () => T): AccountEnvelope<T> {
  try {
    // `work` must be synchronous, as a promise that rejects later would escape the catch.
    return { succeeded: true, data: work() }
  } catch (refusal) {
    if (refusal instanceof ApiError) return { succeeded: false, message: refusal.message }
    throw refusal
  }
}
