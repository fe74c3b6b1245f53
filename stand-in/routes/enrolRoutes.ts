/*
 * Lets students join a class by its code, in up to three steps: look the code up, check whether
 * another class would be left, then enrol. All three go through `findEnrolment`, so the same
 * refusals apply even if a client skips the earlier steps. Only enrolling changes `db`, and only
 * after those checks have passed.
 */
import type * as rooms from '../../src/service/api/rooms.ts'
import { findOwnRoom } from '../model/bookRoles.ts'
import { findSemester, isRoomEnded } from '../model/classes.ts'
import type { Db } from '../db.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { findBook } from '../model/books.ts'
import { addStudy } from '../model/shelf.ts'
import { addStudent, removeStudents } from '../model/roster.ts'
import { closeReadings } from '../model/studyReports.ts'
import { forgetWork } from '../model/works.ts'

/** The class that a student can join by a code, and the running one of the same book that he would leave for it. */
function findEnrolment(db: Db, user: Account, code: string | null) {
  // Spaces around a typed or pasted code are ignored.
  const room = db.rooms.find(one => one.code === code?.trim())
  if (!room) throw new ApiError(400, '班级码不存在，请核对后重新输入')
  if (isRoomEnded(db, room)) throw new ApiError(400, '班级已结课，无法加入')
  if (user.userType !== 'student') throw new ApiError(400, '仅学生可以加入班级')
  const book = findBook(db, findSemester(db, room.semesterId).bookId)
  const current = findOwnRoom(db, book.id, user)
  // A class is left only if it is a different one and still running. Entering the code of one's
  // own class leaves nothing, and an ended class is kept.
  const isLeft = current && current !== room && !isRoomEnded(db, current)
  return { room, book, left: isLeft ? current : undefined }
}

export const enrolRoutes: Routes = {
  'POST /room/getinfobycode': endpoint<typeof rooms.getRoomInfoByCode>(({ db, user, query }) => {
    // Called for its refusals; the answer itself comes from the account.
    findEnrolment(db, user, query.get('code'))
    return { userNickName: user.nickName, userSchoolNo: user.schoolNo ?? '' }
  }),
  'POST /room/enrollcheck': endpoint<typeof rooms.checkRoomEnroll>(({ db, user, query }) => {
    const { book, left } = findEnrolment(db, user, query.get('code'))
    // The names are filled in only when there is a class to leave.
    return { hasRoom: !!left, bookName: left && book.name, roomName: left?.name }
  }),
  /** A student who changes classes keeps what he has read, and begins anew with the tasks. */
  'POST /room/enroll': endpoint<typeof rooms.enrollRoom>(call => {
    const { db, user, body } = call
    const { room, book, left } = findEnrolment(db, user, body.code)
    Object.assign(user, { nickName: body.nickName, schoolNo: body.schoolNo })
    if (left) {
      removeStudents(db, left, [user.id])
      // The condition limits the loss to this student's work in the class he leaves.
      forgetWork(db, ({ roomId, userId }) => roomId === left.id && userId === user.id)
    }
    closeReadings(db, user.id, book.id)
    addStudent(call, room, user.id)
    addStudy(db, user.id, book.id)
  }),
}
