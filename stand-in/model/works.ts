/*
 * Keeps the files that students hand in for a task, one record for each task, class and student,
 * and decides who may read them. Handing in checks the whole submission first, then moves the
 * student's progress, then replaces the record. Reading pairs the stored file lists with the
 * task's artifacts by position, so both sides rely on the same order.
 */
import type { submitArtifact } from '../../src/service/api/tasks.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { findOfRooms, isStaffOf, listRoomsOf } from './bookRoles.ts'
import { handIn, workOn } from './progress.ts'
import { findTask, type Task } from './tasks.ts'

/** Keeps what a student hands in, in place of what was there. */
export function submitWorks(db: Db, user: Account, { taskId, items }: Parameters<typeof submitArtifact>[0]) {
  const task = findTask(db, taskId)
  const asked = task.artifacts ?? []
  // Compared by position: artifacts 1 and 2 need items 1 and 2 in this order, each with at least
  // one file.
  const isWhole = asked.every(
    ({ id }, index) => Number(items[index]?.id) === id && items[index]!.files.length,
  )
  if (!asked.length || !isWhole) throw new ApiError(400, '请上传每个任务的作品')
  // An unknown key throws here, before progress or works are touched. The id is taken from the
  // stored file, not from the call, as checkWorkReader looks files up by it.
  const files = items.map(item =>
    item.files.map(file => {
      const stored = db.files.find(({ key }) => key === file.fileKey)
      if (!stored) throw new ApiError(400, `文件不存在：${file.name}`)
      return { ...file, id: stored.id }
    }),
  )
  const progress = workOn(db, task, user, handIn)
  // Without progress there is no class to file the works under, so nothing is stored.
  if (!progress) return
  const { roomId, userId } = progress
  db.works = db.works.filter(one => one.taskId !== task.id || one.roomId !== roomId || one.userId !== userId)
  db.works.push({ taskId: task.id, roomId, userId, items: files })
}

/** What a student has handed in: himself in his class, or for its teachers. */
export function findWorks(
  db: Db,
  user: Account,
  { id, bookId, artifacts }: Task & { bookId: number },
  userId: number,
) {
  const rooms = listRoomsOf(db, bookId, user, userId)
  if (userId !== user.id && !rooms.length) throw new ApiError(403, '您没有查看权限')
  const ofStudent = db.works.filter(one => one.taskId === id && one.userId === userId)
  const works = findOfRooms(ofStudent, rooms)
  return (
    works && {
      items: works.items.map((files, index) => ({ name: artifacts![index]!.name, submitFiles: files })),
    }
  )
}

export function checkWorkReader(db: Db, user: Account, fileId: number) {
  // One matching owner is enough. A file that is in nobody's works has no owners and is refused as
  // well.
  const owners = db.works.filter(({ items }) => items.flat().some(({ id }) => id === fileId))
  if (!owners.some(({ userId }) => userId === user.id || isStaffOf(db, user, userId)))
    throw new ApiError(403, '您没有下载权限')
}

/** Drops what students have done for a class. */
export function forgetWork(db: Db, isGone: (one: { userId: number; roomId?: number }) => boolean) {
  db.progress = db.progress.filter(one => !isGone(one))
  db.sheets = db.sheets.filter(one => !isGone(one))
  db.works = db.works.filter(one => !isGone(one))
  db.programs = db.programs.filter(one => !isGone(one))
  // Replies without a class stay, whatever `isGone` would say of them.
  db.replies = db.replies.filter(one => !one.roomId || !isGone(one))
}
