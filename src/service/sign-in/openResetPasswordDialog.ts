import { Dialog } from 'quasar'
import { defineAsyncComponent } from 'vue'

export interface ResetPasswordOptions {
  /** Handed on to the login dialog. */
  returnUrl?: string
  /** Leaves out the line that leads back to the login dialog. */
  hideLoginTip?: boolean
}

const ResetPassword = defineAsyncComponent(() => import('./ResetPassword.vue'))

export const openResetPasswordDialog = (componentProps: ResetPasswordOptions = {}) =>
  Dialog.create({ component: ResetPassword, componentProps })
