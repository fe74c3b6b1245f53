import { settings } from '@/service/settings'
import { loadScriptOnce } from '@/service/web/loadScriptOnce'

/** What other services bring into the page. Where one doesn't load, the feature that needs it says so. */
export function loadExternalScripts() {
  const { captchaScript, videoPlayerStyle, videoPlayerScript, officePreviewScript } = settings
  for (const script of [captchaScript, videoPlayerScript, officePreviewScript])
    if (script) loadScriptOnce(script).catch(() => {})

  if (!videoPlayerStyle) return
  const style = document.createElement('link')
  style.rel = 'stylesheet'
  style.href = videoPlayerStyle
  document.head.prepend(style) // our own rules win
}
