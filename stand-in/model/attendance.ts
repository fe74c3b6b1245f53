import type { Db } from '../db.ts'
import { hash } from '../drawings/svg.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Activity } from '../seed/activities.ts'
import { findOwnActivity, getState, listStudentIds } from './activities.ts'
import { now, toTimeText } from './dates.ts'

/** How an attendance runs, beside what it has in common with other activities. */
export interface Attendance {
  activityId: number
  /** Seconds after the period in which one counts as late. */
  lateDuration: number
  mode: 'fixed' | 'dynamic'
  /** Seconds between codes. */
  interval: number
  gestureCode?: string
  checkIns: { userId: number; status: string; time?: string }[]
}

/** A code that has just been replaced still counts: somebody is typing it. */
const OLD_CODE_MS = 5000
const STATUSES = ['normal', 'normal', 'normal', 'normal', 'late', 'leave', 'earlyLeave', 'absent']

/** The check-ins of an attendance from before: different for everybody, the same each time. */
function inventCheckIns(db: Db, activity: Activity): Attendance['checkIns'] {
  return listStudentIds(db, activity).map(userId => {
    const luck = hash(`${userId}:${activity.id}`)
    const status = STATUSES[luck % STATUSES.length]!
    const time = toTimeText(Date.parse(activity.startTime!) + (luck % 240) * 1000)
    return { userId, status, ...(['absent', 'leave'].includes(status) ? {} : { time }) }
  })
}

export function findAttendance(db: Db, activity: Activity): Attendance {
  const known = db.attendances.find(({ activityId }) => activityId === activity.id)
  if (known) return known
  const { id: activityId } = activity
  const made = { activityId, lateDuration: 600, mode: 'fixed', interval: 30 } as const
  db.attendances.push({ ...made, checkIns: inventCheckIns(db, activity) })
  return db.attendances.at(-1)!
}

/** When the period ends; then the late window begins. */
const getPeriodEnd = ({ startTime, duration }: Activity) => Date.parse(startTime!) + duration! * 1000

/** For its teacher it is over with the period, and the class can check in anew. Its students may still come late. */
export const getTeacherState = (activity: Activity): 'InProgress' | 'Finished' =>
  getState(activity) === 'InProgress' && Date.now() < getPeriodEnd(activity) ? 'InProgress' : 'Finished'

/** The code of a moment, and how long it holds. The last one of the period holds to the end. */
export function getCode(activity: Activity, { mode, interval }: Attendance, time = Date.now()) {
  const start = Date.parse(activity.startTime!)
  const isChanging = mode === 'dynamic'
  const moment = Math.min(time, getPeriodEnd(activity) - 1)
  const turn = isChanging ? Math.floor((moment - start) / (interval * 1000)) : 0
  const code = String(100_000 + ((hash(`${activity.id}:${turn}:${activity.createTime}`) * 7919) % 900_000))
  return { code, expiresAt: isChanging ? start + (turn + 1) * interval * 1000 : undefined }
}

/** A student's check-in. Whoever was only marked absent can still have one. */
export const findCheckIn = ({ checkIns }: Attendance, studentId: number) =>
  checkIns.find(({ userId, status }) => userId === studentId && status !== 'absent')

export const describeAttendance = ({ gestureCode }: Attendance) =>
  gestureCode ? { attendanceType: '手势签到', gestureCode } : { attendanceType: '二维码签到' }

/** Takes a student's check-in. The platform decides whether it is late. */
export function checkIn(
  db: Db,
  user: Account,
  activity: Activity,
  proof: { code?: string; gestureCode?: string },
) {
  if (!listStudentIds(db, activity).includes(user.id)) throw new ApiError(400, '您不在签到的班级中')
  if (getState(activity) !== 'InProgress') throw new ApiError(400, '签到已结束')
  const attendance = findAttendance(db, activity)
  const known = findCheckIn(attendance, user.id)
  if (known) return { status: known.status, checkTime: known.time }
  const codes = [Date.now(), Date.now() - OLD_CODE_MS].map(time => getCode(activity, attendance, time).code)
  const isRight = attendance.gestureCode
    ? proof.gestureCode === attendance.gestureCode
    : codes.includes(proof.code ?? '')
  if (!isRight) throw new ApiError(400, attendance.gestureCode ? '手势不正确' : '签到码不正确或已过期')
  const status = Date.now() > getPeriodEnd(activity) ? 'late' : 'normal'
  const entry = { userId: user.id, status, time: now() }
  attendance.checkIns = [...attendance.checkIns.filter(({ userId }) => userId !== user.id), entry]
  return { status, checkTime: entry.time }
}

export function findOwnAttendance(db: Db, user: Account, id: unknown) {
  const activity = findOwnActivity(db, user, id)
  return { activity, attendance: findAttendance(db, activity) }
}
