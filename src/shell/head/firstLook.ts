import { offlineText } from '@/service/network/offlineText'
import { isPhoneApp } from './isPhoneApp'
import { isStoreHome } from './isStoreHome'

// What the page shows until the application draws (firstLook.css). The phone app stays empty before its terms are agreed to.
if (!isPhoneApp()) document.documentElement.classList.add(isStoreHome() ? 'opens-store' : 'opens-page')

/** Without its files there is no application that could tell. */
function onError({ target }: Event) {
  const place = document.getElementById('q-app')!
  if (!(target instanceof HTMLScriptElement) || target.type !== 'module' || place.hasChildNodes()) return
  place.innerHTML = `<p class="start-failed">${offlineText}<br /><button>重新加载</button></p>`
  place.querySelector('button')!.addEventListener('click', () => location.reload())
}
addEventListener('error', onError, true) // an element's own event doesn't bubble
