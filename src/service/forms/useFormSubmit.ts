import { readonly, ref } from 'vue'

/** Runs a form's handler one at a time: submits while it is busy do nothing. Its failures end here. */
export function useFormSubmit<Args extends unknown[]>(handler: (...args: Args) => Promise<unknown>) {
  const submitting = ref(false)

  async function submitForm(...args: Args) {
    if (submitting.value) return
    submitting.value = true
    try {
      await handler(...args)
    } catch {
      // the HTTP client has told the user what there is to tell
    } finally {
      submitting.value = false
    }
  }
  return { submitting: readonly(submitting), submitForm }
}
