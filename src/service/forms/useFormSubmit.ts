import { readonly, ref } from 'vue'
import { tellFailure } from '../http/failures'

/** Runs a form's handler one at a time: submits while it is busy do nothing. Its failures end here, and are told. */
export function useFormSubmit<Args extends unknown[]>(handler: (...args: Args) => Promise<unknown>) {
  const submitting = ref(false)

  async function submitForm(...args: Args) {
    if (submitting.value) return
    submitting.value = true
    try {
      await handler(...args)
    } catch (error) {
      tellFailure(error as Error)
    } finally {
      submitting.value = false
    }
  }
  return { submitting: readonly(submitting), submitForm }
}
