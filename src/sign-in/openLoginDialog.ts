import { Dialog, type DialogChainObject } from 'quasar'
import { areaPorts, type LoginOptions } from '@/service/areaPorts'
import { lazyDialog } from '@/ui/lazyDialog'

const Login = lazyDialog(() => import('./dialog/Login.vue'))
let open: DialogChainObject | undefined

/**
 * At most one login dialog is open; later calls get the same one. `onOk` hears of a sign-in, before the user record
 * is there; `onCancel` of a dialog that was left without one.
 */
export const openLoginDialog = (componentProps: LoginOptions = {}) =>
  (open ??= Dialog.create({ component: Login, componentProps }).onDismiss(() => (open = undefined)))

areaPorts.openLoginDialog = openLoginDialog
