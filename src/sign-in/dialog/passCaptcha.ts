import { Notify } from 'quasar'
import type { CaptchaFields } from '@/service/api/account'
import { settings } from '@/service/settings'
import { loadScriptOnce } from '@/service/web/loadScriptOnce'

/** What the captcha service's widget reports; `ret` is 0 when the check was passed. */
export interface CaptchaResult {
  ret: number
  ticket: string
  randstr: string
}

declare global {
  interface Window {
    /** The widget of the captcha service's script. */
    CaptchaWidget?: new (appId: string, callback: (result: CaptchaResult) => void) => { show: () => void }
  }
}

/**
 * Shows the captcha. Resolves with what a request has to carry, or with nothing when it wasn't passed. `words` are for
 * one that can't start.
 */
export async function passCaptcha(words = '人机验证初始化失败'): Promise<CaptchaFields | undefined> {
  try {
    if (!window.CaptchaWidget) await loadScriptOnce(settings.captchaScript) // it didn't load with the page
    const { ret, ticket, randstr } = await new Promise<CaptchaResult>(resolve =>
      new window.CaptchaWidget!(settings.captchaAppId, resolve).show(),
    )
    return ret === 0 ? { captcha: ticket, randstr } : undefined
  } catch {
    Notify.create({ type: 'negative', message: words })
  }
}
