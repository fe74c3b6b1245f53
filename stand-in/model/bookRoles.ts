import type { BookInfoRecord } from '../../src/service/api/books.ts'
import type { TeachingTeamPermission } from '../../src/service/permissions/teachingTeam.ts'
import { describeRoom, findSemester, isRoomEnded } from './classes.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Semester } from '../seed/classes.ts'

/** The latest first. */
const listSemesters = (db: Db, bookId: number) =>
  db.semesters
    .filter(semester => semester.bookId === bookId)
    .sort((a, b) => b.endTime.localeCompare(a.endTime))

const assists = (db: Db, semester: Semester, user?: Account) =>
  db.teamMembers.some(({ semesterId, userId }) => semesterId === semester.id && userId === user?.id)

/** The classes of a book that somebody teaches or assists with, of all terms. */
export const listTaughtRooms = (db: Db, bookId: number, user?: Account) =>
  listSemesters(db, bookId)
    .filter(semester => semester.teacherId === user?.id || assists(db, semester, user))
    .flatMap(({ id }) => db.rooms.filter(({ semesterId }) => semesterId === id))

/** The term and class in which somebody reads a book, and as what. The latest one counts, of classes one that runs. */
export function findBookRole(db: Db, bookId: number, user?: Account) {
  const semesters = listSemesters(db, bookId)
  const listRooms = (semesterId: number) => db.rooms.filter(room => room.semesterId === semesterId)

  const taught = semesters.find(({ teacherId }) => teacherId === user?.id)
  const assisted = semesters.find(semester => assists(db, semester, user))
  const semester = taught ?? assisted
  if (semester) {
    const rooms = listRooms(semester.id)
    const room = rooms.find(one => !isRoomEnded(db, one)) ?? rooms[0]
    return { semester, rooms, room, isTeacher: !!taught, isAssistant: !taught }
  }
  const attended = semesters
    .flatMap(({ id }) => listRooms(id))
    .filter(({ studentIds }) => studentIds.includes(user?.id ?? 0))
  const own = attended.find(one => !isRoomEnded(db, one)) ?? attended[0]
  return {
    semester: own && findSemester(db, own.semesterId),
    rooms: [],
    room: own,
    isTeacher: false,
    isAssistant: false,
  }
}

/** The class in which somebody learns with a book. */
export function findOwnRoom(db: Db, bookId: number, user: Account) {
  const { room } = findBookRole(db, bookId, user)
  return room?.studentIds.includes(user.id) ? room : undefined
}

/** The classes whose work of a student may be looked at: his own one, or those of who teaches him, the latest first. */
export const listRoomsOf = (db: Db, bookId: number, viewer: Account, studentId: number) =>
  viewer.id === studentId
    ? [findOwnRoom(db, bookId, viewer)].flatMap(room => room ?? [])
    : listTaughtRooms(db, bookId, viewer).filter(({ studentIds }) => studentIds.includes(studentId))

/** Who repeats a book has something in the class in which he did it. */
export const findOfRooms = <Item extends { roomId?: number }>(items: Item[], rooms: { id: number }[]) =>
  rooms.flatMap(({ id }) => items.filter(({ roomId }) => roomId === id))[0]

/**
 * Whether somebody may do what only a book's author, its teacher and the assistants with that right may. With a class,
 * its term's people count; without a right, every assistant does.
 */
export function isStaff(
  db: Db,
  user: Account | undefined,
  { bookId, roomId }: { bookId: number; roomId?: unknown },
  right?: TeachingTeamPermission,
) {
  if (!user) return false
  if (db.bookAuthors[bookId]?.includes(user.id)) return true
  const semesterId = roomId && db.rooms.find(({ id }) => id === Number(roomId))?.semesterId
  return db.semesters.some(
    ({ id, bookId: taught, teacherId }) =>
      taught === bookId &&
      (!roomId || id === semesterId) &&
      (teacherId === user.id ||
        db.teamMembers.some(
          member =>
            member.semesterId === id &&
            member.userId === user.id &&
            (!right || member.permissionNames.includes(right)),
        )),
  )
}

export function checkStaff(...question: Parameters<typeof isStaff>) {
  if (!isStaff(...question)) throw new ApiError(403, '您没有操作权限')
}

/** Whether somebody teaches a class, or assists with one, that a student is in. */
export const isStaffOf = (db: Db, user: Account, studentId: number) =>
  db.rooms.some(
    ({ id, semesterId, studentIds }) =>
      studentIds.includes(studentId) &&
      isStaff(db, user, { bookId: findSemester(db, semesterId).bookId, roomId: id }),
  )

/** Whether and as what somebody may try a book out. Who teaches or attends it has no need to. */
export function findDemoRole(db: Db, bookId: number, user?: Account) {
  const role = db.demoRoles[bookId]
  const { semester } = findBookRole(db, bookId, user)
  const isOutsider = !semester || semester.isDemo
  return role && user && isOutsider && (role === 'student' || user.userType === role) ? role : ''
}

/** Makes the term and class in which somebody tries a book out. Gives the class's id, if there was none yet. */
export function openDemo(db: Db, bookId: number, user: Account) {
  const role = findDemoRole(db, bookId, user)
  if (!role || findBookRole(db, bookId, user).semester) return
  const semesterId = ++db.lastId
  const roomId = ++db.lastId
  db.semesters.push({
    id: semesterId,
    bookId,
    name: '演示学期',
    endTime: '2099-12-31T23:59:59',
    isDemo: true,
    teacherId: role === 'teacher' ? user.id : 9,
  })
  db.rooms.push({
    id: roomId,
    semesterId,
    name: '演示班',
    code: String(900_000 + roomId),
    isEnded: false,
    studentIds: role === 'student' ? [user.id] : [41, 42, 43, 44, 45, 46],
  })
  return roomId
}

/** The part of a book's record that depends on its reader. */
export function describeReading(db: Db, bookId: number, user?: Account): Partial<BookInfoRecord> {
  const { semester, room, isAssistant } = findBookRole(db, bookId, user)
  const teacherRooms = listTaughtRooms(db, bookId, user).map(one => describeRoom(db, one))
  return {
    teacherId: semester?.teacherId,
    semesterId: semester?.id,
    roomId: room?.id,
    roomName: room?.name ?? '',
    taskName: room?.taskName ?? '互动教学',
    teacherRooms,
    isAssistant,
    ...(semester?.isDemo && {
      demoRoleType: findDemoRole(db, bookId, user),
      demoRoom: room,
      demoSemester: { id: semester.id },
      demoTeacherRooms: teacherRooms,
    }),
  }
}

/** Judges applications and books for the platform. */
export const isReviewer = (user: Account | undefined) => user?.userName === 'zhao'
