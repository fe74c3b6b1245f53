// The captcha service's script. Here one press stands for the check; the server issues the ticket.
const { origin } = new URL(document.currentScript.src)

/**
 * The form's method "dialog" makes either button close the dialog and leave its `value` in
 * `returnValue`, which is how `show` tells a pass from a dismissal.
 */
const html = `
  <style>
    .captcha { width: 320px; padding: 0; border: 0; border-radius: 20px; color: var(--ink, #242a31); text-align: center;
      background: var(--raised, #fff); box-shadow: var(--shadow-3); font: var(--type-body, 16px/26px sans-serif) }
    .captcha::backdrop { background: rgba(20, 30, 42, 0.46) }
    .captcha form { display: grid; gap: 20px; justify-items: center; padding: 32px 24px 24px }
    .captcha svg { width: 56px; padding: 14px; border-radius: 50%; color: var(--brand, #0048bc); background: var(--brand-soft, #e7effb) }
    .captcha button { border: 0; cursor: pointer; font: inherit }
    .captcha [value=pass] { width: 100%; height: 44px; border-radius: 10px; color: #fff; background: var(--brand, #0048bc) }
    .captcha [value=close] { position: absolute; top: 4px; right: 4px; width: 44px; height: 44px; color: var(--ink-3, #5f6a76); background: none }
  </style>
  <form method="dialog">
    <svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">
      <path d="M12 3l7 3v5c0 4.6-2.9 8.2-7 10-4.1-1.8-7-5.4-7-10V6zM9 12l2.2 2.2L15.2 10" />
    </svg>
    <div>请确认您不是机器人</div>
    <button value="pass" autofocus>我不是机器人</button>
    <button value="close" aria-label="关闭验证">✕</button>
  </form>`

window.CaptchaWidget = class {
  constructor(appId, callback) {
    this.callback = callback
  }
  show() {
    const dialog = document.createElement('dialog')
    dialog.className = 'captcha'
    dialog.setAttribute('aria-label', '人机验证')
    dialog.innerHTML = html
    // Both buttons and the Escape key end in this one event, so the callback needs no other
    // trigger. The dialog is removed because the next `show` builds a new one.
    dialog.addEventListener('close', async () => {
      dialog.remove()
      const isPassed = dialog.returnValue === 'pass'
      // The request goes to the origin that this script was loaded from, not to the page's. A
      // failed request becomes null, so the caller gets `ret: 2`, just as when the dialog was
      // dismissed.
      const answer = isPassed && (await fetch(`${origin}/captcha/pass`, { method: 'POST' }).catch(() => null))
      this.callback(answer ? await answer.json() : { ret: 2 })
    })
    // It has to be in the document first: `showModal` throws for an element that isn't connected.
    document.body.append(dialog)
    dialog.showModal()
  }
}
