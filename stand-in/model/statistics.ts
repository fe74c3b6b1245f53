/*
 * Turns the handed-in sheets of one class into the statistics of a homework or exam, and lists the
 * answers to a single question. describeResults marks each sheet once, then works out the
 * questions from these marks and the score levels from the totals. Knowledge points come after the
 * questions because they read the rates computed there. Nothing is stored, so the figures follow
 * the sheets as they are at the time of the call.
 */
import type { QuestionAnswerRecord, TaskPaperStatistics } from '../../src/service/api/taskStatistics.ts'
import type { Db } from '../db.ts'
import type { Room } from '../seed/classes.ts'
import type { StoredQuestion } from '../seed/papers/readPapers.ts'
import { findArticle } from './articles.ts'
import { listHandedIn } from './grading.ts'
import { findPaper, getSolution, isMarkedByHand } from './papers.ts'
import { listProgress } from './progress.ts'
import { findStudent } from './roster.ts'
import { getTotal, readMarks } from './sheets.ts'
import type { Task } from './tasks.ts'

const round = (number: number) => Math.round(number * 10) / 10
/**
 * An empty list gives 0 instead of NaN. Scores of 7, 8 and 8 give 7.7.
 */
const average = (numbers: number[]) =>
  numbers.length ? round(numbers.reduce((sum, one) => sum + one, 0) / numbers.length) : 0
const toPercent = (share: number) => `${round(share * 100)}%`

/** How a class has done in a homework or exam, question by question. */
export function describeResults(db: Db, task: Task & { bookId: number }, room: Room): TaskPaperStatistics {
  const handedIn = listHandedIn(db, task.id, room)
  const sheets = handedIn.map(sheet => readMarks(db, sheet))
  // Sheets without a total are left out here, though they still count as completed. The highest
  // and lowest score and the median all rely on the ascending order.
  const scores = handedIn.flatMap(sheet => getTotal(db, sheet) ?? []).sort((a, b) => a - b)
  // The upper bound is excluded, so 80 falls into the second level and 90 into the first.
  const countFrom = (low: number, high = Infinity) => scores.filter(one => one >= low && one < high).length

  const describeQuestion = (question: StoredQuestion) => {
    // The assertion expects readMarks to give a mark for this question on each sheet.
    const given = sheets.map(marks => marks.find(one => one.question.questionId === question.questionId)!)
    // Holds the points for this question only and hides the class totals of the same name outside.
    const scores = given.flatMap(({ score }) => score ?? [])
    const rightCnt = given.filter(({ isRight }) => isRight).length
    const isByHand = isMarkedByHand(question, {})
    // For marking by hand the rate is the share of points gained, otherwise the share of right
    // answers. An average of 7.5 out of 10 gives 0.75, thus 75% and 中. Math.max avoids 0 / 0 when
    // no sheet has come in.
    const rate = isByHand ? average(scores) / question.score : rightCnt / Math.max(1, given.length)
    const isUnknown = isByHand && !scores.length // nobody has graded it yet
    const { answer, blanks, leftOptions = [], rightOptions = [], questionOptions = [] } = question
    // Blanks are numbered from 1 and carry their accepted answers as JSON. Other options pass on
    // their code and content alone.
    const options = blanks
      ? blanks.map((accepted, n) => ({ code: String(n + 1), content: { html: JSON.stringify(accepted) } }))
      : [...leftOptions, ...rightOptions, ...questionOptions].map(({ code, content }) => ({ code, content }))
    return {
      id: question.questionId * 10, // its place in the paper, not the question itself
      questionId: question.questionId,
      type: question.questionType,
      title: { html: question.title?.html },
      questionOptions: options.map(option => ({
        ...option,
        selectCnt: toPercent(
          given.filter(one => one.given?.answer?.includes(option.code)).length / Math.max(1, given.length),
        ),
      })),
      rightAnswer: (isByHand && typeof answer === 'object' && answer.html) || getSolution(question),
      isObjective: question.isObjective,
      ...(!isUnknown && {
        rightRate: toPercent(rate),
        averageScore: average(scores),
        rightCnt,
        errorCnt: given.length - rightCnt,
        difficultyLevel: rate > 0.8 ? '易' : rate > 0.5 ? '中' : '难',
      }),
    }
  }
  const questionGroups = findPaper(db, task.attributes?.resourceid).questionGroups.map(
    ({ name, questions }) => ({
      name,
      questions: questions.map(describeQuestion),
    }),
  )
  // each question asks for what one section of its article teaches
  const questions = questionGroups.flatMap(group => group.questions)
  const { headings } = findArticle(db, task.articleId)
  const knowledgePoints = headings.flatMap(({ text }, n) => {
    // Deals the questions out to the headings in turn: with three headings the first one gets
    // those at index 0, 3 and 6.
    const asked = questions.filter((_, index) => index % headings.length === n)
    // Ungraded questions have no rightRate and are skipped, whereas '0%' is a non-empty string and
    // counts as 0.
    const rates = asked.flatMap(({ rightRate }) => (rightRate ? parseFloat(rightRate) : []))
    return rates.length ? { title: text, scoringRate: `${average(rates)}%` } : []
  })
  // The median averages two places: of 4 scores those at index 1 and 2, of 5 the one at index 2
  // twice. Without scores both lookups miss and the result is 0.
  return {
    averageScore: average(scores),
    highestScore: scores.at(-1) ?? 0,
    lowestScore: scores[0] ?? 0,
    median: average([0.5, 0].flatMap(half => scores[Math.floor(scores.length / 2 - half)] ?? [])),
    completedCnt: sheets.length,
    incompleteCnt: listProgress(db, task, room).length - sheets.length,
    scoreLevel1: countFrom(90),
    scoreLevel2: countFrom(80, 90),
    scoreLevel3: countFrom(60, 80),
    scoreLevel4: countFrom(0, 60),
    knowledgePoints,
    questionGroups,
  }
}

/** What each student of a class has answered to one question. */
export const listAnswersTo = (
  db: Db,
  taskId: number,
  room: Room,
  questionId: number,
): QuestionAnswerRecord[] =>
  listHandedIn(db, taskId, room).map(sheet => {
    const { nickName, schoolNo } = findStudent(db, room, sheet.userId)
    // A sheet without this question still gives a row. An answer in several parts becomes a JSON
    // array with one object for each part.
    const given = sheet.answers.find(one => one.questionId === questionId)
    return {
      id: sheet.id,
      name: nickName,
      studentSchoolNo: schoolNo,
      completeTime: sheet.finishTime,
      studentAnswer: given?.answerList
        ? JSON.stringify(given.answerList.map(({ answer }) => ({ Answer: answer })))
        : (given?.answer ?? ''),
    }
  })
