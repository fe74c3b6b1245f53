import { watch, type Ref } from 'vue'
import { forgetReturnUrl } from '@/service/session/returnAddress'

let typed: Record<string, unknown> = {}

/**
 * Fields of the sign-in that are still filled when it comes back: it makes way for the legal texts and for a new
 * password. They are held in memory alone, and a password isn't one of them.
 */
export function keepTyped(fields: Record<string, Ref>) {
  const kept = typed // once that is forgotten, a form that is on its way out changes nothing
  for (const [name, field] of Object.entries(fields)) {
    if (name in kept) field.value = kept[name]
    watch(field, value => (kept[name] = value), { flush: 'sync', immediate: true })
  }
}

export function forgetTyped() {
  typed = {}
}

/** The user doesn't want to sign in: the next sign-in knows nothing of this one, nor of where it would have led. */
export function declineSignIn() {
  forgetTyped()
  forgetReturnUrl()
}
