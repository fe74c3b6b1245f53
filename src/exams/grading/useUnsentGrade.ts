import { onBeforeUnmount, ref, type WritableComputedRef } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import { useWhenHidden } from '@/ui/useWhenHidden'

/** The points and words that a teacher hasn't sent yet. They outlive a page that the tablet ends. */
export function useUnsentGrade<Grade>(grade: WritableComputedRef<Grade>) {
  const describe = () => JSON.stringify(grade.value)
  const stored = ref(describe())
  const hasUnsent = () => describe() !== stored.value

  let handedInAt = ''
  /** Another try of the student, or another teacher's grade, makes the draft worthless. */
  const getBase = () => `${handedInAt} ${stored.value}`
  let draft: ReturnType<typeof openDeviceDraft<string>> | undefined
  const drop = () => draft?.drop()
  useWhenHidden(() => (hasUnsent() ? draft?.keep({ base: getBase(), written: describe() }) : drop()))
  onBeforeUnmount(drop) // who closes the form has been asked

  return {
    hasUnsent,
    /** For work that has just come, with the grade that it has. */
    begin(workId: Id, completeTime?: string | null) {
      stored.value = describe()
      handedInAt = completeTime ?? ''
      draft = openDeviceDraft<string>('grade', workId)
      const left = draft.findWrittenOn(getBase())
      if (left) grade.value = JSON.parse(left) as Grade
    },
    settle() {
      stored.value = describe()
      drop()
    },
  }
}
