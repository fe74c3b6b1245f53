import { decodeText } from '../web/decodeText'
import type { Router } from 'vue-router'
import { platformFlags } from '../native/platformFlags'
import { isRoute } from '../nav/isRoute'
import { isAuthoringUrl, isOwnPage } from '../web/addresses'

const KEY = 'returnUrl'

/** The `returnUrl` that the page was opened with, before or within the fragment. */
export const readReturnUrlParam = () =>
  new URLSearchParams(location.search).get(KEY) ||
  new URLSearchParams(location.hash.split('?').slice(1).join('?')).get(KEY) ||
  ''

/** A return address as a whole one, "" for none. It may arrive encoded, or as the path of a route. */
function normalize(value: string, router?: Router) {
  const address = /^https?:\/\//i.test(value) ? value : decodeText(value)
  if (!address) return ''
  if (router && /^\/(?!\/)/.test(address) && isRoute(router, address))
    return new URL(`#${address}`, location.href).href
  try {
    return new URL(address, `${location.protocol}//${location.host}`).href
  } catch {
    return ''
  }
}

/** Whether the address leads to the authoring site, which sends its visitors here to sign in. */
export function isTrustedReturnUrl(address: string) {
  const target = normalize(address)
  return !!target && isAuthoringUrl(target)
}

/** Whoever signs in next is led to `address`, a page of the authoring site. */
export const keepReturnUrl = (address: string) => sessionStorage.setItem(KEY, address)

/** Keeps the address that the page was opened with until the user has signed in. */
export function captureReturnUrl() {
  const address = readReturnUrlParam()
  if (!address) return
  if (isTrustedReturnUrl(address)) keepReturnUrl(address)
  else forgetReturnUrl()
}
export const clearStoredReturnUrl = () => sessionStorage.removeItem(KEY)

/** The way back is taken or given up. While the page's address names one, nobody is asked to sign in once more. */
export function forgetReturnUrl() {
  clearStoredReturnUrl()
  const address = new URL(location.href)
  if (!address.searchParams.has(KEY)) return
  address.searchParams.delete(KEY)
  history.replaceState(history.state, '', address)
}

/** Only whole addresses of the authoring site and of this application are ever followed. */
export const isAllowedReturnTarget = (address: string) =>
  /^[a-z][a-z\d+.-]*:/i.test(address) && (isAuthoringUrl(address) || isOwnPage(address))

/** Where to go after signing in: the stored address, else the given one, when it is allowed. */
export const resolveReturnTarget = (address: string, router: Router) =>
  [sessionStorage.getItem(KEY) ?? '', address].map(one => normalize(one, router)).find(isAllowedReturnTarget)

/** What an address of this very page has behind its "#"; another page would have to load. */
export function findFragment(address: string) {
  const [page, ...fragment] = address.split('#')
  return page === location.href.split('#')[0] ? fragment.join('#') : ''
}

/** Shows the page that the user was on the way to, or the store home. */
export async function goToReturnTarget(address: string, router: Router) {
  const target = resolveReturnTarget(address, router)
  const path = target && findFragment(target)
  forgetReturnUrl()
  if (target && !(platformFlags.isNativeMobile && isAuthoringUrl(target))) {
    if (!path) return location.assign(target)
    const isThere = router.resolve(path).fullPath === router.currentRoute.value.fullPath
    // so the new page knows the way back; the same one would only scroll to its top
    if (!isThere) await router.push(path)
    return
  }
  if (target)
    await import('../web/openAuthorizedWebPage') // only the phone app gets here
      .then(({ openAuthorizedWebPage }) => openAuthorizedWebPage({ url: target, title: '预览教材' }))
      .catch(() => {})
  await router.push({ name: 'Index' })
}
