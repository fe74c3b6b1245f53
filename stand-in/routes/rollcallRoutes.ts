/*
 * Runs roll-calls over one or more classes: starting them, drawing students at random or by name,
 * ending them and showing the result. The calls array of the activity is the shared state, kept in
 * calling order, and the roster, the marks and the counts are worked out from it on each request.
 * Creating empties the array, drawing and designating append to it. findRunning guards the steps
 * that need a roll-call in progress, including its end.
 */
import type * as api from '../../src/service/api/rollcall.ts'
import { findOpenActivity, findOwnActivity, getState, listStudentIds } from '../model/activities.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom, isRoomEnded } from '../model/classes.ts'
import { now } from '../model/dates.ts'
import { findStudent } from '../model/roster.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import type { Activity } from '../seed/activities.ts'

/** Everybody whom a roll-call may call, and in which order it has. */
function listRoster({ db }: Call, { roomIds, calls = [] }: Activity) {
  // Rows follow the order of roomIds and, within a class, the order of its studentIds.
  return roomIds.flatMap(roomId => {
    const room = findRoom(db, roomId)
    return room.studentIds.map(studentId => {
      const { nickName, schoolNo, avatarImageKey } = findStudent(db, room, studentId)
      // The index is -1 for somebody not yet called and 0 for the first one called, so the tests
      // below compare with 0 instead of asking for truth. Index 0 goes out as selectedOrder 1; for
      // the uncalled, selectedOrder and selectionMethod are absent.
      const order = calls.findIndex(({ userId }) => userId === studentId)
      return {
        studentId,
        studentName: nickName,
        roomName: room.name,
        avatarImageKey,
        schoolNo,
        isSelected: order >= 0,
        ...(order >= 0 && { selectedOrder: order + 1, selectionMethod: calls[order]!.method }),
      }
    })
  })
}
const count = ({ db }: Call, activity: Activity) => {
  const totalSelected = activity.calls?.length ?? 0
  // Plain subtraction: 30 students and 4 calls leave 26. This holds because both ways of calling a
  // student skip those already in calls.
  return { totalSelected, remainingStudents: listStudentIds(db, activity).length - totalSelected }
}

function findRunning(call: Call, id: unknown) {
  const activity = findOwnActivity(call.db, call.user, id)
  if (getState(activity) !== 'InProgress') throw new ApiError(400, '点名已结束')
  // Stores the array in the activity itself and returns that same object, so callers can push to
  // calls without a null check and the change stays in db.
  return Object.assign(activity, { calls: activity.calls ?? [] })
}

export const rollcallRoutes: Routes = {
  'POST /teaching/rollcall/createoredit': endpoint<typeof api.createOrEditRollcall>(call => {
    const { db, user, body } = call
    const { bookId, roomIds, teachingActivityId } = body
    if (!roomIds.length) throw new ApiError(400, '请选择班级')
    // The classes are checked before anything is written, so one ended class or one missing right
    // refuses the request without leaving a half-made activity.
    for (const roomId of roomIds) {
      checkStaff(db, user, { bookId, roomId }, 'ManageToolbar')
      if (isRoomEnded(db, findRoom(db, roomId))) throw new ApiError(400, '班级已结课')
    }
    const known = teachingActivityId ? findOwnActivity(db, user, teachingActivityId) : undefined
    // The object on the right is built just when there is no known activity, so a restart uses up
    // no new id. The semester of a new one is that of its first class.
    const activity: Activity = known ?? {
      id: ++db.lastId,
      type: 'rollCall',
      name: '点名',
      bookId,
      semesterId: findRoom(db, roomIds[0]).semesterId,
      roomIds,
      userId: user.id,
      createTime: now(),
      answers: [],
    }
    // Applies to new and known activities alike: a restart gets a fresh start time, loses its end
    // time and forgets the earlier calls.
    Object.assign(activity, { startTime: now(), endTime: undefined, calls: [] })
    // A known activity is already in the list; pushing it again would store it twice.
    if (!known) db.activities.push(activity)
    return { teachingActivityId: activity.id, students: listRoster(call, activity) }
  }),
  'POST /teaching/rollcall/start/:id': endpoint<typeof api.startRollcall>(call => {
    const activity = findRunning(call, call.params.id)
    const left = listRoster(call, activity).filter(({ isSelected }) => !isSelected)
    // Math.random stays below 1, so with 3 students left the index is 0, 1 or 2. With nobody left
    // it is 0, which yields undefined and leads to the 400.
    const pick = left[Math.floor(Math.random() * left.length)]
    if (!pick) throw new ApiError(400, '所有学生都已点到')
    activity.calls.push({ userId: pick.studentId, method: 'random' })
    // The roster is listed again after the push, so the answer already marks the student just
    // drawn.
    return { students: listRoster(call, activity), ...count(call, activity) }
  }),
  'POST /teaching/rollcall/designate': endpoint<typeof api.designateRollcall>(call => {
    const activity = findRunning(call, call.body.teachingActivityId)
    // Looks at calls at the moment of asking, so an id sent twice in one request is called once.
    // Ids that are already called or lie outside the activity are passed over without an error.
    const isNew = (id: number) => !activity.calls.some(({ userId }) => userId === id)
    const students = listStudentIds(call.db, activity)
    for (const userId of call.body.studentIds)
      if (students.includes(userId) && isNew(userId)) activity.calls.push({ userId, method: 'designated' })
    return count(call, activity)
  }),
  'POST /teaching/rollcall/end/:id': call => {
    findRunning(call, call.params.id).endTime = now()
  },
  'GET /teaching/rollcall/details/:id': endpoint<typeof api.getRollcallDetails>(call => {
    const activity = findOpenActivity(call.db, call.user, call.params.id)
    // The keyword, spelled Keyword here and keyword in the roster route, narrows the list of
    // students. selectedCount still counts everybody called.
    const keyword = call.query.get('Keyword') ?? ''
    const called = listRoster(call, activity).filter(({ isSelected }) => isSelected)
    return {
      rooms: activity.roomIds.map(roomId => ({ roomId, roomName: findRoom(call.db, roomId).name })),
      rollCallStudents: called.filter(one => `${one.studentName} ${one.schoolNo}`.includes(keyword)),
      selectedCount: called.length,
      totalStudents: listStudentIds(call.db, activity).length,
    }
  }),
  'GET /teaching/rollcall/roster/:id': endpoint<typeof api.getRollcallRoster>(call => {
    const keyword = call.query.get('keyword') ?? ''
    const roster = listRoster(call, findOwnActivity(call.db, call.user, call.params.id))
    return { students: roster.filter(one => `${one.studentName} ${one.schoolNo}`.includes(keyword)) }
  }),
}
