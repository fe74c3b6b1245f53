/*
 * Manages classes and their students for teaching staff. Routes that name a class load it through
 * findOwnRoom, which also checks the caller's right, and those that change it then call
 * checkRunning, so an ended class stays as it is. Creating has no class yet and checks the right
 * on the semester's book. Corrections name a student but no class, so findTeacherId searches for a
 * class that entitles the caller.
 */
import type * as api from '../../src/service/api/rooms.ts'
import { sortBySchoolNo } from '../../src/service/lists/sortBySchoolNo.ts'
import type { Db } from '../db.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findBook } from '../model/books.ts'
import { describeRoom, findRoom, findSemester, isRoomEnded, isSemesterEnded } from '../model/classes.ts'
import { deleteRooms } from '../model/deleteRooms.ts'
import { maskPhone } from '../model/people.ts'
import { correctStudent, listStudents, removeStudents } from '../model/roster.ts'
import { publishBook } from '../model/tasks.ts'
import { ApiError, endpoint, paged, type Routes } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'

/**
 * The way from a class to its book leads through the semester, here and in the delete rule below.
 */
const getBookId = (db: Db, { semesterId }: Room) => findSemester(db, semesterId).bookId

/** A class for whoever has the right to change it. */
function findOwnRoom(db: Db, user: Account, id: unknown, right?: Parameters<typeof checkStaff>[3]) {
  const room = findRoom(db, id)
  // The routes that read pass no right, those that change a class name the one they need. The
  // throw comes before the class is handed out.
  checkStaff(db, user, { bookId: getBookId(db, room), roomId: room.id }, right)
  return room
}
function checkRunning(db: Db, room: Room) {
  if (isRoomEnded(db, room)) throw new ApiError(400, '班级已结课')
}

/** The teacher whose classes a correction is for. */
function findTeacherId(db: Db, user: Account, studentId: number) {
  // Finds the first class which has the student and in which the caller either is the teacher or
  // is a team member of that semester with ManageStudent. Both conditions must hold for the same
  // class; a right in some other class does not count.
  const room = db.rooms.find(one => {
    const { teacherId } = findSemester(db, one.semesterId)
    const isHelping = db.teamMembers.some(
      ({ semesterId, userId, permissionNames }) =>
        semesterId === one.semesterId && userId === user.id && permissionNames.includes('ManageStudent'),
    )
    return one.studentIds.includes(studentId) && (teacherId === user.id || isHelping)
  })
  if (!room) throw new ApiError(403, '您没有操作权限')
  // This is the teacher's id even when a helper asks, so correctStudent is given the teacher and
  // not the caller.
  return findSemester(db, room.semesterId).teacherId
}

/** Classes for those who run them. */
export const roomRoutes: Routes = {
  'GET /room/details': endpoint<typeof api.getRoomDetails>(({ db, user, query }) => {
    const room = findOwnRoom(db, user, query.get('id'))
    const { id, name, isbn } = findBook(db, getBookId(db, room))
    return {
      ...describeRoom(db, room),
      studentCount: room.studentIds.length,
      code: room.code,
      book: { id, name, isbn },
    }
  }),
  'POST /room/create': endpoint<typeof api.createRoom>(({ db, user, body }) => {
    const semester = findSemester(db, body.semesterId)
    checkStaff(db, user, { bookId: semester.bookId }, 'ManageRoom')
    if (isSemesterEnded(semester)) throw new ApiError(400, '学期已结束')
    if (!body.name.trim()) throw new ApiError(400, '请输入班级名称')
    const id = ++db.lastId
    // Gives six digits, from 100000 to 999999: id 10 makes 79190 and so the code 179190. As 7919
    // shares no factor with 900000, ids less than 900000 apart get different codes.
    const code = String(100_000 + ((id * 7919) % 900_000))
    db.rooms.push({ id, semesterId: semester.id, name: body.name, code, isEnded: false, studentIds: [] })
    // publishBook is handed nothing but the id of the class, so the class is stored first.
    publishBook(db, id)
    return { id }
  }),
  'POST /room/update': endpoint<typeof api.updateRoom>(({ db, user, body }) => {
    const room = findOwnRoom(db, user, body.id, 'ManageRoom')
    checkRunning(db, room)
    room.name = body.name
  }),
  'POST /room/delete': ({ db, user, query }) => {
    const room = findOwnRoom(db, user, query.get('id'), 'ManageRoom')
    checkRunning(db, room)
    // Counts the classes of the book across its semesters, including the one to be deleted. With
    // two the deletion goes ahead, with one it is refused.
    const ofBook = db.rooms.filter(one => getBookId(db, one) === getBookId(db, room))
    if (ofBook.length < 2) throw new ApiError(400, '每一本教材至少保留一个班级')
    deleteRooms(db, [room.id])
  },

  'GET /room/student/list': endpoint<typeof api.getRoomStudentList>(({ db, user, query }) => {
    const room = findOwnRoom(db, user, query.get('roomId'))
    const keyword = query.get('keyword') ?? ''
    // Numbers are masked unless the query says exactly false, so leaving the parameter out hides
    // them.
    const isMasked = query.get('isPhoneMask') !== 'false'
    const students = listStudents(db, room)
      .filter(({ nickName, schoolNo = '' }) => `${nickName} ${schoolNo}`.includes(keyword))
      .map(({ id, nickName, schoolNo, phoneNumber }) => ({
        userId: id,
        userNickName: nickName,
        userSchoolNo: schoolNo,
        userPhoneNumber: isMasked ? maskPhone(phoneNumber) : phoneNumber,
      }))
    const order = query.get('sortBy') ? (query.get('sortOrder') as 'asc' | 'desc') : ''
    // Sorting comes before paging; otherwise each page would be sorted by itself and the pages
    // would not follow on from one another. A sortOrder without sortBy has no effect.
    const sorted = sortBySchoolNo(students, order, 'userSchoolNo')
    if (query.get('pageSize')) return { students: paged(sorted, query) }
    // Without a pageSize the whole list goes out as a single page, so the caller still finds the
    // students under items.
    return { students: { items: sorted, hasNextPage: false, totalPages: 1, totalCount: sorted.length } }
  }),
  'POST /room/student/updatename': endpoint<typeof api.updateRoomStudentName>(({ db, user, body }) => {
    const studentId = Number(body.studentId)
    // findTeacherId runs before correctStudent because it is its argument, so its 403 prevents the
    // correction.
    correctStudent(db, findTeacherId(db, user, studentId), studentId, { nickName: body.studentName })
  }),
  'POST /room/student/update': endpoint<typeof api.updateRoomStudent>(({ db, user, body }) => {
    const studentId = Number(body.studentId)
    correctStudent(db, findTeacherId(db, user, studentId), studentId, { schoolNo: body.studentSchoolNo })
  }),
  'POST /room/student/remove': endpoint<typeof api.removeRoomStudent>(({ db, user, body }) => {
    const room = findOwnRoom(db, user, body.roomId, 'ManageStudent')
    checkRunning(db, room)
    removeStudents(db, room, body.studentIds.map(Number))
  }),
}
