import { saveExam, type SentSheet } from '@/service/api/exams'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import { describeBlanks } from '@/service/exams/answerTexts'
import { keepAlive } from '@/service/http/keepAlive'
import type { useDeviceDraft } from '../paper/deviceDraft'
import { noteSave } from '../paper/lateSaves'

/** An exam's answers name all their fields, the blanks also in words. */
const complete = (answer: QuestionAnswer): QuestionAnswer => ({
  answer: '',
  files: [],
  ...answer,
  ...(answer.answerList && { myAnswerStr: describeBlanks(answer.answerList.map(blank => blank.answer)) }),
})

/** Sends what has been answered so far. */
export function createExamSaver({ takeAnswers }: ReturnType<typeof useDeviceDraft>) {
  let ids: Omit<SentSheet, 'answers'>
  let underWay: { text: string; save: Promise<void> } | undefined

  return {
    setIds: (sheetIds: typeof ids) => void (ids = sheetIds),
    /** The answers for handing in, and the way to note that they have arrived. */
    takeSheet() {
      const { answers, markStored } = takeAnswers()
      const sheet: SentSheet = { ...ids, answers: answers.map(complete) }
      return { sheet, markStored }
    },
    /** Sends the answers. The same ones never go out twice at a time. */
    save(isTapped: boolean) {
      const { sheet, markStored } = this.takeSheet()
      const text = JSON.stringify(sheet)
      if (text === underWay?.text) return underWay.save
      const options = isTapped ? {} : { isTapped, ...keepAlive(text.length) }
      const save = saveExam(sheet, options)
        .catch(() => undefined)
        .then(answer => {
          if (answer?.status === 200) markStored()
          if (underWay?.save === save) underWay = undefined
        })
      underWay = { text, save }
      noteSave(save)
      return save
    },
    /** Waits for what is on its way: an older answer must not arrive after a newer one. */
    whenQuiet: async () => underWay?.save,
  }
}
