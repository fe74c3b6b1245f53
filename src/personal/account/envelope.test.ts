/*
 * Checks how answers to account calls are read: whether they report success, and which words of a
 * refusal reach the user.
 */
import { expect, test } from 'vitest'
import { extractErrorMessage, isEnvelopeSuccess } from './envelope'

// Blank texts are passed over: `' '` and `''` give way to 号码已被占用. An empty list falls back to the
// message of the exception.
test.each([
  [
    { exception: { errors: { mobileCode: ' ', phone: ['', '号码已被占用'] }, message: '失败' } },
    '号码已被占用',
  ],
  [{ exception: { errors: { phone: [] }, message: '失败' }, message: '其他' }, '失败'],
  [{ exception: null, message: '验证码已过期' }, '验证码已过期'],
  [{ errorMessage: '服务器忙' }, '请求失败，请稍后重试'],
  ['<html>', '请求失败，请稍后重试'],
])('a refusal like %j says %s', (body, words) => expect(extractErrorMessage(body)).toBe(words))

// A boolean `succeeded` outranks `status`, even when the two disagree.
test.each([
  [{ succeeded: true, status: false }, true],
  [{ succeeded: false, status: true }, false],
  [{ status: true }, true],
  [{ data: true }, false],
  ['ok', false],
])('an answer like %j is a success: %s', (body, isSuccess) =>
  expect(isEnvelopeSuccess(body as never)).toBe(isSuccess),
)
