import { Dialog, type DialogChainObject } from 'quasar'
import { defineAsyncComponent } from 'vue'

export interface LoginOptions {
  /** Where to go afterwards: the percent-encoded address of a page. */
  returnUrl?: string
  /** Phone app: shows the forms at once instead of the carrier's one-tap login. */
  forceTraditionalLogin?: boolean
  initialLoginTab?: 'mobileForm' | 'accountForm'
}

const Login = defineAsyncComponent(() => import('./Login.vue'))
let open: DialogChainObject | undefined

/** At most one login dialog is open; later calls get the same one. */
export const openLoginDialog = (componentProps: LoginOptions = {}) =>
  (open ??= Dialog.create({ component: Login, componentProps }).onDismiss(() => (open = undefined)))
