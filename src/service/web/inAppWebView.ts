import { Notify } from 'quasar'
import { native } from '../native/native'
import type { WebViewPage } from '../native/plugins/webView'
import { platformFlags } from '../native/platformFlags'

export interface PageToOpen {
  url: string
  title?: string
}

/** Keeps phones from enlarging the text of a page and of its frames. Runs inside that page, so it uses nothing else. */
function fixFontScale() {
  const fix = (page: Document) => {
    if (!page.querySelector('[data-fixed-font-scale]')) {
      const style = page.createElement('style')
      style.setAttribute('data-fixed-font-scale', '1')
      style.textContent =
        'html, body { -webkit-text-size-adjust: 100% !important; text-size-adjust: 100% !important }'
      ;(page.head ?? page.documentElement).append(style)
    }
    // frames of other sites have no document for us
    page.querySelectorAll('iframe').forEach(({ contentDocument }) => contentDocument && fix(contentDocument))
  }
  fix(document)
}
export const fixedFontScaleScript = `(${fixFontScale})()`

export const withFixedFontScale = (page: WebViewPage): WebViewPage =>
  platformFlags.isNativeMobile
    ? { ...page, preShowScript: fixedFontScaleScript, isPresentAfterPageLoad: true }
    : { ...page }

let isFollowing = false
/** The script is gone once the open page leads to another one. */
function followAddress() {
  if (isFollowing) return
  isFollowing = true
  const fix = () => native.webView.executeScript({ code: fixedFontScaleScript }).catch(() => {})
  native.webView.addListener('urlChangeEvent', fix).catch(() => (isFollowing = false))
}

/** For a page that somebody has tapped for: where the phone can't show it, they hear of that, too. */
export async function tellUnopened(opening: Promise<void>) {
  try {
    await opening
  } catch (error) {
    Notify.create({ type: 'negative', message: '加载页面失败' })
    throw error
  }
}

/** Shows a page above the phone app's own. */
export function openInWebView({ url, title }: PageToOpen) {
  followAddress()
  const page = withFixedFontScale({ url, title: title || '\u200B' }) // it takes no empty title
  return tellUnopened(native.webView.open(page))
}
