/*
 * Takes classes out of the database. Records that name a single class go with it, while those
 * shared by several classes lose only the deleted ids.
 */
import type { Db } from '../db.ts'
import { forgetWork } from './works.ts'

/** Deletes classes with what was theirs alone. */
export function deleteRooms(db: Db, ids: number[]) {
  // A missing or zero roomId counts as kept, so records outside any class survive.
  const isKept = ({ roomId }: { roomId?: number }) => !roomId || !ids.includes(roomId)
  // Shortens each list in place while it filters. Without class 3, [3, 4] becomes [4] and stays;
  // [3] becomes [], whose length 0 drops the record.
  const keepRest = <T extends { roomIds: number[] }>(all: T[]) =>
    all.filter(one => (one.roomIds = one.roomIds.filter(id => !ids.includes(id))).length)
  db.rooms = db.rooms.filter(({ id }) => !ids.includes(id))
  db.publications = db.publications.filter(isKept)
  forgetWork(db, one => !isKept(one))
  db.closedReadings = db.closedReadings.filter(isKept)
  db.regrades = db.regrades.filter(isKept)
  db.djRuns = db.djRuns.filter(isKept)
  db.courseNotifications = db.courseNotifications.filter(isKept)
  db.notices = keepRest(db.notices)
  db.lessons = keepRest(db.lessons)
  db.activities = keepRest(db.activities)
  for (const activity of db.activities) activity.groups = activity.groups?.filter(isKept)
  // Notes stay even when no class is left in their list.
  for (const note of db.notes) note.roomIds = note.roomIds.filter(id => !ids.includes(id))
}
