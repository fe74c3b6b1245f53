import type { ExamPaper, ExamQuestion, QuestionResult } from '@/service/api/paperRecords'
import { joinPairs, readBlankTexts } from '@/service/exams/answerTexts'
import { openPaper, type SavedAnswer } from './questions'

/** What was answered to a question. Old sheets keep blanks and connected options in other fields than new ones. */
export function readSaved({
  questionId,
  myAnswer,
  myAnswerList,
  myLeftOptions,
  files,
}: Omit<QuestionResult, 'questionType' | 'answerList'>): SavedAnswer {
  const blanks = readBlankTexts(myAnswer)?.map(answer => ({ answer }))
  const pairs = myLeftOptions?.flatMap(({ code, answerCode }): [string, string][] =>
    answerCode ? [[code, answerCode]] : [],
  )
  return {
    questionId,
    myAnswer: myAnswer || joinPairs(pairs ?? []),
    answerList: myAnswerList?.length ? myAnswerList : blanks,
    files,
  }
}

/** A question with what its sheet adds. A matching question may have its options only there, the left ones first. */
function complete(question: ExamQuestion, result?: QuestionResult): ExamQuestion {
  const { leftOptions, rightOptions } = question
  const listed = (!leftOptions?.length && result?.answerList) || []
  const half = Math.floor(listed.length / 2)
  return {
    ...question,
    answer: result?.answer || question.answer,
    analysis: result?.analysis ?? question.analysis,
    leftOptions: half ? (listed.slice(0, half) as ExamQuestion['leftOptions']) : leftOptions,
    rightOptions: half ? (listed.slice(half) as ExamQuestion['rightOptions']) : rightOptions,
  }
}

/** A paper with the answers of a sheet laid in. */
export function openSheet({ questionGroups = [], ...paper }: ExamPaper, answers: QuestionResult[] = []) {
  const results = new Map(answers.map(result => [result.questionId, result]))
  const groups = questionGroups.map(group => ({
    ...group,
    questions: group.questions?.map(question => complete(question, results.get(question.questionId))),
  }))
  return openPaper({ ...paper, questionGroups: groups }, answers.map(readSaved))
}
