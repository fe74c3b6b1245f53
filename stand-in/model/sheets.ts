import type { AnswerSheetRecord, QuestionResult } from '../../src/service/api/paperRecords.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Sheet } from '../seed/answerSheets.ts'
import type { GroupAnswer } from '../seed/groupTasks.ts'
import type { StoredQuestion } from '../seed/papers/readPapers.ts'
import { findActivity, getState } from './activities.ts'
import { getBookId } from './articles.ts'
import { checkStaff, isStaffOf } from './bookRoles.ts'
import { findRoom } from './classes.ts'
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
import { findProgress, handIn, openProgress, readAssignment, returnWork, type Learner } from './progress.ts'
import { findStudent } from './roster.ts'

/** So long a teacher's right to grade a sheet lasts without a sign of life. */
const LOCK_MS = 150_000

function findSheet({ sheets }: Db, id: unknown) {
  const sheet = sheets.find(one => one.id === Number(id))
  if (!sheet) throw new ApiError(400, '答卷不存在')
  return sheet
}

type Owner = Pick<Sheet, 'taskId' | 'roomId' | 'activityId' | 'groupId'>

/** Somebody's sheet of a task or activity, else of a paper that is just practised. A group has one together. */
export const findOwnSheet = ({ sheets }: Db, userId: number, paperId: string, owner: Owner) =>
  sheets.find(
    one =>
      one.paperId === paperId &&
      one.taskId === owner.taskId &&
      one.roomId === owner.roomId &&
      one.activityId === owner.activityId &&
      one.groupId === owner.groupId &&
      (owner.groupId !== undefined || one.userId === userId),
  )

/** The same, begun now if it hasn't been. */
export function beginSheet(db: Db, userId: number, paperId: string, owner: Owner): Sheet {
  const known = findOwnSheet(db, userId, paperId, owner)
  if (known) return known
  const sheet: Sheet = {
    id: ++db.lastId,
    paperId,
    userId,
    ...owner,
    answers: [],
    marks: {},
    startTime: now(),
  }
  db.sheets.push(sheet)
  return sheet
}

/** Homework and exams belong to a class; what a teacher tries out doesn't. */
export const isOfClass = (sheet: Sheet): sheet is Sheet & Learner => !!sheet.taskId && !!sheet.roomId

/** How the class of a sheet has its blanks marked. */
function readOptions(db: Db, sheet: Sheet): GradingOptions {
  const { isObjective, isCaseSensitive, isIgnorePunctuation, isIgnoreWhiteSpace, isScorePerBlank } =
    (sheet.activityId && findActivity(db, sheet.activityId)) ||
    (isOfClass(sheet) && readAssignment(db, sheet).publication) ||
    ({} as GradingOptions)
  return { isObjective, isCaseSensitive, isIgnorePunctuation, isIgnoreWhiteSpace, isScorePerBlank }
}

/** What a sheet is worth now, question by question. */
function mark(db: Db, sheet: Sheet) {
  const options = (sheet.finishTime ? sheet.options : readOptions(db, sheet)) ?? {}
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

/** What a whole sheet is worth; nothing while a question waits for its teacher's points. */
export function getTotal(db: Db, sheet: Sheet) {
  const group = findSheetGroup(db, sheet)
  if (group) return group.answer?.score
  const { questions } = mark(db, sheet)
  const isGraded = questions.every(one => !one.isByHand || sheet.marks[one.question.questionId])
  return isGraded ? add(questions, one => one.score ?? 0) : undefined
}

/** A group gets its points and one comment for the paper as a whole: what the machine hasn't given came by hand. */
function addGroupMarks(questions: Marked[], { score, comment }: GroupAnswer) {
  const byHand = questions.filter(one => one.isByHand)
  if (score === undefined || !byHand[0]) return
  byHand[0].comment = comment ?? ''
  if (byHand.length === 1) byHand[0].score = score - add(questions, one => one.score ?? 0)
}

/** Whether the solutions of a sheet may be shown to its student. */
function isSolutionOpen(db: Db, sheet: Sheet) {
  if (!sheet.finishTime) return false
  const group = findSheetGroup(db, sheet)
  if (group) return group.answer?.state === '已批阅'
  if (sheet.activityId) return getState(findActivity(db, sheet.activityId)) === 'Finished'
  if (!isOfClass(sheet)) return true
  const { progress, publication, endTime } = readAssignment(db, sheet)
  if (progress?.review === 'reject') return false
  if (publication?.answerShow === 0) return !!endTime && isPast(endTime)
  return publication?.answerShow !== 2 || progress?.review === 'reviewed'
}

/** A student may go on until the sheet is handed in, and again when it was sent back. */
function canRedo(db: Db, sheet: Sheet, viewer: Account) {
  const { taskId, finishTime } = sheet
  const group = findSheetGroup(db, sheet)
  if (group?.answer?.state === '待批阅') return false
  if (group) return !getGroupRefusal(findActivity(db, sheet.activityId), group, viewer.id)
  if (sheet.activityId) {
    const activity = findActivity(db, sheet.activityId)
    return getState(activity) === 'InProgress' && (!finishTime || !!activity.allowRevision)
  }
  if (!finishTime) return true
  return !taskId || findProgress(db, sheet)?.review === 'reject'
}

function isDeadlineOver(db: Db, sheet: Sheet) {
  const endTime = isOfClass(sheet) && readAssignment(db, sheet).endTime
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
  const place = sheet.activityId
    ? findActivity(db, sheet.activityId)
    : sheet.roomId && findRoom(db, sheet.roomId)
  const { nickName, avatarImageKey } = place
    ? findStudent(db, place, sheet.userId)
    : db.accounts.find(({ id }) => id === sheet.userId)!
  const machine = questions.filter(one => !one.isByHand)
  const manual = questions.filter(one => one.isByHand)
  const score = getTotal(db, sheet)
  const groupAnswer = findSheetGroup(db, sheet)?.answer
  if (groupAnswer) addGroupMarks(questions, groupAnswer)
  return {
    id: sheet.id,
    paper: showPaper(paper, showAnswer),
    answers: questions.map(one => describeAnswer(one, showAnswer)),
    showAnswer,
    canRedo: isOwn && canRedo(db, sheet, viewer) && !isDeadlineOver(db, sheet),
    disablePaste: false,
    finishTime: sheet.finishTime,
    isObjective: options.isObjective !== false,
    ...(sheet.finishTime && showAnswer && { score }),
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

/** Whether a teacher grades a sheet now, or has done so. */
export function getReviewStatus(db: Db, sheet: Sheet) {
  if (findLock(db, sheet.id)) return 'reviewing'
  const group = findSheetGroup(db, sheet)
  const isJudged = group
    ? group.answer?.state === '已批阅'
    : Object.keys(sheet.marks).length > 0 && getTotal(db, sheet) !== undefined
  return isJudged && findProgress(db, sheet)?.review !== 'reject' ? 'reviewed' : 'pending'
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
  if (isOfClass(sheet)) openProgress(db, sheet)
  sheet.answers = answers.map(answer => ({
    ...answer,
    files: answer.files?.map(file => ({
      ...file,
      id: db.files.find(({ key }) => key === file.fileKey)?.id ?? file.id,
    })),
  }))
  return sheet
}

/** Tells the sheet's task how the paper was marked. */
export function settle(db: Db, sheet: Sheet) {
  const progress = findProgress(db, sheet)
  const score = getTotal(db, sheet)
  if (progress)
    Object.assign(
      progress,
      score === undefined
        ? { review: 'unreview', score, commentTime: undefined }
        : { review: 'reviewed', score, commentTime: now() },
    )
}

/** Hands a sheet in. What a machine can mark is marked at once. */
export function finishSheet(db: Db, sheet: Sheet, finishTime = now()) {
  const progress = findProgress(db, sheet)
  if (progress) handIn(progress, finishTime)
  Object.assign(sheet, { finishTime, marks: {}, options: readOptions(db, sheet) })
  settle(db, sheet)
}

/** Has the machine mark a sheet once more, as its class wants it now. */
export function markAnew(db: Db, sheet: Sheet) {
  sheet.options = readOptions(db, sheet)
  settle(db, sheet)
}

const checkGrader = (db: Db, user: Account, sheet: Sheet) => {
  if (!isStaffOf(db, user, sheet.userId)) throw new ApiError(403, '您没有操作权限')
  if (isOfClass(sheet))
    checkStaff(
      db,
      user,
      { bookId: getBookId(Math.floor(sheet.taskId / 100)), roomId: sheet.roomId },
      'CheckWorkOrExam',
    )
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
  settle(db, sheet)
}

/** Sends a homework back to its student, who may do it again until `endTime`. */
export function rejectSheet(db: Db, user: Account, id: unknown, reason: string, endTime: string) {
  const sheet = findSheet(db, id)
  checkGrader(db, user, sheet)
  const progress = findProgress(db, sheet)
  if (!progress) throw new ApiError(400, '该答卷不能打回')
  returnWork(db, progress, reason, endTime)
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
