import { showStartFailure } from './showStartFailure'

/** `settings.js` may have got lost: without it a page would turn to the wrong servers. */
export function requireSettings() {
  if ('appSettings' in window) return
  showStartFailure()
  throw new Error('settings.js is missing or broken')
}
