import type * as rooms from '../../src/service/api/rooms.ts'
import { findBookRole } from '../model/bookRoles.ts'
import { findSemester, isRoomEnded } from '../model/classes.ts'
import type { Db } from '../db.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { findBook } from '../model/books.ts'
import { addStudy } from '../model/shelf.ts'
import { listTasksOfBook } from '../model/tasks.ts'

/** The class that a student can join by a code, and the one of the same book that he would leave for it. */
function findEnrolment(db: Db, user: Account, code: string | null) {
  const room = db.rooms.find(one => one.code === code?.trim())
  if (!room) throw new ApiError(400, '班级码不存在，请核对后重新输入')
  if (isRoomEnded(db, room)) throw new ApiError(400, '班级已结课，无法加入')
  if (user.userType !== 'student') throw new ApiError(400, '仅学生可以加入班级')
  const book = findBook(db, findSemester(db, room.semesterId).bookId)
  const current = findBookRole(db, book.id, user).room
  return { room, book, left: current === room ? undefined : current }
}

export const enrolRoutes: Routes = {
  'POST /room/getinfobycode': endpoint<typeof rooms.getRoomInfoByCode>(({ db, user, query }) => {
    findEnrolment(db, user, query.get('code'))
    return { userNickName: user.nickName, userSchoolNo: user.schoolNo ?? '' }
  }),
  'POST /room/enrollcheck': endpoint<typeof rooms.checkRoomEnroll>(({ db, user, query }) => {
    const { book, left } = findEnrolment(db, user, query.get('code'))
    return { hasRoom: !!left, bookName: left && book.name, roomName: left?.name }
  }),
  /** A student who changes classes keeps what he has read, and begins anew with the tasks. */
  'POST /room/enroll': endpoint<typeof rooms.enrollRoom>(({ db, user, body }) => {
    const { room, book, left } = findEnrolment(db, user, body.code)
    Object.assign(user, { nickName: body.nickName, schoolNo: body.schoolNo })
    if (left) {
      left.studentIds = left.studentIds.filter(id => id !== user.id)
      const taskIds = listTasksOfBook(db, book.id).map(({ id }) => id)
      db.progress = db.progress.filter(one => one.userId !== user.id || !taskIds.includes(one.taskId))
    }
    if (!room.studentIds.includes(user.id)) room.studentIds.push(user.id)
    addStudy(db, user.id, book.id)
  }),
}
