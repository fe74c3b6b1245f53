/*
 * Runs attendance checks: staff start, watch, correct and end them, and students check in. Each
 * check is a pair of records, an activity with rooms and times and an attendance with mode and
 * check-ins, joined by the activity's id. Creating one tests each room first, stores both records
 * and then tells the students. Students come in through the activity's id or its current code, and
 * checkIn takes over from there. A lesson's own code is a separate path that just adds the student
 * to that lesson.
 */
import type { submitAttendance } from '../../src/service/api/activities.ts'
import type * as api from '../../src/service/api/attendance.ts'
import { findOpenActivity, getState, tellStudents } from '../model/activities.ts'
import {
  checkIn,
  describeAttendance,
  findAttendance,
  findCheckIn,
  findOwnAttendance,
  getCode,
  getTeacherState,
} from '../model/attendance.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom, isRoomEnded } from '../model/classes.ts'
import { now, toTimeText } from '../model/dates.ts'
import { findLesson, isRunning } from '../model/lessons.ts'
import { listStudents } from '../model/roster.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import type { Activity } from '../seed/activities.ts'

/**
 * Covers the running checks of all books and rooms; callers narrow the result themselves.
 */
const listRunning = ({ db }: Call) =>
  db.activities.filter(one => one.type === 'attendance' && getState(one) === 'InProgress')

/**
 * Joins both records into the teacher's view. status comes from getTeacherState, which is asked
 * separately from the getState used by listRunning.
 */
function describe({ db }: Call, activity: Activity) {
  const attendance = findAttendance(db, activity)
  return {
    id: activity.id,
    status: getTeacherState(activity),
    startTime: activity.startTime!,
    duration: activity.duration!,
    rooms: activity.roomIds.map(roomId => ({ roomId, roomName: findRoom(db, roomId).name })),
    qrCode: getCode(activity, attendance).code,
    ...describeAttendance(attendance),
  }
}

export const attendanceRoutes: Routes = {
  // a lesson's own code takes whoever scans it into that lesson
  'POST /attendance/submit': endpoint<typeof submitAttendance>(({ db, user, body }) => {
    const lesson = findLesson(db, body.qrcode)
    if (!isRunning(lesson)) throw new ApiError(400, '课堂已结束')
    // Scanning twice is harmless: the student is added once and gets the same answer.
    if (!lesson.studentIds.includes(user.id)) lesson.studentIds.push(user.id)
    return { message: '签到成功' }
  }),
  'GET /teaching/attendance/list': endpoint<typeof api.getAttendanceList>(call => {
    const { db, user, query } = call
    // A missing id gives 0 and an unreadable one NaN; both become undefined, and the list then
    // isn't limited to one activity.
    const id = Number(query.get('id')) || undefined
    checkStaff(db, user, { bookId: Number(query.get('BookId')) }, 'ManageToolbar')
    const items = db.activities.filter(
      one =>
        one.type === 'attendance' &&
        one.semesterId === Number(query.get('SemesterId')) &&
        (!id || one.id === id),
    )
    return { items: items.map(one => describe(call, one)) }
  }),
  'POST /teaching/attendance/create': endpoint<typeof api.createAttendance>(call => {
    const { db, user, body } = call
    const [bookId, semesterId] = [Number(body.bookId), Number(body.semesterId)]
    // Written as !(duration > 0) so that a missing duration or NaN is refused too, which duration
    // <= 0 would let through.
    if (!body.roomIds.length || !(body.duration > 0)) throw new ApiError(400, '请填写签到时长')
    // Nothing is stored inside this loop. If the second of three rooms fails, the first hasn't
    // been given a check either.
    for (const roomId of body.roomIds) {
      checkStaff(db, user, { bookId, roomId }, 'ManageToolbar')
      if (isRoomEnded(db, findRoom(db, roomId))) throw new ApiError(400, '班级已结课')
      // A room is busy only while getTeacherState also says 'InProgress'. A check that is still
      // running by getState but not by this one doesn't block a new start.
      const isCheckingIn = (one: Activity) =>
        getTeacherState(one) === 'InProgress' && one.roomIds.includes(roomId)
      if (listRunning(call).some(isCheckingIn))
        throw new ApiError(400, `${findRoom(db, roomId).name}正在签到，无法重复发起`)
    }
    const id = ++db.lastId
    // duration and lateDuration are in seconds, and endTime covers both: 60 and 30 put the end 90
    // 000 ms from now. duration alone is kept as the regular time.
    const activity: Activity = {
      id,
      type: 'attendance',
      name: '签到',
      bookId,
      semesterId,
      roomIds: body.roomIds,
      userId: user.id,
      createTime: now(),
      startTime: now(),
      duration: body.duration,
      endTime: toTimeText(Date.now() + (body.duration + body.lateDuration) * 1000),
      answers: [],
    }
    db.activities.push(activity)
    // activityId ties this record to the activity above. The fallbacks apply only to missing
    // values, so an interval sent as 0 stays 0.
    db.attendances.push({
      activityId: id,
      lateDuration: body.lateDuration,
      mode: body.attendanceMode ?? 'fixed',
      interval: body.attendanceRefreshInterval ?? 30,
      gestureCode: body.gestureCode,
      checkIns: [],
    })
    // Comes after both pushes, so the activity and its attendance are already in db when students
    // are told.
    tellStudents(call, activity, 'begin')
    return { teachingActivityId: id, ...describeAttendance(db.attendances.at(-1)!) }
  }),
  'GET /teaching/attendance/code': endpoint<typeof api.getAttendanceCode>(({ db, user, query }) => {
    const { activity, attendance } = findOwnAttendance(db, user, query.get('teachingActivityId'))
    // A code is given out only while students can still use it.
    if (getState(activity) !== 'InProgress') throw new ApiError(400, '签到已结束')
    const { code, expiresAt } = getCode(activity, attendance)
    // With a gesture set, the code, its mode and its expiry are left out of the answer. A code
    // without an expiry gives an undefined codeExpireTime.
    return {
      teachingActivityId: activity.id,
      ...describeAttendance(attendance),
      ...(!attendance.gestureCode && {
        code,
        attendanceMode: attendance.mode,
        codeExpireTime: expiresAt ? toTimeText(expiresAt) : undefined,
      }),
    }
  }),
  'POST /teaching/attendance/end/:id': call => {
    const { activity } = findOwnAttendance(call.db, call.user, call.params.id)
    // Refusing a finished check keeps its endTime from being moved later and students from being
    // told twice.
    if (getState(activity) !== 'InProgress') throw new ApiError(400, '签到已结束')
    activity.endTime = now()
    tellStudents(call, activity, 'end')
  },
  'GET /teaching/attendance/report': endpoint<typeof api.getAttendanceReport>(({ db, user, query }) => {
    const { attendance } = findOwnAttendance(db, user, query.get('TeachingActivityId'))
    const keyword = query.get('Keyword') ?? ''
    // Starts from the room's roster, not from the check-ins, so students who never checked in are
    // listed as well. The keyword may match the name or the school number.
    const details = listStudents(db, findRoom(db, query.get('RoomId')))
      .filter(({ nickName, schoolNo = '' }) => `${nickName} ${schoolNo}`.includes(keyword))
      .map(({ id, nickName }) => {
        const entry = attendance.checkIns.find(({ userId }) => userId === id)
        return {
          id,
          studentId: id,
          name: nickName,
          status: entry?.status ?? 'absent',
          checkTime: entry?.time,
        }
      })
    // Both counts follow the keyword filter: if it leaves 5 students of whom 2 are absent, total
    // is 5 and absent is 2.
    return { details, total: details.length, absent: details.filter(one => one.status === 'absent').length }
  }),
  'POST /teaching/attendance/update': endpoint<typeof api.updateAttendance>(({ db, user, body }) => {
    const { attendance } = findOwnAttendance(db, user, body.teachingActivityId)
    const userId = Number(body.studentId)
    // The corrected entry replaces the old one, so a student keeps a single entry. Spreading
    // former first retains its time while the new status wins; a student without an entry gets one
    // with no time.
    const former = attendance.checkIns.find(one => one.userId === userId)
    attendance.checkIns = [
      ...attendance.checkIns.filter(one => one !== former),
      { ...former, userId, status: body.status },
    ]
  }),
  'GET /teaching/attendance/getstatus/:id': endpoint<typeof api.getAttendanceStatus>(
    ({ db, user, params }) => {
      const activity = findOpenActivity(db, user, params.id)
      const attendance = findAttendance(db, activity)
      const own = findCheckIn(attendance, user.id)
      // Without a check-in, the status is 'absent' once the activity is finished and empty before
      // that, as the student may still come.
      const isOver = getState(activity) === 'Finished'
      return {
        attendanceType: describeAttendance(attendance).attendanceType,
        status: own?.status ?? (isOver ? 'absent' : ''),
        checkTime: own?.time,
      }
    },
  ),
  'POST /teaching/attendance/submit': endpoint<typeof api.submitTeachingAttendance>(call => {
    const { db, user, body } = call
    // A missing or zero id leads to the search by code below. That search skips checks with a
    // gesture, so these can be entered only through their id.
    const id = Number(body.teachingActivityId)
    const activity = id
      ? findOpenActivity(db, user, id)
      : listRunning(call).find(
          one =>
            getCode(one, findAttendance(db, one)).code === body.code && !findAttendance(db, one).gestureCode,
        )
    if (!activity) throw new ApiError(400, '签到码不正确或已过期')
    return checkIn(db, user, activity, body)
  }),
}
