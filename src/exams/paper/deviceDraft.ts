import { computed, shallowRef, type Ref } from 'vue'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import type { Id } from '@/service/http/apiTypes'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import {
  dropGoneOptions,
  encodeAnswer,
  isAnswered,
  isUploading,
  openQuestion,
  type PaperGroup,
  type PaperQuestion,
  type SavedAnswer,
} from './questions'

const toText = (question: PaperQuestion) => JSON.stringify(encodeAnswer(question))
/** The same answer as some platforms give it back: of a word bank they keep the letters, not their blanks. */
const toLetters = (text: string) =>
  text.replace(/"answer":"[\d,A-Z-]+",("myAnswer":("[A-Z]+"))/, '"answer":$2,$1')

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
  /** All that its sheet has had or may have had. A new set with everything that is sent. */
  let base = new Set<string>()
  /** Numbers of the questions that were answered here and, as the last look has shown, on another device. */
  let elsewhere: number[] = []
  const isChanged = (question: PaperQuestion, index: number) =>
    texts.value[index]!.value !== stored.value[index] || isUploading(question)
  const hasChanges = computed(() => questions.value.some(isChanged))

  const parse = (taken: string[]) => taken.map(text => JSON.parse(text) as QuestionAnswer)

  /** What the device keeps may also come from another tab, which has the paper open, too. */
  let isOwn = false
  /** For a page that may end now. */
  function keep() {
    if (hasChanges.value) device.keep({ base: [...base], written: parse(takeTexts()) })
    else if (isOwn) device.drop()
    isOwn = hasChanges.value
  }

  /** Lays an answer in if it is wanted, and tells how it is sent. Controls of the others stay, with the cursor. */
  function layIn(question: PaperQuestion, answers: SavedAnswer[], isWanted: (text: string) => boolean) {
    const saved = answers.find(({ questionId }) => questionId === question.questionId)
    if (!saved) return
    const opened = openQuestion(question, question.num, saved)
    dropGoneOptions(opened)
    const text = toText(opened)
    if (text !== toText(question) && isWanted(text)) Object.assign(question, opened)
    return text
  }
  /**
   * Compares with the platform's sheet. What was sent has arrived when something stands in its place that never stood there
   * before: platforms tidy texts up.
   */
  function compare(answers: SavedAnswer[]) {
    elsewhere = []
    stored.value = questions.value.map((question, index) => {
      const [last, text] = [stored.value[index]!, texts.value[index]!.value]
      const isWritten = isUploading(question) || !(last ? text === last : base.has(text))
      const found = layIn(question, answers, one => !isWritten && (!!last || !base.has(one)))
      if (found === undefined) return isAnswered(encodeAnswer(question)) ? last : text
      base.add(found)
      if (found === toLetters(last)) return last
      if (!last || !isWritten || [last, text].includes(found)) return found
      elsewhere.push(question.num)
      return last
    })
  }

  return {
    questions,
    hasAnswers: () => questions.value.map(encodeAnswer).some(isAnswered),
    hasChanges,
    keep,
    drop: device.drop,
    /** To call with the platform's answers on the screen. Lays in what was written later on this device, if one may answer. */
    begin(canAnswer: boolean) {
      const sent = takeTexts()
      if (canAnswer) questions.value.forEach(dropGoneOptions) // which nobody has written: that is no change
      stored.value = takeTexts()
      base = new Set([...sent, ...stored.value])
      const draft = canAnswer && device.find()
      isOwn = !!draft
      if (!draft) return
      const known = new Set([...draft.base, ...draft.base.map(toLetters)])
      for (const [index, question] of questions.value.entries())
        layIn(question, draft.written, () => known.has(sent[index]!))
    },
    /** Lays in what was answered to the same questions on another sheet. */
    fill(answers: QuestionAnswer[] = []) {
      for (const question of questions.value) layIn(question, answers, () => true)
    },
    /**
     * To call before the platform is asked for its sheet, and again with the answers in it. They are laid in, but where
     * something was changed here: that counts as changed until the sheet has it. False when something was sent meanwhile.
     */
    startLook() {
      const [asked, known, all] = [base, stored.value, questions.value]
      return (answers: SavedAnswer[]) => {
        if (asked === base) compare(answers)
        else {
          // the whole sheet was replaced: what was new in it goes out with the next one
          for (const [index, question] of all.entries())
            if (toText(question) === known[index]) layIn(question, answers, text => !asked.has(text))
        }
        return asked === base
      }
    },
    /** Tells which answers of another device would be lost. */
    describeReplaced: () =>
      elsewhere.length ? `第${elsewhere.join('、')}题在别处也作答过，会由这里的答案替换。` : '',
    /** The answers for sending, and the way to note that the platform has them. */
    takeAnswers() {
      const taken = takeTexts()
      const note = (texts: string[]) => {
        stored.value = texts
        base = new Set([...base, ...taken])
        keep()
      }
      note(stored.value.map((text, index) => (text === taken[index] ? text : '')))
      return { answers: parse(taken), markStored: () => note(taken) }
    },
  }
}
