import type { TaskCompletionSummary } from '../../src/service/api/tasks.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Sheet } from '../seed/answerSheets.ts'
import type { Room } from '../seed/classes.ts'
import type { Progress } from '../seed/classwork.ts'
import { checkStaff } from './bookRoles.ts'
import { findRoom, findSemester, isRoomEnded } from './classes.ts'
import { isPast, now } from './dates.ts'
import { findPaper, listQuestions } from './papers.ts'
import { findProgress } from './progress.ts'
import { listStudents } from './roster.ts'

export function checkRunning(db: Db, roomId: unknown) {
  if (isRoomEnded(db, findRoom(db, roomId))) throw new ApiError(400, '班级已结课')
}

/** The class whose answers somebody may read and correct. */
export function checkGrader(db: Db, user: Account, roomId: unknown) {
  const room = findRoom(db, roomId)
  const { bookId } = findSemester(db, room.semesterId)
  checkStaff(db, user, { bookId, roomId: room.id }, 'CheckWorkOrExam')
  return room
}

/** What a student has handed in, for a teacher who judges it. */
function findHandedIn(db: Db, user: Account, roomId: unknown, taskId: unknown, studentId: unknown) {
  const room = checkGrader(db, user, roomId)
  checkRunning(db, room.id)
  const progress = findProgress(db, Number(taskId), Number(studentId))
  if (!room.studentIds.includes(Number(studentId)) || !progress) throw new ApiError(400, '该学生尚未提交')
  return progress
}

export function setScore(db: Db, user: Account, query: URLSearchParams) {
  const [taskId, roomId, studentId, text] = ['taskId', 'roomId', 'studentId', 'score'].map(name =>
    query.get(name),
  )
  const progress = findHandedIn(db, user, roomId, taskId, studentId)
  const score = Number(text)
  if (text && !(score >= 0 && score <= 100)) throw new ApiError(400, '分数超出范围')
  Object.assign(progress, { score: text ? score : undefined, commentTime: now() })
}

function setDeadline(progress: Progress, endTime: string | null) {
  if (!endTime) return
  if (isPast(endTime)) throw new ApiError(400, '截止时间必须晚于当前时间')
  progress.endTime = endTime
}

/** Sends a program or work back to its student. */
export function sendBack(db: Db, user: Account, query: URLSearchParams) {
  const [taskId, roomId, studentId] = ['taskId', 'roomId', 'studentId'].map(name => query.get(name))
  const progress = findHandedIn(db, user, roomId, taskId, studentId)
  if (progress.review === 'reject') throw new ApiError(400, '该学生正在重做')
  setDeadline(progress, query.get('endTime'))
  const rejectedCount = (progress.rejectedCount ?? 0) + 1
  Object.assign(progress, { review: 'reject', reason: query.get('reason') ?? '', rejectedCount })
}

/** Gives a student more time for what was sent back. */
export function extendDeadline(db: Db, user: Account, taskId: unknown, studentId: number, endTime: string) {
  const room = db.rooms.find(one => one.studentIds.includes(studentId) && !isRoomEnded(db, one))
  setDeadline(findHandedIn(db, user, room?.id, taskId, studentId), endTime)
}

/** Papers of a class that are in for a task. What was sent back isn't. */
export const listHandedIn = (db: Db, taskId: number, { studentIds }: Room) =>
  db.sheets.filter(
    one =>
      one.taskId === taskId &&
      one.finishTime &&
      studentIds.includes(one.userId) &&
      findProgress(db, taskId, one.userId)?.review !== 'reject',
  )

// what machines do takes its time

const REGRADE_MS = 8000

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
  }
  db.regrades.unshift(run)
}

export const listRegrades = (db: Db, user: Account, roomId: unknown, taskId: number) => {
  const room = checkGrader(db, user, roomId)
  return db.regrades
    .filter(run => run.roomId === room.id && run.taskId === taskId)
    .map(({ startedAt, ...run }) => {
      const share = Math.min(1, (Date.now() - startedAt) / REGRADE_MS)
      return {
        ...run,
        createTime: new Date(startedAt).toISOString(),
        status: share < 1 ? 'processing' : 'succeed',
        successCount: Math.floor(share * run.totalCount),
        failCount: 0,
      }
    })
}

const DJ_MS = 5000
const isDj = ({ fileExt }: { fileExt: string }) => /^\.?dj$/.test(fileExt)

/** Files that wait for their points, with the question that they answer. */
const listWaitingFiles = (db: Db, taskId: number, room: Room) =>
  listHandedIn(db, taskId, room).flatMap(sheet =>
    findProgress(db, taskId, sheet.userId)?.review === 'unreview'
      ? sheet.answers.flatMap(({ questionId, files = [] }) =>
          sheet.marks[questionId] ? [] : files.map(file => ({ sheet, questionId, file })),
        )
      : [],
  )

function markByMachine(db: Db, sheet: Sheet, questionId: number) {
  const { score } = listQuestions(findPaper(db, sheet.paperId)).find(one => one.questionId === questionId)!
  sheet.marks[questionId] = { score: Math.round(score * 92) / 100, comment: '' }
}

export function countDjFiles(db: Db, user: Account, roomId: unknown, taskId: number) {
  const room = checkGrader(db, user, roomId)
  const key = `${taskId}:${room.id}`
  const waiting = listWaitingFiles(db, taskId, room)
  if (db.djRuns[key] && db.djRuns[key] < Date.now()) {
    for (const { sheet, questionId, file } of waiting) if (isDj(file)) markByMachine(db, sheet, questionId)
    delete db.djRuns[key]
    return countDjFiles(db, user, roomId, taskId)
  }
  const djCount = waiting.filter(({ file }) => isDj(file)).length
  return { djCount, nonDjCount: waiting.length - djCount, isGrading: !!db.djRuns[key] }
}

export function gradeDjFiles(db: Db, user: Account, roomId: unknown, taskId: number) {
  const { djCount } = countDjFiles(db, user, roomId, taskId)
  if (!djCount) throw new ApiError(400, '没有待批阅的dj文件')
  db.djRuns[`${taskId}:${roomId}`] = Date.now() + DJ_MS
  return { message: `正在批阅${djCount}个文件` }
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
    const sheet = db.sheets.find(
      one => one.userId === id && !one.taskId && !one.activityId && one.paperId === paperId,
    )
    return {
      studentId: id,
      studentNickName: nickName,
      studentSchoolNo: schoolNo,
      studentAvatarImageKey: avatarImageKey,
      taskStatus: sheet?.finishTime ? '已完成' : '',
      completeTime: sheet?.finishTime ?? null,
      commentTime: null,
      score: null,
      rejectedCount: 0,
      endTime: null,
      paperResultId: sheet?.id ?? null,
      videoCompletePercent: 0,
      totalSeconds: 0,
      completeCount: 0,
    }
  })
  const completeCount = rows.filter(({ completeTime }) => completeTime).length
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
