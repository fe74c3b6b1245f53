import { Notify } from 'quasar'

/** Other sites' pages open without a hold of this one. Browsers then don't tell whether they have opened. */
export function openWindow(url: string, { isOurs = false } = {}) {
  const mayOpen = navigator.userActivation?.isActive !== false
  const opened = window.open(url, '_blank', isOurs ? '' : 'noopener')
  if (isOurs ? opened : mayOpen) return
  Notify.create({
    type: 'warning',
    message: '浏览器拦截了新窗口',
    timeout: 15_000,
    actions: [{ label: '点此打开', color: 'white', handler: () => openWindow(url, { isOurs }) }],
  })
}
