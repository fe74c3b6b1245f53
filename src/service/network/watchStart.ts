import { showStartFailure } from './showStartFailure'

/** Without its files there is no application that could tell. */
function onError({ target }: Event) {
  const isOwn = target instanceof HTMLScriptElement && target.type === 'module'
  if (isOwn && !document.querySelector('#q-app, #app')!.hasChildNodes()) showStartFailure()
}
addEventListener('error', onError, true) // an element's own event doesn't bubble
