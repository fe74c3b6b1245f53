/*
 * Sums up how one class stands with one task: totals for the class and a row for each student that
 * the query lets through. The class's progress list feeds both. Totals are counted on the whole
 * list, so a filter changes the rows and leaves the totals as they are. Rows then take their names
 * from the roster and their sheet id from the stored sheets, and are sorted last.
 */
import type { StudentTaskRow, TaskCompletionSummary } from '../../src/service/api/tasks.ts'
import { sortBySchoolNo } from '../../src/service/lists/sortBySchoolNo.ts'
import type { Db } from '../db.ts'
import { isDone, listProgress } from './progress.ts'
import { findStudent } from './roster.ts'
import type { Task } from './tasks.ts'
import type { Room } from '../seed/classes.ts'
import type { Progress } from '../seed/classwork.ts'

const statusTexts = { unreview: '待批阅', reviewed: '已批阅', reject: '待重做' }

/**
 * A student without progress still gets a row, with zeros for the counts. A review state goes
 * before completion: finished work with review 'unreview' reads 待批阅, not 已完成.
 */
function describeRow(db: Db, room: Room, studentId: number, progress?: Progress): StudentTaskRow {
  const { nickName, avatarImageKey, schoolNo } = findStudent(db, room, studentId)
  return {
    studentId,
    studentNickName: nickName,
    studentAvatarImageKey: avatarImageKey,
    studentSchoolNo: schoolNo ?? '',
    taskStatus: progress?.review ? statusTexts[progress.review] : isDone(progress) ? '已完成' : '',
    completeTime: progress?.completeTime,
    commentTime: progress?.commentTime,
    score: progress?.score,
    rejectedCount: progress?.rejectedCount ?? 0,
    endTime: progress?.endTime,
    paperResultId:
      progress &&
      db.sheets.find(
        one => one.taskId === progress.taskId && one.roomId === room.id && one.userId === studentId,
      )?.id,
    videoCompletePercent: progress?.videoPercent ?? 0,
    totalSeconds: progress?.watchedSeconds ?? 0,
    completeCount: progress?.runs ?? 0,
  }
}

/** What was sent back is counted by itself. */
const isOpen = (progress?: Progress) => !isDone(progress) && progress?.review !== 'reject'

/** How a class is with a task, and the students that the query asks for. */
export function summarizeTask(
  db: Db,
  task: Pick<Task, 'id' | 'originalTaskId'>,
  room: Room,
  query: URLSearchParams,
): TaskCompletionSummary {
  const all = listProgress(db, task, room)
  const count = (isCounted: (progress?: Progress) => boolean) =>
    all.filter(({ progress }) => isCounted(progress)).length
  const [isCompleted, reviewStatus, keyword] = ['isCompleted', 'reviewStatus', 'keyword'].map(name =>
    query.get(name),
  )
  // Any `isCompleted` other than 'true' asks for open work, which leaves out what was sent back.
  // The keyword comes after the mapping because it needs the row's name and school number.
  const items = all
    .filter(
      ({ progress }) =>
        (!isCompleted || (isCompleted === 'true' ? isDone : isOpen)(progress)) &&
        (!reviewStatus || progress?.review === reviewStatus),
    )
    .map(({ studentId, progress }) => describeRow(db, room, studentId, progress))
    .filter(row => !keyword || row.studentNickName.includes(keyword) || row.studentSchoolNo.includes(keyword))
  // Only the presence of `sortBy` counts, not its value; the direction is then 'asc' unless 'desc'
  // is asked for.
  const order = query.get('sortBy') ? (query.get('sortOrder') === 'desc' ? 'desc' : 'asc') : ''
  return {
    studentCount: all.length,
    completeCount: count(isDone),
    uncompleteCount: count(isOpen),
    unreviewedCount: count(progress => progress?.review === 'unreview'),
    reviewedCount: count(progress => progress?.review === 'reviewed'),
    rejectCount: count(progress => progress?.review === 'reject'),
    items: sortBySchoolNo(items, order),
  }
}
