/** A mobile number of mainland China: eleven digits, the first a 1. */
export const isPhoneNumber = (text: string) => /^1\d{10}$/.test(text)

/** Rules of a phone field. */
export const phoneRules = [
  (text: string) => !!text || '请输入手机号',
  (text: string) => isPhoneNumber(text) || '请输入正确的手机号',
]
