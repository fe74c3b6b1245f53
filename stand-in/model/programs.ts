import { ApiError, type Call } from '../route.ts'
import type { Program } from '../seed/programs.ts'
import { findTaughtActivity } from './activities.ts'
import { findOfRooms, listRoomsOf } from './bookRoles.ts'
import { findTask } from './tasks.ts'

const PLACE = ['userId', 'activityId', 'taskId', 'roomId', 'sampleId'] as const

/** Whose program the page for code is about, and where it belongs, by that page's address. */
function findPlace({ db, user, query }: Call): Pick<Program, (typeof PLACE)[number]> {
  const userId = Number(query.get('studentId')) || user.id
  const activityId = Number(query.get('activityId')) || undefined
  if (activityId) {
    if (userId !== user.id) findTaughtActivity(db, user, activityId)
    return { userId, activityId }
  }
  const task = query.get('taskId') ? findTask(db, query.get('taskId')) : undefined
  const rooms = task ? listRoomsOf(db, task.bookId, user, userId) : []
  const ofStudent = db.programs.filter(one => one.taskId === task?.id && one.userId === userId)
  const roomId = findOfRooms(ofStudent, rooms)?.roomId ?? rooms[0]?.id
  if (userId !== user.id && !roomId) throw new ApiError(403, '您没有查看权限')
  return task && roomId ? { userId, taskId: task.id, roomId } : { userId, sampleId: query.get('id') ?? '' }
}
const findProgram = ({ db }: Call, place: ReturnType<typeof findPlace>) =>
  db.programs.find(one => PLACE.every(name => one[name] === place[name]))

/** Keeps what somebody has run or handed in. */
export function keepProgram(call: Call, isHandedIn = false) {
  const { code } = call.body as { code?: string }
  if (code === undefined) return // a simulation
  const place = findPlace(call)
  let program = findProgram(call, place)
  if (!program) call.db.programs.push((program = { ...place, code, runs: 0 }))
  Object.assign(program, isHandedIn ? { code, handedIn: code } : { code, runs: program.runs + 1 })
}

/** A student goes on with the last version, teachers see what was handed in. */
export function readProgram(call: Call) {
  const program = findProgram(call, findPlace(call))
  return { code: (program?.userId !== call.user.id && program?.handedIn) || program?.code }
}
