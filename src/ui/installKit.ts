import { Dialog, Loading, Notify, Quasar, Ripple } from 'quasar'
import iconSet from 'quasar/icon-set/svg-material-icons'
import zhCN from 'quasar/lang/zh-CN'
import type { App } from 'vue'
import drawings from './icons.svg?url'

/** The UI kit as the application and its tests use it. Icons named "icon-…" are our own drawings. */
export function installKit(app: App) {
  app.use(Quasar, { plugins: { Dialog, Loading, Notify }, directives: { Ripple }, lang: zhCN, iconSet })
  const { iconMapFn } = app.config.globalProperties.$q
  app.config.globalProperties.$q.iconMapFn = name =>
    name.startsWith('icon-') ? { icon: `svguse:${drawings}#${name}|0 0 24 24` } : iconMapFn?.(name)
}
