import { useGlobalStore } from '@/service/state/globalStore'

/** For the field of a new password. */
export const passwordRule = (text: string) =>
  useGlobalStore().regex.test(text) ||
  "密码必须包含数字、字母、特殊字符，至少8位，其中特殊字符只可包含()`~!@#$%^&*-_+=|{}[]:;'<>,.?/"
