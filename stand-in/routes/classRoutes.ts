/*
 * Answers requests about the classes of a book, the semesters that hold them and the permissions
 * of teaching team members. Handlers look records up in the shared `db`, check the caller against
 * them and return described records. The semester routes also change `db`: creating appends a
 * record, editing writes into the found one, and deleting swaps the list before the semester's
 * classes are removed.
 */
import type * as rooms from '../../src/service/api/rooms.ts'
import type * as semesters from '../../src/service/api/semesters.ts'
import type * as teaching from '../../src/service/api/teaching.ts'
import { findBookRole, isStaff, listTaughtRooms } from '../model/bookRoles.ts'
import { describeRoom, findRoom, findSemester, isRoomEnded, isSemesterEnded } from '../model/classes.ts'
import { deleteRooms } from '../model/deleteRooms.ts'
import { isPast } from '../model/dates.ts'
import { describeSemester, findOwnSemester, listSemesters } from '../model/semesters.ts'
import type { Semester } from '../seed/classes.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import { findBook } from '../model/books.ts'

export const classRoutes: Routes = {
  'GET /room/list': endpoint<typeof rooms.getRoomList>(({ db, query, visitor }) => {
    const { id } = findBook(db, query.get('bookId'))
    const taught = listTaughtRooms(db, id, visitor)
    const { room } = findBookRole(db, id, visitor)
    // Classes the visitor teaches win over the one he belongs to. With neither, `taught` is the
    // empty array and so is the answer.
    return (taught.length || !room ? taught : [room]).map(one => describeRoom(db, one))
  }),
  'GET /room/listbysemester': endpoint<typeof rooms.getRoomListBySemester>(({ db, query, visitor }) =>
    db.rooms
      .filter(({ id, semesterId }) => {
        // With `isOld=true` the rooms of every old semester qualify and `semesterId` is ignored;
        // otherwise the semester must match exactly. The staff check below then runs for each
        // room, not once for the book.
        const isWanted =
          query.get('isOld') === 'true'
            ? findSemester(db, semesterId).isOld
            : semesterId === Number(query.get('semesterId'))
        return isWanted && isStaff(db, visitor, { bookId: Number(query.get('bookId')), roomId: id })
      })
      .map(one => describeRoom(db, one)),
  ),
  'GET /semester/listbybook': endpoint<typeof semesters.getSemesterListByBook>(({ db, user, query }) => ({
    items: listSemesters(db, user, query).map(semester => describeSemester(db, semester)),
  })),
  'POST /semester/createoredit': endpoint<typeof semesters.createOrEditSemester>(({ db, user, body }) => {
    const { id, name, endTime } = body
    // Edits and creations alike are refused here, before anything is looked up or changed.
    if (isPast(endTime)) throw new ApiError(400, '截止日期不能早于当前时间')
    const bookId = findBook(db, body.bookId).id
    // A missing id means creation, and the teacher check below concerns that case alone.
    const known = id === undefined ? undefined : findOwnSemester(db, user, id)
    if (!known && user.userType !== 'teacher') throw new ApiError(403, '您没有操作权限')
    // whoever only tries the book out goes on doing so
    const isDemo = findBookRole(db, bookId, user).semester?.isDemo
    // The shared id counter advances only on creation, because `??` skips the new object when a
    // semester is known. An edit leaves book, teacher and demo flag as they were.
    const semester = known ?? { id: ++db.lastId, bookId, teacherId: user.id, name, endTime, isDemo }
    if (known) Object.assign(known, { name, endTime })
    else db.semesters.push(semester)
    return describeSemester(db, semester)
  }),
  /** Empty classes go with it. */
  'POST /semester/delete': ({ db, user, query }) => {
    const semester = findOwnSemester(db, user, query.get('semesterId'))
    if (describeSemester(db, semester).studentCount)
      throw new ApiError(400, '该学期下的班级中还有学生，无法删除')
    // The count includes the semester about to go, so a result of 1 means it is the teacher's last
    // one for this book.
    const isOwn = ({ bookId, teacherId }: Semester) => bookId === semester.bookId && teacherId === user.id
    if (db.semesters.filter(isOwn).length < 2) throw new ApiError(400, '每一本教材至少保留一个学期！')
    db.semesters = db.semesters.filter(one => one !== semester)
    const rooms = db.rooms.filter(({ semesterId }) => semesterId === semester.id)
    deleteRooms(
      db,
      rooms.map(({ id }) => id),
    )
  },
  'GET /semester/isended': endpoint<typeof semesters.checkSemesterIsEnded>(({ db, query }) => {
    const [semesterId, roomId] = [query.get('semesterId'), query.get('roomId')]
    // An id that is not given counts as not ended and causes no lookup. Both ids yield an object
    // with two flags; a single id yields a plain boolean.
    const isSemester = !!semesterId && isSemesterEnded(findSemester(db, semesterId))
    const isRoom = !!roomId && isRoomEnded(db, findRoom(db, roomId))
    if (semesterId && roomId) return { isSemesterEnded: isSemester, isRoomEnded: isRoom }
    return isSemester || isRoom
  }),
  'GET /teachingteam/member/getpermission/:bookId/:semesterId/:userId': endpoint<
    typeof teaching.getTeachingTeamPermissions
  >(({ db, user, params }) => {
    const { bookId, semesterId, userId } = params
    const isOwn = [findSemester(db, semesterId).teacherId, Number(userId)].includes(user.id)
    if (!isOwn) throw new ApiError(403, '只能查看本人或本人教学团队的权限')
    const member = db.teamMembers.find(
      one =>
        one.bookId === Number(bookId) &&
        one.semesterId === Number(semesterId) &&
        one.userId === Number(userId),
    )
    // Someone without a member record gets an empty list, not an error.
    return { permissionNames: member?.permissionNames ?? [] }
  }),
}
