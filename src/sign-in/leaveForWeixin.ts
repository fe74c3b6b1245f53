import { Loading, Notify } from 'quasar'
import { getWeixinMpAuthorizeUrl } from '@/service/api/identity'
import { tellFailure } from '@/service/http/failures'
import { offlineText } from '@/service/network/offlineText'
import { settings } from '@/service/settings'
import { getTenantSubdomain } from '@/service/web/getTenantSubdomain'

export const isWeixinBrowser = () => /micromessenger/i.test(navigator.userAgent)

/** The code with which WeChat has led the user back for a sign-in or binding; "" when it hasn't. */
export function readWeixinCode(state: 'login' | 'bind') {
  const query = new URLSearchParams(isWeixinBrowser() ? location.search : '')
  return query.get('state') === state ? (query.get('code') ?? '') : ''
}

/** Session storage: this browser has asked to bind a WeChat identity. */
const BINDING = 'weixinBinding'

/** Whether the user asked for the binding that a `code` in the address would complete. Holds once. */
export function takeBindingMark() {
  const isAsked = sessionStorage.getItem(BINDING) !== null
  sessionStorage.removeItem(BINDING)
  return isAsked
}

/**
 * WeChat's browser: leaves for WeChat's authorisation page. That comes back to this page, on the main site, with a
 * `code` and `state` in the address, which the shell acts on. `path` is the screen to show then.
 */
export async function leaveForWeixin(state: 'login' | 'bind', path = location.hash.slice(1)) {
  const redirect = new URL(`${location.pathname}#${path}`, settings.mainSiteOrigin)
  const subsite = getTenantSubdomain()
  if (subsite) redirect.searchParams.set('subsite', subsite)
  const endLoading = Loading.show({ group: 'weixin' })
  try {
    const answer = await getWeixinMpAuthorizeUrl({ redirectUri: redirect.href, state })
    if (answer.status !== 200) return tellFailure(answer)
    if (state === 'bind') sessionStorage.setItem(BINDING, '1')
    location.assign(answer.data.authorizeUrl)
  } catch {
    Notify.create({ type: 'negative', message: `获取微信授权链接失败:${offlineText}` })
  } finally {
    endLoading()
  }
}
