import { showStartFailure } from '@/service/network/showStartFailure'
import { isPhoneApp } from './isPhoneApp'
import { isStoreHome } from './isStoreHome'

// What the page shows until the application draws (firstLook.css). The phone app stays empty before its terms are agreed to.
if (!isPhoneApp()) document.documentElement.classList.add(isStoreHome() ? 'opens-store' : 'opens-page')

/** Without its files there is no application that could tell. */
function onError({ target }: Event) {
  const isOwn = target instanceof HTMLScriptElement && target.type === 'module'
  if (isOwn && !document.getElementById('q-app')!.hasChildNodes()) showStartFailure()
}
addEventListener('error', onError, true) // an element's own event doesn't bubble
