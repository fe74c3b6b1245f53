import type { AccountEnvelope } from '@/service/api/account'

const isRecord = (body: unknown): body is Record<string, unknown> => typeof body === 'object' && body !== null
const findText = (texts: unknown[]) =>
  texts.find((text): text is string => typeof text === 'string' && !!text.trim())

/** Whether a call of a phone change was carried out: its HTTP status doesn't tell. */
export function isEnvelopeSuccess<T>(body: AccountEnvelope<T>) {
  if (!isRecord(body)) return false
  return typeof body.succeeded === 'boolean' ? body.succeeded : body.status === true
}

/** Why it wasn't. What was wrong with a field goes first. */
export function extractErrorMessage(body: unknown) {
  const { exception, message } = isRecord(body) ? (body as AccountEnvelope) : {}
  const errors = isRecord(exception?.errors) ? Object.values(exception.errors).flat() : []
  return findText([...errors, exception?.message, message]) ?? '请求失败，请稍后重试'
}
