/*
 * Lets staff score, return and regrade what a class has handed in, and see how far it is. Entry
 * points reach checkGrader, directly or through a helper, before they read or change anybody's
 * work. A teacher's score goes straight into the progress record, whereas machine work is first
 * queued in db.regrades or db.djRuns and takes effect when finishMachineWork, run by catchUp,
 * finds it due. listHandedIn decides which sheets the machines work on, both when they are counted
 * and when they are marked.
 */
import type { TaskCompletionSummary } from '../../src/service/api/tasks.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Sheet } from '../seed/answerSheets.ts'
import type { Room } from '../seed/classes.ts'
import { checkStaff, findOwnRoom } from './bookRoles.ts'
import { findRoom, findSemester, isRoomEnded } from './classes.ts'
import { now } from './dates.ts'
import { findPaper, listQuestions } from './papers.ts'
import { findProgress, returnWork, setDeadline } from './progress.ts'
import { listStudents } from './roster.ts'
import { markAnew, settle } from './sheets.ts'
import { findTask } from './tasks.ts'

/**
 * Stops changes to a class that has ended by throwing; it returns nothing otherwise.
 */
export function checkRunning(db: Db, roomId: unknown) {
  if (isRoomEnded(db, findRoom(db, roomId))) throw new ApiError(400, '班级已结课')
}

/** The class whose answers somebody may read and correct. */
export function checkGrader(db: Db, user: Account, roomId: unknown) {
  const room = findRoom(db, roomId)
  // A class leads to its book only through its semester, and the right is checked for that book
  // and class together.
  const { bookId } = findSemester(db, room.semesterId)
  checkStaff(db, user, { bookId, roomId: room.id }, 'CheckWorkOrExam')
  // Callers continue with this room's numeric id, as the roomId they were given may be text from a
  // query.
  return room
}

/** What a student has handed in, for a teacher who judges it. */
function findHandedIn(db: Db, user: Account, roomId: unknown, taskId: unknown, studentId: unknown) {
  // The right is checked first, so nobody without it learns whether a student has handed in.
  const room = checkGrader(db, user, roomId)
  checkRunning(db, room.id)
  const progress = findProgress(db, {
    taskId: Number(taskId),
    roomId: room.id,
    userId: Number(studentId),
  })
  // No progress record at all and one without a completeTime are refused alike.
  if (!progress?.completeTime) throw new ApiError(400, '该学生尚未提交')
  return progress
}

/**
 * Enters a score, or takes it back when the score is missing or empty: the work then waits for
 * review again.
 */
export function setScore(db: Db, user: Account, query: URLSearchParams) {
  const [taskId, roomId, studentId, text] = ['taskId', 'roomId', 'studentId', 'score'].map(name =>
    query.get(name),
  )
  const progress = findHandedIn(db, user, roomId, taskId, studentId)
  const score = Number(text)
  // The negated range also catches NaN, so “abc” is refused. Testing the text first matters
  // because Number('') and Number(null) are 0, which would pass as a real score.
  if (text && !(score >= 0 && score <= 100)) throw new ApiError(400, '分数超出范围')
  // Object.assign copies undefined values too, which is what clears the former score and
  // commentTime.
  Object.assign(
    progress,
    text
      ? { review: 'reviewed', score, commentTime: now() }
      : { review: 'unreview', score: undefined, commentTime: undefined },
  )
}

/** Sends a program or work back to its student. */
export function sendBack(db: Db, user: Account, query: URLSearchParams) {
  const [taskId, roomId, studentId] = ['taskId', 'roomId', 'studentId'].map(name => query.get(name))
  const progress = findHandedIn(db, user, roomId, taskId, studentId)
  // Work that is already back with the student can't be returned a second time.
  if (progress.review === 'reject') throw new ApiError(400, '该学生正在重做')
  returnWork(db, progress, query.get('reason') ?? '', query.get('endTime'))
}

/** Gives a student more time for work that he does again. */
export function extendDeadline(db: Db, user: Account, taskId: unknown, studentId: unknown, endTime: string) {
  const task = findTask(db, taskId)
  const student = db.accounts.find(({ id }) => id === Number(studentId))
  // The call names no class, so it is found from the task's book and the student. The teacher's
  // right to that class is still checked, inside findHandedIn.
  const room = student && findOwnRoom(db, task.bookId, student)
  setDeadline(findHandedIn(db, user, room?.id, task.id, studentId), endTime)
}

/** Papers of a class that are in for a task. What was sent back isn't. */
export const listHandedIn = (db: Db, taskId: number, { id, studentIds }: Room) =>
  db.sheets.filter(
    one =>
      one.taskId === taskId &&
      one.roomId === id &&
      one.finishTime &&
      studentIds.includes(one.userId) &&
      findProgress(db, one)?.review !== 'reject',
  )

// what machines do takes its time

const REGRADE_MS = 8000

/**
 * Queues a regrade without marking anything. totalCount is fixed now for the progress display,
 * while finishMachineWork lists the sheets afresh and so includes any handed in meanwhile.
 */
export function startRegrade(db: Db, user: Account, roomId: unknown, taskId: number) {
  const room = checkGrader(db, user, roomId)
  checkRunning(db, room.id)
  const totalCount = listHandedIn(db, taskId, room).length
  const run = {
    id: ++db.lastId,
    taskId,
    roomId: room.id,
    userName: user.nickName,
    startedAt: Date.now(),
    totalCount,
    isDone: false,
  }
  // Newest first, the order in which listRegrades returns them.
  db.regrades.unshift(run)
}

export const listRegrades = (db: Db, user: Account, roomId: unknown, taskId: number) => {
  const room = checkGrader(db, user, roomId)
  return db.regrades
    .filter(run => run.roomId === room.id && run.taskId === taskId)
    .map(({ startedAt, isDone, ...run }) => {
      // Progress is estimated from the time passed: after 2 of 8 seconds the share is 0.25, so 10
      // sheets show floor(2.5) = 2. finishMachineWork has to run before this, since the share is
      // held at 1 only by isDone.
      const share = isDone ? 1 : (Date.now() - startedAt) / REGRADE_MS
      return {
        ...run,
        createTime: new Date(startedAt).toISOString(),
        status: isDone ? 'succeed' : 'processing',
        successCount: Math.floor(share * run.totalCount),
        failCount: 0,
      }
    })
}

const DJ_MS = 5000
/**
 * The extension may come with or without its dot, in lower case only.
 */
const isDj = ({ fileExt }: { fileExt: string }) => /^\.?dj$/.test(fileExt)

/** Files that wait for their points, with the question that they answer. */
const listWaitingFiles = (db: Db, taskId: number, room: Room) =>
  listHandedIn(db, taskId, room).flatMap(sheet =>
    findProgress(db, sheet)?.review === 'unreview'
      ? sheet.answers.flatMap(({ questionId, files = [] }) =>
          sheet.marks[questionId] ? [] : files.map(file => ({ sheet, questionId, file })),
        )
      : [],
  )

/**
 * Gives 92 percent of the question's points, to two decimals: 5 points give 460 / 100 = 4.6. The
 * question must be in the sheet's paper, and settle follows once the mark is in place.
 */
function markByMachine(db: Db, sheet: Sheet, questionId: number) {
  const { score } = listQuestions(findPaper(db, sheet.paperId)).find(one => one.questionId === questionId)!
  sheet.marks[questionId] = { score: Math.round(score * 92) / 100, comment: '' }
  settle(db, sheet)
}

/**
 * Counts files rather than answers, so two files under one question count twice. Questions that
 * already have a mark are left out.
 */
export function countDjFiles(db: Db, user: Account, roomId: unknown, taskId: number) {
  const room = checkGrader(db, user, roomId)
  const waiting = listWaitingFiles(db, taskId, room)
  const djCount = waiting.filter(({ file }) => isDj(file)).length
  return {
    djCount,
    nonDjCount: waiting.length - djCount,
    isGrading: db.djRuns.some(run => run.taskId === taskId && run.roomId === room.id),
  }
}

/**
 * countDjFiles also checks the teacher's right, so it has to come before the run is queued.
 */
export function gradeDjFiles(db: Db, user: Account, roomId: unknown, taskId: number) {
  const { djCount } = countDjFiles(db, user, roomId, taskId)
  if (!djCount) throw new ApiError(400, '没有待批阅的dj文件')
  // The run keeps no list of files; what is still waiting when it ends gets marked. The id is
  // stored as a number because countDjFiles compares it strictly with room.id.
  db.djRuns.push({ taskId, roomId: Number(roomId), endsAt: Date.now() + DJ_MS })
  return { message: `正在批阅${djCount}个文件` }
}

/** Enters the points of machines that have finished by now. */
export function finishMachineWork(db: Db) {
  for (const run of db.regrades) {
    // isDone keeps a regrade from being applied again on later calls; the run itself stays for
    // listRegrades.
    if (run.isDone || run.startedAt + REGRADE_MS > Date.now()) continue
    for (const sheet of listHandedIn(db, run.taskId, findRoom(db, run.roomId))) markAnew(db, sheet)
    run.isDone = true
  }
  // Marks belong to questions, not files: one dj file marks its whole answer, and a second one
  // just enters the same points again.
  for (const { taskId, roomId, endsAt } of db.djRuns)
    if (endsAt <= Date.now())
      for (const { sheet, questionId, file } of listWaitingFiles(db, taskId, findRoom(db, roomId)))
        if (isDj(file)) markByMachine(db, sheet, questionId)
  // Ended runs are removed, unlike regrades, and that turns isGrading off.
  db.djRuns = db.djRuns.filter(({ endsAt }) => endsAt > Date.now())
}

/** Who of a class has tried a paper that the book's text holds. */
export function summarizePractice(db: Db, user: Account, query: URLSearchParams): TaskCompletionSummary {
  const room = checkGrader(db, user, query.get('roomId'))
  const [paperId, keyword, wanted] = [
    query.get('resourceId'),
    query.get('keyword') ?? '',
    query.get('isCompleted'),
  ]
  const rows = listStudents(db, room).map(({ id, nickName, schoolNo = '', avatarImageKey }) => {
    // Practice sheets are those with neither a task nor an activity. A student without one still
    // gets a row, with an empty status.
    const sheet = db.sheets.find(
      one => one.userId === id && !one.taskId && !one.activityId && one.paperId === paperId,
    )
    return {
      studentId: id,
      studentNickName: nickName,
      studentSchoolNo: schoolNo,
      studentAvatarImageKey: avatarImageKey,
      taskStatus: sheet?.finishTime ? '已完成' : '',
      completeTime: sheet?.finishTime,
      rejectedCount: 0,
      paperResultId: sheet?.id,
      videoCompletePercent: 0,
      totalSeconds: 0,
      completeCount: 0,
    }
  })
  const completeCount = rows.filter(({ completeTime }) => completeTime).length
  // The counts cover the whole class, since only items are filtered. An isCompleted of 'true'
  // keeps finished students, other non-empty text the unfinished ones; an empty keyword matches
  // everybody.
  return {
    studentCount: rows.length,
    completeCount,
    uncompleteCount: rows.length - completeCount,
    unreviewedCount: 0,
    reviewedCount: 0,
    rejectCount: 0,
    items: rows.filter(
      row =>
        (!wanted || !!row.completeTime === (wanted === 'true')) &&
        `${row.studentNickName} ${row.studentSchoolNo}`.includes(keyword),
    ),
  }
}
