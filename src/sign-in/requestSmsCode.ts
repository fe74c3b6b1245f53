import { Notify } from 'quasar'
import { sendMobileCode, type SmsCodeRequest } from '@/service/api/account'
import { passCaptcha } from './dialog/passCaptcha'

/** Has an SMS code sent once the captcha is passed, and tells the user. True when the code is on its way. */
export async function requestSmsCode(
  phoneNumber: string,
  purpose: Pick<SmsCodeRequest, 'type' | 'verifyToken'> = {},
) {
  const captcha = await passCaptcha()
  if (!captcha) return false
  const { data } = await sendMobileCode({ phoneNumber, ...captcha, ...purpose, t: 0 })
  if (data.status)
    Notify.create({
      type: 'positive',
      message: '短信验证码已经发送到您的手机，请在5分钟内输入。',
    })
  else if (data.message) Notify.create({ type: 'warning', message: data.message })
  return !!data.status
}
