import { computed, shallowRef, type Ref } from 'vue'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import { encodeAnswer, isUploading, type PaperGroup } from '../paper/questions'

/** Knows whether the answers of a paper are still as they were stored. A key typed looks at its own question only. */
export function useUnsavedAnswers(groups: Readonly<Ref<PaperGroup[]>>) {
  const texts = computed(() =>
    groups.value.flatMap(({ questions }) =>
      questions.map(question => computed(() => JSON.stringify(encodeAnswer(question)))),
    ),
  )
  const stored = shallowRef<string[]>([])
  const hasChanges = computed(
    () =>
      texts.value.some((text, index) => text.value !== stored.value[index]) ||
      groups.value.some(({ questions }) => questions.some(isUploading)),
  )

  /** The answers as they are now, and the way to note that these are stored. */
  function takeAnswers() {
    const taken = texts.value.map(text => text.value)
    return {
      answers: taken.map(text => JSON.parse(text) as QuestionAnswer),
      markStored: () => void (stored.value = taken),
    }
  }
  return { hasChanges, stored, takeAnswers }
}
