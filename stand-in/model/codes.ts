import { randomInt, randomUUID } from 'node:crypto'
import type { CaptchaFields } from '../../src/service/api/account.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'

const MINUTE = 60_000

/** What the captcha's widget reports once its check is passed. */
export function issueCaptchaTicket(db: Db) {
  const [ticket, randstr] = [randomUUID(), randomUUID().slice(0, 4)]
  db.captchaTickets[ticket] = randstr
  return { ret: 0, ticket, randstr }
}

/** A ticket opens one door, once. */
export function useCaptchaTicket({ captchaTickets }: Db, { captcha, randstr }: CaptchaFields) {
  const isValid = !!captcha && captchaTickets[captcha] === randstr
  delete captchaTickets[captcha]
  if (!isValid) throw new ApiError(400, '请先完成人机验证')
}

/** Refuses a wrong guess, and after five within ten minutes every further one. `what` names what is guessed at. */
export function checkGuess({ wrongGuesses }: Db, what: string, isRight: boolean, refusal: string) {
  const recent = (wrongGuesses[what] ?? []).filter(time => time > Date.now() - 10 * MINUTE)
  if (recent.length >= 5) throw new ApiError(400, '错误次数过多，请10分钟后再试')
  wrongGuesses[what] = isRight ? [] : [...recent, Date.now()]
  if (!isRight) throw new ApiError(400, refusal)
}

/** Makes the code that replaces earlier ones of the same number and purpose. */
export function issueSmsCode(db: Db, phoneNumber: string, type = '') {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  db.smsCodes = db.smsCodes.filter(sent => sent.phoneNumber !== phoneNumber || sent.type !== type)
  db.smsCodes.unshift({ phoneNumber, type, code, sentAt: Date.now() })
  return code
}

/** Uses a code up; it holds for five minutes. */
export function useSmsCode(db: Db, phoneNumber: string, code: string, type = '') {
  const sent = db.smsCodes.find(one => one.phoneNumber === phoneNumber && one.type === type)
  const isRight = sent?.code === code && sent.sentAt > Date.now() - 5 * MINUTE
  checkGuess(db, `sms:${phoneNumber}`, isRight, '验证码不正确或已过期')
  db.smsCodes = db.smsCodes.filter(one => one !== sent)
}
