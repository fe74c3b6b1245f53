import type { QuestionAnswer } from '../../src/service/api/paperRecords.ts'
import { hash } from '../drawings/svg.ts'
import { hoursAgo } from '../model/dates.ts'
import {
  getSolution,
  isMarkedByHand,
  listQuestions,
  markAnswer,
  type GradingOptions,
} from '../model/papers.ts'
import type { Progress } from './classwork.ts'
import type { StoredPaper, StoredQuestion } from './papers/readPapers.ts'

/** What one student, or a group, has answered in one paper. */
export interface Sheet {
  id: number
  paperId: string
  userId: number
  /** What it belongs to: a task of a class, an activity. A book's own paper is just practised. */
  taskId?: number
  roomId?: number
  activityId?: number
  groupId?: number
  answers: QuestionAnswer[]
  /** What a teacher has given, by question. */
  marks: Record<number, { score: number; comment: string }>
  startTime: string
  /** When it was last handed in. */
  finishTime?: string
  /** How its blanks were marked then, or when the teacher had it marked anew. */
  options?: GradingOptions
}

/** Right answers as a student would send them. */
function answerRightly(question: StoredQuestion): QuestionAnswer {
  const { questionId, questionType, blanks } = question
  const solution = getSolution(question)
  if (blanks)
    return {
      questionId,
      isObjective: true,
      answer: '',
      answerList: blanks.map(([answer = ''], n) => ({ id: n + 1, answer })),
    }
  if (questionType === '选词填空')
    return {
      questionId,
      answer: [...solution].map((code, n) => `${n + 1}-${code}`).join(),
      myAnswer: solution,
    }
  if (questionType === '操作题')
    return {
      questionId,
      files: [{ id: 4, fileKey: 'data/stack.zip', fileName: '我的工程.dj', fileExt: '.dj', fileSize: 323 }],
    }
  return { questionId, answer: solution }
}

const WRITTEN = [
  '我觉得关键在于元素之间的关系，位置只是表达关系的一种办法。',
  '先画一张图，再照着图一步一步推，就不容易漏掉边界情况。',
  '书上的例子说明了这一点，我自己又试了一组数据，结果相同。',
  '还没有完全想明白，先写下已经确定的部分。',
]

function inventAnswer(question: StoredQuestion, luck: number): QuestionAnswer {
  const right = answerRightly(question)
  if (isMarkedByHand(question, {}))
    return { ...right, answer: `<p>${WRITTEN[luck % WRITTEN.length]}</p>`, files: [] }
  if (luck % 4 || question.questionType === '操作题') return right
  if (question.blanks)
    return { ...right, answerList: right.answerList!.map((one, n) => (n ? one : { ...one, answer: '1' })) }
  if (/选题/.test(question.questionType)) return { ...right, answer: 'D' }
  return { questionId: right.questionId, answer: '' }
}

/**
 * Invents the sheet behind somebody's progress: different for everybody, the same each time. Where a score was planned,
 * the teacher's marks lead to it; else they lead to a new one, which the progress then has.
 */
export function inventSheet(
  paper: StoredPaper,
  progress: Pick<Progress, 'userId' | 'completeTime' | 'review' | 'score'>,
  isPlanned: boolean,
): Omit<Sheet, 'id'> {
  const { userId, completeTime } = progress
  const sheet: Omit<Sheet, 'id'> = {
    paperId: paper.id,
    userId,
    answers: [],
    marks: {},
    startTime: completeTime ?? hoursAgo(20),
    finishTime: completeTime,
  }
  const byHand: StoredQuestion[] = []
  let score = 0
  const questions = listQuestions(paper)
  for (const question of completeTime ? questions : questions.slice(0, 2)) {
    const luck = isPlanned ? 1 : hash(`${userId}:${question.questionId}`)
    const answer = inventAnswer(question, luck)
    sheet.answers.push(answer)
    const mark = markAnswer(question, answer, {})
    if (mark) score += mark.score
    else byHand.push(question)
  }
  if (progress.review !== 'reviewed') return sheet
  for (const question of byHand) {
    const given = isPlanned
      ? Math.min(question.score, progress.score! - score)
      : Math.round(question.score * (0.6 + (hash(`${userId}${question.questionId}`) % 5) / 10))
    sheet.marks[question.questionId] = { score: given, comment: given === question.score ? '写得很好！' : '' }
    score += given
  }
  progress.score = score
  return sheet
}
