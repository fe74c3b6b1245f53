import { registerPlugin } from '@capacitor/core'

/** What the carrier's own page reports: a token, or why there is none. */
export interface CarrierAnswer {
  success: boolean
  token?: string
  code?: string
}

/** Signing in with the phone's own number. */
export const mobileLogin = registerPlugin<{
  onekeyInit(): Promise<void>
  onekeyLogin(): Promise<CarrierAnswer>
  onekeyBind(): Promise<CarrierAnswer>
  closeAuthPage(): Promise<void>
}>('MobileLoginPlugin')

export const weChat = registerPlugin<{
  isInstalled(): Promise<{ installed: boolean }>
  authorize(request: { scope: string; state: string }): Promise<{ code?: string }>
}>('WeChat')
