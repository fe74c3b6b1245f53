import type { Correction } from '../model/roster.ts'
import type { TeachingTeamPermission } from '../../src/service/permissions/teachingTeam.ts'

/** A teacher's term with one book. */
export interface Semester {
  id: number
  bookId: number
  teacherId: number
  name: string
  /** "2026-01-31T23:59:59" */
  endTime: string
  /** Made for somebody who tries the book out. */
  isDemo?: boolean
  /** From before there were semesters. */
  isOld?: boolean
}

export interface Room {
  id: number
  semesterId: number
  name: string
  /** What students type to join. */
  code: string
  /** A class may end before its semester does. */
  isEnded: boolean
  studentIds: number[]
  /** Its standing groups. Whoever is in none belongs to the default one. */
  groups?: { name: string; studentIds: number[] }[]
  /** What the class calls its tasks; "互动教学" without it. */
  taskName?: string
}

/** An assistant's rights in one semester. */
interface TeamMember {
  bookId: number
  semesterId: number
  userId: number
  permissionNames: TeachingTeamPermission[]
}

const DAY = 86_400_000
const toDate = (time: number) => new Date(time).toISOString().slice(0, 10)

/** A term of book 12 that ends so many days from now. */
function makeSemester(id: number, daysLeft: number): Semester {
  const end = Date.now() + daysLeft * DAY
  const [year, month] = toDate(end - 60 * DAY)
    .split('-')
    .map(Number) as [number, number]
  const name = month > 2 && month < 9 ? `${year}年春季学期` : `${month < 3 ? year - 1 : year}年秋季学期`
  return { id, bookId: 12, teacherId: 7, name, endTime: `${toDate(end)}T23:59:59` }
}

const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, n) => first + n)

export function seedClasses() {
  const semesters = [
    makeSemester(50, -92),
    makeSemester(51, 90),
    { ...makeSemester(52, -40), bookId: 34, teacherId: 12 },
    { ...makeSemester(0, 30), name: '未分学期', isOld: true }, // stands for classes without one
  ]
  const rooms: Room[] = [
    {
      id: 200,
      semesterId: 50,
      name: '软件工程1班（上届）',
      code: '304817',
      isEnded: false,
      studentIds: range(41, 46),
    },
    {
      id: 201,
      semesterId: 51,
      name: '软件工程1班',
      code: '820416',
      isEnded: false,
      studentIds: [5, ...range(21, 30)],
      groups: [
        { name: '靠窗组', studentIds: [5, 21, 22, 23] },
        { name: '靠门组', studentIds: range(24, 28) },
      ],
    },
    {
      id: 202,
      semesterId: 51,
      name: '软件工程2班',
      code: '573092',
      isEnded: false,
      studentIds: range(31, 40),
      taskName: '课堂任务',
    },
    { id: 203, semesterId: 52, name: '前端选修班', code: '640258', isEnded: false, studentIds: [5, 21, 22] },
    { id: 204, semesterId: 0, name: '算法兴趣班', code: '217530', isEnded: false, studentIds: range(21, 23) },
    { id: 205, semesterId: 0, name: '暑期预备班', code: '391746', isEnded: false, studentIds: [] },
    { id: 206, semesterId: 0, name: '竞赛集训班', code: '458302', isEnded: true, studentIds: range(24, 26) },
  ]
  const teamMembers: TeamMember[] = [
    {
      bookId: 12,
      semesterId: 51,
      userId: 8,
      permissionNames: [
        'ManageTask',
        'PublishTask',
        'CheckWorkOrExam',
        'ManagePost',
        'ViewReport',
        'UseCourseware',
      ],
    },
  ]
  return { semesters, rooms, teamMembers, corrections: [] as Correction[] }
}
