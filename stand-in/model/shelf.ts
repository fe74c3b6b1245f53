/*
 * Keeps track of who reads which book, and builds the shelf of a reader and the book list of a
 * teacher. addStudy writes into db.studies, takeOffShelf only sets a flag there, and listStudies
 * merges these entries with the books of joined classes before listShelf filters them and adds
 * class details. Membership in a class outranks the flag: a book read with a class stays listed
 * and can't be taken off. listTeacherBooks goes its own way, through applications, demo semesters
 * and team memberships.
 */
import type {
  ShelfBookRecord,
  TeacherBookList,
  BookApplicationRecord,
} from '../../src/service/api/personal.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Study } from '../seed/shelf.ts'
import { findBookRole, findOwnRoom } from './bookRoles.ts'
import { findBook } from './books.ts'
import { findSemester, isRoomEnded } from './classes.ts'
import { getSecondsSince, now } from './dates.ts'
import { isRunning } from './lessons.ts'
import { getNickName } from './notes.ts'

const findStudy = ({ studies }: Db, userId: number, bookId: number) =>
  studies.find(one => one.userId === userId && one.bookId === bookId)

/** Notes that somebody has opened a book, or goes on reading it. That puts it on the shelf, also once more. */
export function addStudy(db: Db, userId: number, bookId: number) {
  let study = findStudy(db, userId, bookId)
  // The new entry is stored at once, so the changes below reach db.studies just as they do for an
  // entry that was found.
  if (!study) db.studies.push((study = { userId, bookId, seconds: 0, addTime: now(), studyTime: now() }))
  // Has to look at the flag before Object.assign clears it. A returning book gets a new addTime
  // and so sorts as newly added, while its seconds are kept.
  if (study.isOffShelf) study.addTime = now()
  // Reads the old studyTime, so it must run before that is set to the present.
  const seconds = study.seconds + getSecondsSince(study.studyTime)
  Object.assign(study, { seconds, studyTime: now(), isOffShelf: false })
}

/**
 * Callers narrow the search with isWanted, to the lessons of one room or of one semester.
 */
const isBeingTaught = (db: Db, bookId: number, isWanted: (lesson: Db['lessons'][number]) => boolean) =>
  db.lessons.some(lesson => lesson.bookId === bookId && isRunning(lesson) && isWanted(lesson))

/** Every book that somebody has studied, those of the classes included, with the last one first. */
export function listStudies(db: Db, user: Account, sort: string | null): Study[] {
  const joined = db.rooms
    .filter(({ studentIds }) => studentIds.includes(user.id))
    .map(({ semesterId }) => findSemester(db, semesterId).bookId)
  const own = db.studies.filter(({ userId }) => userId === user.id)
  // Joined books without an entry get a passing one that is not stored. With classes on books 3, 3
  // and 5 and an entry for 5, only book 3 is added, and once.
  const unread = [...new Set(joined)]
    .filter(bookId => own.every(study => study.bookId !== bookId))
    .map(bookId => ({ userId: user.id, bookId, seconds: 0, addTime: '', studyTime: '' }))
  // Any other sort value, null included, falls back to addTime.
  const field = sort === 'studyTime' ? 'studyTime' : 'addTime'
  return [...own, ...unread].sort((a, b) => b[field].localeCompare(a[field]))
}

export function listShelf(db: Db, user: Account, query: URLSearchParams): ShelfBookRecord[] {
  // A room lets the book through whatever the flag and the type say. Without one the book must not
  // be off the shelf, and the type 'room' drops it altogether.
  return listStudies(db, user, query.get('sort'))
    .map(study => ({ ...study, room: findOwnRoom(db, study.bookId, user) }))
    .filter(({ room, isOffShelf }) => room ?? (!isOffShelf && query.get('type') !== 'room'))
    .map(({ bookId, room }) => {
      const { id, name, coverKey } = findBook(db, bookId)
      // Stays undefined for a book read outside a class, which makes the three flags below false
      // and leaves out the room.
      const semester = room && findSemester(db, room.semesterId)
      return {
        id,
        name,
        coverKey,
        isInClass: !!room && isBeingTaught(db, id, ({ roomIds }) => roomIds.includes(room.id)),
        isDemo: !!semester?.isDemo,
        isEnded: !!room && isRoomEnded(db, room),
        room: semester && {
          name: room.name,
          teacherId: semester.teacherId,
          teacherNickName: getNickName(db, semester.teacherId),
        },
      }
    })
}

/**
 * Keeps the entry with its seconds, so that addStudy can bring the book back and go on counting.
 * Without an entry nothing changes.
 */
export function takeOffShelf(db: Db, user: Account, id: unknown) {
  const { id: bookId } = findBook(db, id)
  if (findOwnRoom(db, bookId, user)) throw new ApiError(400, '已加入班级的教材不能移出书架')
  const study = findStudy(db, user.id, bookId)
  if (study) study.isOffShelf = true
}

/** A teacher's applications, the books that are tried out, or those of teachers whom somebody assists. */
export function listTeacherBooks(db: Db, user: Account, type: TeacherBookList): BookApplicationRecord[] {
  const describe = (id: number, bookId: number) => {
    const { name, coverKey } = findBook(db, bookId)
    const { semester } = findBookRole(db, bookId, user)
    return {
      id,
      bookId,
      bookName: name,
      bookCoverKey: coverKey,
      isInClass: isBeingTaught(db, bookId, ({ semesterId }) => semesterId === semester?.id),
      isDemo: !!semester?.isDemo,
    }
  }
  const granted = { applyStatus: '已通过', createTime: '' } as const
  if (type === 'assist') {
    const semesters = db.teamMembers
      .filter(({ userId }) => userId === user.id)
      .map(({ semesterId }) => findSemester(db, semesterId))
    // Leaves one row for each pair of book and teacher. A later semester replaces an earlier one
    // under the same key, so the last in the order of db.teamMembers gives the id.
    const latest = new Map(semesters.map(semester => [`${semester.bookId} ${semester.teacherId}`, semester]))
    return Array.from(latest.values(), ({ id, bookId, teacherId }) => ({
      ...describe(id, bookId),
      ...granted,
      userId: teacherId,
    }))
  }
  const states = { applied: ['已通过'], outofdate: ['已过期'], auditing: ['未处理', '未通过'] }[type]
  const applications = db.bookApplications
    .filter(({ userId, status }) => userId === user.id && states.includes(status))
    .map(({ id, bookId, status, createTime, feedback }) => ({
      ...describe(id, bookId),
      applyStatus: status,
      createTime,
      feedback,
    }))
  // The type is tested inside the filter, so the other lists get no tried books.
  const triedIds = db.semesters
    .filter(({ isDemo, teacherId }) => type === 'applied' && isDemo && teacherId === user.id)
    .map(({ bookId }) => bookId)
  // However many demo semesters a book has, it gives one row. The offset keeps these ids apart
  // from those of applications as long as the latter stay below a million: book 12 becomes
  // 1000012.
  const tried = [...new Set(triedIds)].map(id => ({ ...describe(1_000_000 + id, id), ...granted }))
  return [...applications, ...tried]
}
