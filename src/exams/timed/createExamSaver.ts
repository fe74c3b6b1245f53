import { saveExam, type SentSheet } from '@/service/api/exams'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import { describeBlanks } from '@/service/exams/answerTexts'
import { keepAlive } from '@/service/http/keepAlive'
import { persist, readStored } from '@/service/state/persist'
import { noteSave } from '../paper/lateSaves'
import type { useUnsavedAnswers } from '../homework/useUnsavedAnswers'

type Taken = ReturnType<ReturnType<typeof useUnsavedAnswers>['takeAnswers']>
type SheetIds = Omit<SentSheet, 'answers'>

/** Answers that may not have reached the platform, and what it had before them. One exam's at a time. */
interface Draft {
  sheetId: SheetIds['paperResultId']
  base: QuestionAnswer[]
  answers: QuestionAnswer[]
}
const DRAFT = 'examDraft'

/** An exam's answers name all their fields, the blanks also in words. */
const complete = (answer: QuestionAnswer): QuestionAnswer => ({
  answer: '',
  files: [],
  ...answer,
  ...(answer.answerList && { myAnswerStr: describeBlanks(answer.answerList.map(blank => blank.answer)) }),
})

/** Sends what has been answered so far, and keeps it on the device until it has arrived. */
export function createExamSaver(takeAnswers: () => Taken) {
  let ids: SheetIds
  let stored: QuestionAnswer[] = []
  let underWay: { text: string; save: Promise<void> } | undefined

  function markStored(taken: Taken) {
    taken.markStored()
    stored = taken.answers
    persist(DRAFT, null)
  }

  return {
    /** To call with the answers of the platform on the screen. Finds those that were written later, and got lost. */
    begin(sheetIds: SheetIds) {
      ids = sheetIds
      const taken = takeAnswers()
      const draft = readStored<Draft | null>(DRAFT, null)
      taken.markStored()
      stored = taken.answers
      const isNewer =
        String(draft?.sheetId) === String(ids.paperResultId) &&
        JSON.stringify(draft!.base) === JSON.stringify(stored) // else they were changed elsewhere since
      return isNewer ? draft!.answers : undefined
    },
    /** The answers for handing in, and the way to note that they have arrived. */
    takeSheet() {
      const taken = takeAnswers()
      persist(
        DRAFT,
        JSON.stringify({ sheetId: ids.paperResultId, base: stored, answers: taken.answers } satisfies Draft),
      )
      const sheet: SentSheet = { ...ids, answers: taken.answers.map(complete) }
      return { sheet, markStored: () => markStored(taken) }
    },
    /** Sends the answers. The same ones never go out twice at a time. */
    save(isTapped: boolean) {
      const { sheet, markStored } = this.takeSheet()
      const text = JSON.stringify(sheet)
      if (text === underWay?.text) return underWay.save
      const options = isTapped ? {} : { isTapped, ...keepAlive(text.length) }
      const save = saveExam(sheet, options).then(
        ({ status }) => {
          if (status === 200) markStored()
          if (underWay?.save === save) underWay = undefined
        },
        () => {
          if (underWay?.save === save) underWay = undefined
        },
      )
      underWay = { text, save }
      noteSave(save)
      return save
    },
    /** Waits for what is on its way: an older answer must not arrive after a newer one. */
    whenQuiet: async () => underWay?.save,
  }
}
