import { Notify } from 'quasar'
import { sendMobileCode, type SmsCodeRequest } from '@/service/api/account'
import { passCaptcha } from './dialog/passCaptcha'

/**
 * Has an SMS code sent once the captcha is passed, and tells the user that it is on its way. If none went out, `reason`
 * is what the user has still to be told: nothing when they closed the captcha, or know of the failure already.
 */
export async function requestSmsCode(
  phoneNumber: string,
  purpose: Pick<SmsCodeRequest, 'type' | 'verifyToken'> = {},
  success = '短信验证码已经发送到您的手机，请在5分钟内输入。',
) {
  const captcha = await passCaptcha(purpose.type === 'changePhoneBindNew' ? '人机验证失败' : undefined)
  if (!captcha) return { isSent: false, reason: '' }
  const { status, data } = await sendMobileCode({ phoneNumber, ...captcha, ...purpose, t: 0 })
  if (status !== 200) return { isSent: false, reason: '' }
  if (!data.status) return { isSent: false, reason: data.message || '验证码发送失败' }
  Notify.create({ type: 'positive', message: success })
  return { isSent: true, reason: '' }
}
