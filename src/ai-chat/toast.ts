import { Notify } from 'quasar'

const KINDS = { success: 'positive', error: 'negative', warning: 'warning', info: 'info' } as const

/** Tells the user something at the top of the page. */
export const showToast = (message: string, type: keyof typeof KINDS = 'info', duration = 3000) =>
  Notify.create({ type: KINDS[type], message, timeout: Math.max(0, duration) })

export const toastSuccess = (message: string) => showToast(message, 'success')
export const toastError = (message: string) => showToast(message, 'error')
