import { Dialog } from 'quasar'
import { lazyDialog } from '@/ui/lazyDialog'

export interface ResetPasswordOptions {
  /** Handed on to the login dialog. */
  returnUrl?: string
  /** Leaves out the line that leads back to the login dialog. */
  hideLoginTip?: boolean
  /** Called when the dialog covers the page. */
  onCover?: () => void
}

const ResetPassword = lazyDialog(() => import('./dialog/ResetPassword.vue'))

export const openResetPasswordDialog = (componentProps: ResetPasswordOptions = {}) =>
  Dialog.create({ component: ResetPassword, componentProps })
