import { ref, type Ref } from 'vue'
import { useLeaveQuestion } from '@/service/forms/useLeaveQuestion'
import type { Id } from '@/service/http/apiTypes'
import { useFormDraft } from '@/ui/forms/useFormDraft'

/**
 * What a teacher writes for the classes of a semester. No way out takes it away without a question, and after a phone
 * has ended the page it is there again. `kind` tells one form from another.
 */
export function useUnsavedActivity<Draft extends object>(kind: string, semesterId: Id, empty: Draft) {
  const draft = ref(empty) as Ref<Draft>
  /** What the platform has, or what a new form begins with. */
  const saved = ref(JSON.stringify(draft.value))
  const hasText = () => JSON.stringify(draft.value) !== saved.value
  const { mayLeave, isGivenUp } = useLeaveQuestion(hasText)

  /** New forms begin differently each time, with a name of their own. */
  let isNew = true
  const getBase = () => (isNew ? '' : saved.value)
  const device = useFormDraft<Draft, string>(
    () => (hasText() ? { base: getBase(), written: draft.value } : undefined),
    isGivenUp,
  )
  function open(id?: Id) {
    isNew = !id
    return device.open(kind, id ?? `new-${semesterId}`)
  }
  return {
    draft,
    mayLeave,
    /** Shows the stored one with this id, or a new form. What was written there last comes back. */
    begin(stored = draft.value, id?: Id) {
      saved.value = JSON.stringify(stored)
      draft.value = open(id).findWrittenOn(getBase()) ?? stored
    },
    /** The platform has it now. */
    markSaved(id?: Id) {
      saved.value = JSON.stringify(draft.value)
      device.forget()
      open(id)
    },
  }
}
