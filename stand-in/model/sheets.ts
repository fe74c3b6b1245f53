import type { AnswerSheetRecord, QuestionResult } from '../../src/service/api/paperRecords.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Sheet } from '../seed/answerSheets.ts'
import type { StoredQuestion } from '../seed/papers/readPapers.ts'
import { findActivity, getState } from './activities.ts'
import { getBookId } from './articles.ts'
import { checkStaff, isStaffOf } from './bookRoles.ts'
import { isPast, now } from './dates.ts'
import { findGroup, getGroupRefusal } from './groupTasks.ts'
import {
  findPaper,
  isMarkedByHand,
  listQuestions,
  markAnswer,
  showPaper,
  type GradingOptions,
} from './papers.ts'
import { findAssignment, findProgress, handIn, workOn } from './progress.ts'
import { findPublication, findTask } from './tasks.ts'

/** So long a teacher's right to grade a sheet lasts without a sign of life. */
const LOCK_MS = 150_000

export function findSheet({ sheets }: Db, id: unknown) {
  const sheet = sheets.find(one => one.id === Number(id))
  if (!sheet) throw new ApiError(400, '答卷不存在')
  return sheet
}

type Owner = Pick<Sheet, 'taskId' | 'activityId' | 'groupId'>

/** Somebody's sheet of a task or activity, else of a paper that is just practised. A group has one together. */
export const findOwnSheet = ({ sheets }: Db, userId: number, paperId: string, owner: Owner) =>
  sheets.find(
    one =>
      one.paperId === paperId &&
      one.taskId === owner.taskId &&
      one.activityId === owner.activityId &&
      one.groupId === owner.groupId &&
      (owner.groupId !== undefined || one.userId === userId),
  )

/** The same, begun now if it hasn't been. */
export function beginSheet(db: Db, userId: number, paperId: string, owner: Owner): Sheet {
  const known = findOwnSheet(db, userId, paperId, owner)
  if (known) return known
  const id = owner.taskId ? owner.taskId * 1000 + userId : ++db.lastId
  const sheet: Sheet = { id, paperId, userId, ...owner, answers: [], marks: {}, startTime: now() }
  db.sheets.push(sheet)
  return sheet
}

const findSheetTask = (db: Db, { taskId }: Sheet) => (taskId ? findTask(db, taskId) : undefined)

/** How the class of a sheet has its blanks marked. */
function getOptions(db: Db, { taskId, activityId, userId }: Sheet): GradingOptions {
  if (activityId) return findActivity(db, activityId)
  const room = taskId && db.rooms.find(({ studentIds }) => studentIds.includes(userId))
  return (room && findPublication(db, taskId, room.id)) || {}
}

/** Grades a sheet is worth now, question by question. */
function mark(db: Db, sheet: Sheet) {
  const options = getOptions(db, sheet)
  const paper = findPaper(db, sheet.paperId)
  const questions = listQuestions(paper).map(question => {
    const given = sheet.answers.find(({ questionId }) => questionId === question.questionId)
    const byMachine = markAnswer(question, given, options)
    const byHand = sheet.marks[question.questionId]
    return { question, given, isByHand: !byMachine, ...byMachine, ...byHand }
  })
  return { paper, questions, options }
}
/** What each answer of a sheet is worth. */
export const readMarks = (db: Db, sheet: Sheet) => mark(db, sheet).questions
type Marked = ReturnType<typeof mark>['questions'][number]

const add = (questions: Marked[], read: (one: Marked) => number) =>
  Math.round(questions.reduce((sum, one) => sum + read(one), 0) * 100) / 100

const findSheetGroup = (db: Db, { activityId, groupId }: Sheet) =>
  groupId === undefined ? undefined : findGroup(findActivity(db, activityId), groupId)

/** Whether the solutions of a sheet may be shown to its student. */
function isSolutionOpen(db: Db, sheet: Sheet) {
  if (!sheet.finishTime) return false
  const group = findSheetGroup(db, sheet)
  if (group) return group.answer?.state === '已批阅'
  if (sheet.activityId) return getState(findActivity(db, sheet.activityId)) === 'Finished'
  const task = findSheetTask(db, sheet)
  const student = db.accounts.find(({ id }) => id === sheet.userId)!
  const assignment = task && findAssignment(db, task, student)
  if (!assignment) return true
  const { progress, publication, endTime } = assignment
  if (progress?.review === 'reject') return false
  if (publication.answerShow === 0) return !!endTime && isPast(endTime)
  return publication.answerShow !== 2 || progress?.review === 'reviewed'
}

/** A student may go on until the sheet is handed in, and again when it was sent back. */
function canRedo(db: Db, sheet: Sheet, viewer: Account) {
  const { taskId, finishTime, userId } = sheet
  const group = findSheetGroup(db, sheet)
  if (group?.answer?.state === '待批阅') return false
  if (group) return !getGroupRefusal(findActivity(db, sheet.activityId), group, viewer.id)
  if (sheet.activityId) {
    const activity = findActivity(db, sheet.activityId)
    return getState(activity) === 'InProgress' && (!finishTime || !!activity.allowRevision)
  }
  if (!finishTime) return true
  return !taskId || findProgress(db, taskId, userId)?.review === 'reject'
}

function isDeadlineOver(db: Db, sheet: Sheet) {
  const task = findSheetTask(db, sheet)
  const student = db.accounts.find(({ id }) => id === sheet.userId)!
  const endTime = task && findAssignment(db, task, student)?.endTime
  return !!endTime && isPast(endTime)
}

const describeSolution = ({ answer, analysis, blanks, leftOptions, rightOptions }: StoredQuestion) => ({
  answer,
  analysis,
  answerList: blanks?.map((accepted, n) => ({
    code: n + 1,
    content: { markdown: JSON.stringify(accepted) },
  })) ?? [...(leftOptions ?? []), ...(rightOptions ?? [])],
})

function describeAnswer(
  { question, given, score, comment, isRight }: Marked,
  isSolved: boolean,
): QuestionResult {
  const { questionId, questionType, isObjective, leftOptions, rightOptions } = question
  return {
    questionId,
    questionType,
    isObjective,
    myAnswer: given?.answer ?? '',
    myAnswerList: given?.answerList ?? [],
    files: given?.files ?? [],
    ...(leftOptions && { answerList: [...leftOptions, ...rightOptions!] }),
    ...(isSolved && { ...describeSolution(question), score, comment, isRight }),
  }
}

/** A sheet for whoever asks: its student, or a teacher, who sees the solutions too. */
export function describeSheet(db: Db, sheet: Sheet, viewer: Account): AnswerSheetRecord {
  const { paper, questions, options } = mark(db, sheet)
  const isOwn = sheet.userId === viewer.id || viewer.userType === 'student'
  const showAnswer = !isOwn || isSolutionOpen(db, sheet)
  const { nickName, avatarImageKey } = db.accounts.find(({ id }) => id === sheet.userId)!
  const machine = questions.filter(one => !one.isByHand)
  const manual = questions.filter(one => one.isByHand)
  return {
    id: sheet.id,
    paper: showPaper(paper, showAnswer),
    answers: questions.map(one => describeAnswer(one, showAnswer)),
    showAnswer,
    canRedo: isOwn && canRedo(db, sheet, viewer) && !isDeadlineOver(db, sheet),
    disablePaste: false,
    finishTime: sheet.finishTime,
    isObjective: options.isObjective !== false,
    ...(sheet.finishTime && showAnswer && { score: add(questions, one => one.score ?? 0) }),
    ...(!isOwn && {
      objectiveScore: add(machine, one => one.score ?? 0),
      objectiveTotalScore: add(machine, one => one.question.score),
      subjectiveTotalScore: add(manual, one => one.question.score),
      userNickName: nickName,
      userAvatarImageKey: avatarImageKey,
    }),
  }
}

/** Who may read a sheet: its student, whoever is in its group, and the class's teachers. */
export function findReadableSheet(db: Db, user: Account, id: unknown) {
  const sheet = findSheet(db, id)
  const isOwn = sheet.userId === user.id || findSheetGroup(db, sheet)?.memberIds.includes(user.id)
  if (!isOwn && !isStaffOf(db, user, sheet.userId)) throw new ApiError(403, '您没有查看权限')
  return sheet
}

const findLock = (db: Db, sheetId: number) =>
  db.gradingLocks.find(lock => lock.sheetId === sheetId && lock.endsAt > Date.now())

/** Whether nothing in a sheet waits for its teacher's points. */
export const isGraded = (db: Db, sheet: Sheet) =>
  mark(db, sheet).questions.every(one => !one.isByHand || sheet.marks[one.question.questionId])

/** Whether a teacher grades a sheet now, or has done so. */
export function getReviewStatus(db: Db, sheet: Sheet) {
  if (findLock(db, sheet.id)) return 'reviewing'
  if (sheet.activityId && sheet.groupId === undefined) return isGraded(db, sheet) ? 'reviewed' : 'pending'
  const review = sheet.taskId && findProgress(db, sheet.taskId, sheet.userId)?.review
  return review === 'reviewed' && Object.keys(sheet.marks).length ? 'reviewed' : 'pending'
}

/** Takes over what a student has answered, while that still counts. Files get the ids by which they are downloaded. */
export function keepAnswers(db: Db, user: Account, id: unknown, answers: Sheet['answers']) {
  const sheet = findSheet(db, id)
  if (sheet.userId !== user.id && !findSheetGroup(db, sheet)?.memberIds.includes(user.id))
    throw new ApiError(403, '这不是您的答卷')
  const status = getReviewStatus(db, sheet)
  if (status === 'reviewing') throw new ApiError(400, '教师正在批阅中，不能提交')
  // teaching activities know their end
  const isTaken = (!sheet.activityId || sheet.groupId !== undefined) && !canRedo(db, sheet, user)
  if (status === 'reviewed' || isTaken) throw new ApiError(400, '试卷已提交，不能修改')
  sheet.answers = answers.map(answer => ({
    ...answer,
    files: answer.files?.map(file => ({
      ...file,
      id: db.files.find(({ key }) => key === file.fileKey)?.id ?? file.id,
    })),
  }))
  return sheet
}

/** Hands a sheet in. What a machine can mark is marked at once. */
export function finishSheet(db: Db, user: Account, sheet: Sheet) {
  const task = findSheetTask(db, sheet)
  const { questions } = mark(db, sheet)
  if (task)
    workOn(db, task, user, progress => {
      handIn(progress)
      if (questions.some(one => one.isByHand)) return
      progress.review = 'reviewed'
      progress.score = add(questions, one => one.score ?? 0)
    })
  sheet.finishTime = now()
  sheet.marks = {}
}

const checkGrader = (db: Db, user: Account, sheet: Sheet) => {
  if (!isStaffOf(db, user, sheet.userId)) throw new ApiError(403, '您没有操作权限')
  if (sheet.taskId)
    checkStaff(db, user, { bookId: getBookId(Math.floor(sheet.taskId / 100)) }, 'CheckWorkOrExam')
  const lock = findLock(db, sheet.id)
  if (lock && lock.userId !== user.id) throw new ApiError(400, '当前作业正在被其他教师批阅')
}

/** A teacher's scores and comments. */
export function gradeSheet(
  db: Db,
  user: Account,
  id: unknown,
  marks: { questionId: number; score: number; comment: string }[],
) {
  const sheet = findSheet(db, id)
  checkGrader(db, user, sheet)
  for (const { questionId, score, comment } of marks) {
    const question = listQuestions(findPaper(db, sheet.paperId)).find(one => one.questionId === questionId)
    if (!question || score < 0 || score > question.score) throw new ApiError(400, '分数超出范围')
    sheet.marks[questionId] = { score, comment }
  }
  const progress = sheet.taskId && findProgress(db, sheet.taskId, sheet.userId)
  if (progress)
    Object.assign(progress, {
      review: 'reviewed',
      commentTime: now(),
      score: add(mark(db, sheet).questions, one => one.score ?? 0),
    })
  return sheet
}

/** Sends a homework back to its student, who may do it again until `endTime`. */
export function rejectSheet(db: Db, user: Account, id: unknown, reason: string, endTime: string) {
  const sheet = findSheet(db, id)
  checkGrader(db, user, sheet)
  const progress = sheet.taskId && findProgress(db, sheet.taskId, sheet.userId)
  if (!progress) throw new ApiError(400, '该答卷不能打回')
  if (endTime && isPast(endTime)) throw new ApiError(400, '截止时间必须晚于当前时间')
  Object.assign(progress, { review: 'reject', reason, rejectedCount: (progress.rejectedCount ?? 0) + 1 })
  if (endTime) progress.endTime = endTime
  db.gradingLocks = db.gradingLocks.filter(lock => lock.sheetId !== sheet.id)
}

/** Gives a teacher the right to grade a sheet, or renews it. False while somebody else has it. */
export function lockSheet(db: Db, user: Account, id: unknown) {
  const sheet = findSheet(db, id)
  const lock = findLock(db, sheet.id)
  if (lock && lock.userId !== user.id) return false
  db.gradingLocks = db.gradingLocks.filter(one => one !== lock)
  db.gradingLocks.push({ sheetId: sheet.id, userId: user.id, endsAt: Date.now() + LOCK_MS })
  return true
}
export const holdsLock = (db: Db, user: Account, id: unknown) => findLock(db, Number(id))?.userId === user.id
export const releaseLock = (db: Db, user: Account, id: unknown) =>
  void (db.gradingLocks = db.gradingLocks.filter(
    lock => lock.sheetId !== Number(id) || lock.userId !== user.id,
  ))

/** How a class has answered each question. */
export function summarizeAnswers(db: Db, sheets: Sheet[]) {
  const handedIn = sheets.filter(({ finishTime }) => finishTime).map(sheet => mark(db, sheet).questions)
  const [first = []] = handedIn
  const answerCount = handedIn.length
  return first.flatMap(({ question }, index) => {
    if (isMarkedByHand(question, {})) return []
    const rightCount = handedIn.filter(questions => questions[index]!.isRight).length
    return { questionId: question.questionId, answerCount, rightCount, accuracy: rightCount / answerCount }
  })
}
