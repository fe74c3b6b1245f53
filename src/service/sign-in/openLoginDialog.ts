import { Dialog, type DialogChainObject } from 'quasar'
import { lazyDialog } from '@/ui/lazyDialog'

export type LoginTab = 'mobileForm' | 'accountForm'

export interface LoginOptions {
  /** Where to go afterwards: the percent-encoded address of a page. */
  returnUrl?: string
  /** Phone app: shows the forms at once instead of the carrier's one-tap login. */
  forceTraditionalLogin?: boolean
  initialLoginTab?: LoginTab
}

const Login = lazyDialog(() => import('./Login.vue'))
let open: DialogChainObject | undefined

/**
 * At most one login dialog is open; later calls get the same one. `onOk` hears of a sign-in, before the user record
 * is there; `onCancel` of a dialog that was left without one.
 */
export const openLoginDialog = (componentProps: LoginOptions = {}) =>
  (open ??= Dialog.create({ component: Login, componentProps }).onDismiss(() => (open = undefined)))
