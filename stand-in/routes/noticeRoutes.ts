/*
 * Reads, lists, saves and deletes notices addressed to classes, working directly on the arrays
 * held in db. Rights depend on the rooms of a notice: mayRead guards a single notice, while
 * mayWriteTo guards listing, saving and deleting. A save stores the notice first and then hands
 * the stored object to publishNow if it is due at once. Once published, a notice can no longer be
 * edited.
 */
import type * as api from '../../src/service/api/semesters.ts'
import { completeAddresses } from '../model/files.ts'
import { now } from '../model/dates.ts'
import { describeNotice, findNotice, mayRead, mayWriteTo, publishNow } from '../model/notices.ts'
import { findRoom, findSemester, isRoomEnded } from '../model/classes.ts'
import { ApiError, endpoint, paged, type Routes } from '../route.ts'
import type { StoredNotice } from '../seed/notices.ts'

/** Notices to classes. */
export const noticeRoutes: Routes = {
  'GET /roomnotification/details/:id': endpoint<typeof api.getRoomNotificationDetails>(call => {
    const { db, user, params } = call
    const notice = findNotice(db, params.id)
    if (!mayRead(db, user, notice)) throw new ApiError(403, '您没有查看该通知的权限')
    return { ...describeNotice(db, notice), body: completeAddresses(call, notice.body) }
  }),

  'GET /roomnotification/list': endpoint<typeof api.getRoomNotificationList>(({ db, user, query }) => {
    // One and the same room has to match both book and semester. A notice to a room of book 1 in
    // semester 5 and a room of book 2 in semester 6 is not found for book 1 with semester 6.
    // Without a semesterId any semester matches.
    const isAskedFor = ({ roomIds }: StoredNotice) =>
      roomIds.some(id => {
        const { semesterId } = findRoom(db, id)
        const [bookId, wanted] = [Number(query.get('bookId')), query.get('semesterId')]
        return findSemester(db, semesterId).bookId === bookId && (!wanted || semesterId === Number(wanted))
      })
    const notices = db.notices
      .filter(notice => isAskedFor(notice) && mayWriteTo(db, user, notice.roomIds))
      .sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
      .map(notice => describeNotice(db, notice))
    const [currentPage, pageSize] = [Number(query.get('page')), Number(query.get('pageSize'))]
    return { ...paged(notices, query), currentPage, pageSize }
  }),

  'POST /roomnotification/createoredit': endpoint<
    typeof api.createOrEditRoomNotification,
    api.RoomNoticeRequest
  >(({ db, user, body }) => {
    const { roomNotificationId, ...fields } = body
    // An absent or zero id leaves this falsy, which is what selects creation over editing in the
    // steps below.
    const known = roomNotificationId && findNotice(db, roomNotificationId)
    if (known && known.isPublished) throw new ApiError(400, '通知已发放，不能修改')
    if (!fields.name || !fields.body || !fields.roomIds.length)
      throw new ApiError(400, '请填写标题、正文和班级')
    // The rooms the notice had before count as well, otherwise a user could take over a notice of
    // foreign rooms by readdressing it to their own.
    if (!mayWriteTo(db, user, [...fields.roomIds, ...(known ? known.roomIds : [])]))
      throw new ApiError(403, '您没有操作权限')
    if (fields.roomIds.some(id => isRoomEnded(db, findRoom(db, id)))) throw new ApiError(400, '班级已结课')

    const files = fields.files.map(file => ({
      ...file,
      id: db.files.find(({ key }) => key === file.fileKey)?.id,
    }))
    const notice: StoredNotice = {
      id: known ? known.id : ++db.lastId,
      createTime: known ? known.createTime : now(),
      isPublished: false,
      ...fields,
      publishTime: fields.publishTime ?? undefined,
      files,
    }
    // An edit writes into the object already in db.notices, so publishNow must get known then, as
    // notice is only a copy.
    if (known) Object.assign(known, notice)
    else db.notices.push(notice)
    const isForNow = fields.publishTime && !fields.isTimed
    if (isForNow) publishNow(db, known || notice)
    return { roomNotificationId: notice.id }
  }),

  'POST /roomnotification/delete': endpoint<typeof api.deleteRoomNotification>(({ db, user, body: ids }) => {
    // Every id is checked before anything is removed, so one refusal leaves all the notices in
    // place.
    if (!ids.every(id => mayWriteTo(db, user, findNotice(db, id).roomIds)))
      throw new ApiError(403, '您没有操作权限')
    db.notices = db.notices.filter(({ id }) => !ids.includes(id))
    // Course notifications that stem from no notice have no roomNotificationId and stay.
    db.courseNotifications = db.courseNotifications.filter(
      ({ roomNotificationId }) => !roomNotificationId || !ids.includes(roomNotificationId),
    )
  }),
}
