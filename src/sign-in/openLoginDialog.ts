import { Dialog, type DialogChainObject } from 'quasar'
import { areaPorts, type LoginOptions } from '@/service/areaPorts'
import { useUserStore } from '@/service/state/userStore'
import { lazyDialog } from '@/ui/lazyDialog'

const Login = lazyDialog(() => import('./dialog/Login.vue'))
let open: DialogChainObject | undefined

/**
 * At most one login dialog is open; later calls get the same one. It leads back to this page, unless told otherwise.
 * `onOk` hears of a sign-in, before the user record is there; `onCancel` of a dialog that was left without one.
 */
export function openLoginDialog(options: LoginOptions = {}) {
  if (open) return open
  const here = encodeURIComponent(location.href)
  const login = { returnUrl: here, ...options }
  const forget = () => {
    if (open === dialog) open = undefined
  }
  // while it slides away the page below is in use again
  const componentProps = { leadsBack: login.returnUrl === here, ...login, onBeforeHide: forget }
  const dialog = Dialog.create({ component: Login, componentProps })
  dialog.onCancel(() => void useUserStore().goOnAsGuest()) // else the next call would ask once more
  return (open = dialog.onDismiss(forget))
}

areaPorts.openLoginDialog = openLoginDialog
