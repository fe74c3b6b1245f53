import { ref, type WritableComputedRef } from 'vue'
import { orStay } from '@/service/forms/useConfirm'
import { useLeaveQuestion } from '@/service/forms/useLeaveQuestion'
import type { Id } from '@/service/http/apiTypes'
import { useFormDraft } from '@/ui/forms/useFormDraft'

/** The points and words that a teacher hasn't sent yet. They outlive a page that the tablet ends. */
export function useUnsentGrade<Grade>(grade: WritableComputedRef<Grade>) {
  const describe = () => JSON.stringify(grade.value)
  const stored = ref(describe())
  const hasUnsent = () => describe() !== stored.value

  let handedInAt = ''
  /** Another try of the student, or another teacher's grade, makes the draft worthless. */
  const getBase = () => `${handedInAt} ${stored.value}`
  const { mayLeave, isGivenUp } = useLeaveQuestion(hasUnsent, () => [
    '分数和评语还没有提交，离开后会丢失。',
    orStay('继续批阅'),
  ])
  const draft = useFormDraft<string>(
    () => (hasUnsent() ? { base: getBase(), written: describe() } : undefined),
    isGivenUp,
  )
  return {
    mayLeave,
    /** For work that has just come, with the grade that it has. */
    begin(workId: Id, completeTime?: string | null) {
      stored.value = describe()
      handedInAt = completeTime ?? ''
      const left = draft.open('grade', workId).findWrittenOn(getBase())
      if (left) grade.value = JSON.parse(left) as Grade
    },
    settle() {
      stored.value = describe()
      draft.forget()
    },
  }
}
