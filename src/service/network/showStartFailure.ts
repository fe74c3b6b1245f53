import { offlineText } from './offlineText'

/** In place of a page that can't start. Its styles may be missing, too. */
export function showStartFailure() {
  const place = document.querySelector('#q-app, #app') ?? document.body
  place.innerHTML = `
    <p style="padding: 30vh 16px; font: 16px/26px sans-serif; text-align: center; color: #4c5661">
      ${offlineText}<br />
      <button style="height: 44px; margin-top: 16px; padding: 0 24px; border: 0; border-radius: 10px; font: inherit; color: #0048bc; background: #e7effb">重新加载</button>
    </p>`
  place.querySelector('button')!.addEventListener('click', () => location.reload())
}
