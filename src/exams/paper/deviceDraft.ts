import { computed, shallowRef, type Ref } from 'vue'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import type { Id } from '@/service/http/apiTypes'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import {
  encodeAnswer,
  isUploading,
  openQuestion,
  type PaperGroup,
  type PaperQuestion,
  type SavedAnswer,
} from './questions'

const toText = (question: PaperQuestion) => JSON.stringify(encodeAnswer(question))

/**
 * The answers of an open paper, beside those that the platform has. What it doesn't have yet stays on the device, by user
 * and paper, and is there again when the paper is opened anew. What another device has stored since isn't undone.
 */
export function useDeviceDraft(paperKey: Id, groups: Readonly<Ref<PaperGroup[]>>) {
  const device = openDeviceDraft<QuestionAnswer[], string[]>('answers', paperKey)
  const questions = computed(() => groups.value.flatMap(group => group.questions))
  /** A key typed looks at its own question only. */
  const texts = computed(() => questions.value.map(question => computed(() => toText(question))))
  const takeTexts = () => texts.value.map(text => text.value)

  /** What the platform has, in the paper's order. "" where that isn't known: an answer of it may have got lost. */
  const stored = shallowRef<string[]>([])
  /** All that it may have. */
  let base: string[] = []
  const isChanged = (question: PaperQuestion, index: number) =>
    texts.value[index]!.value !== stored.value[index] || isUploading(question)
  const hasChanges = computed(() => questions.value.some(isChanged))

  const markStored = (taken: string[]) => void (base = stored.value = taken)
  const parse = (taken: string[]) => taken.map(text => JSON.parse(text) as QuestionAnswer)

  /** What the device keeps may also come from another tab, which has the paper open, too. */
  let isOwn = false
  /** For a page that may end now. */
  function keep() {
    if (hasChanges.value) device.keep({ base, written: parse(takeTexts()) })
    else if (isOwn) device.drop()
    isOwn = hasChanges.value
  }

  /** Lays answers in where they are wanted, and tells how each of them is sent. Controls of the others stay, with the cursor. */
  const layIn = (answers: SavedAnswer[], isWanted: (question: PaperQuestion, index: number) => boolean) =>
    questions.value.map((question, index) => {
      const saved = answers.find(({ questionId }) => questionId === question.questionId)
      if (!saved) return stored.value[index]!
      const opened = openQuestion(question, question.num, saved)
      const text = toText(opened)
      if (text !== texts.value[index]!.value && isWanted(question, index)) Object.assign(question, opened)
      return text
    })

  return {
    hasChanges,
    keep,
    drop: device.drop,
    /** To call with the platform's answers on the screen. Lays in what was written later on this device, if one may answer. */
    begin(canAnswer: boolean) {
      markStored(takeTexts())
      const draft = canAnswer && device.find()
      isOwn = !!draft
      if (draft) layIn(draft.written, (_, index) => draft.base.includes(stored.value[index]!))
    },
    /** Lays in what the platform has by now, but where something was changed here. False when that can't be learnt. */
    async takeNewer(fetchAnswers: () => Promise<SavedAnswer[] | undefined>) {
      const asked = base
      const answers = await fetchAnswers()
      // else they are older than what was sent meanwhile
      if (answers && asked === base) markStored(layIn(answers, (...one) => !isChanged(...one)))
      return !!answers
    },
    /** The answers for sending, and the way to note that the platform has them. */
    takeAnswers() {
      const taken = takeTexts()
      stored.value = stored.value.map((text, index) => (text === taken[index] ? text : ''))
      base = [...new Set([...base, ...taken])]
      keep()
      return {
        answers: parse(taken),
        markStored() {
          markStored(taken)
          keep()
        },
      }
    },
  }
}
