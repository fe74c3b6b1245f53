import { Dialog, Loading, Notify, Quasar, Ripple } from 'quasar'
import zhCN from 'quasar/lang/zh-CN'
import type { App } from 'vue'
import drawings from './icons.svg?raw'
import kitIcons from './kitIcons'

/** The UI kit as the application and its tests use it. Icons named "icon-…" are our own drawings. */
export function installKit(app: App) {
  app.use(Quasar, {
    plugins: { Dialog, Loading, Notify },
    directives: { Ripple },
    lang: zhCN,
    iconSet: kitIcons,
    config: { capacitor: { backButton: false } }, // the shell decides what the phone's button does
  })
  app.config.globalProperties.$q.iconMapFn = name =>
    name.startsWith('icon-') ? { icon: `svguse:#${name}|0 0 24 24` } : undefined
  // Drawings that live in the page are there at once, in dialogs too; from a file of their own they would pop in.
  if (!document.getElementById('icon-left')) document.body.insertAdjacentHTML('afterbegin', drawings)
  Notify.setDefaults({
    position: 'top',
    timeout: 3000,
    textColor: 'white',
    actions: [closeNotice],
    badgeClass: 'hidden', // else a notice that comes again is numbered at its corner
  })
}

const closeNotice = {
  icon: 'icon-close',
  color: 'white',
  round: true,
  dense: true,
  flat: true,
  'aria-label': '关闭',
}
