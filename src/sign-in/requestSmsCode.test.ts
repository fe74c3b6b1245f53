/*
 * Covers how requestSmsCode ends, with a captcha widget put on window that reports a result as
 * soon as it is shown, or throws. The test server decides which numbers get a code.
 */
import { Notify } from 'quasar'
import { expect, test, vi } from 'vitest'
import { server } from '../../tests/setup/server'
import { requestSmsCode } from './requestSmsCode'

/** Has the captcha passed at once, or closed. */
function answerCaptcha(ret: number) {
  window.CaptchaWidget = class {
    show: () => void
    constructor(_appId: string, report: (result: { ret: number; ticket: string; randstr: string }) => void) {
      // The given ret comes after the spread, so it replaces the one from passCaptcha.
      this.show = () => report({ ...server.passCaptcha(), ret })
    }
  }
}

test('whoever asked for an SMS code learns why none went out', async () => {
  answerCaptcha(0)
  const purpose = { type: 'forgetpassword' } as const
  expect(await requestSmsCode('13800000005', purpose)).toEqual({ isSent: true, reason: '' })
  expect(await requestSmsCode('13900000000', purpose)).toEqual({ isSent: false, reason: '该手机号尚未注册' })
  answerCaptcha(2)
  expect(await requestSmsCode('13800000005')).toEqual({ isSent: false, reason: '' })
  // Just the first call stored a code: the second was refused, and the third ended at the captcha.
  expect(server.db.smsCodes).toHaveLength(1)
})

// Only changePhoneBindNew hands passCaptcha a message of its own.
test.each([
  ['changePhoneVerifyOld', '人机验证初始化失败'],
  ['changePhoneBindNew', '人机验证失败'],
] as const)('a captcha that can’t start says so (%s)', async (type, message) => {
  const notice = vi.spyOn(Notify, 'create').mockReturnValue(() => {})
  window.CaptchaWidget = class {
    show() {
      throw new Error('no network')
    }
  }
  await requestSmsCode('13800000005', { type })
  expect(notice.mock.calls).toEqual([[{ type: 'negative', message }]])
  notice.mockRestore()
})
