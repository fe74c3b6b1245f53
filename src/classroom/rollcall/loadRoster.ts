import { Notify } from 'quasar'
import { getRollcallDetails, getRollcallRoster } from '@/service/api/rollcall'
import { getRoomStudentList, type RoomStudent } from '@/service/api/rooms'
import type { Id } from '@/service/http/apiTypes'
import { settle, takeReason } from '@/service/http/failures'
import { useUserStore } from '@/service/state/userStore'
import { readCalled, readStudents, type RollcallStudent } from './students'

/** All students of a class, in however many pages they come. */
async function fetchStudents(roomId: number, page = 1): Promise<RoomStudent[] | undefined> {
  const answer = await getRoomStudentList({ roomId, page, pageSize: 100 }).catch(() => undefined)
  if (answer?.status !== 200) return
  const { items, hasNextPage } = answer.data.students
  const rest = hasNextPage ? await fetchStudents(roomId, page + 1) : []
  return rest && [...items, ...rest]
}

/** Everybody who can be called. Where a roll-call has no roster of its own, or it can't be had, its classes' counts. */
export async function fetchRoster(
  id: Id,
  rooms: { id: number; name: string }[],
): Promise<RollcallStudent[] | undefined> {
  const answer = await getRollcallRoster(id).catch(() => undefined)
  if (answer) settle(answer)
  const roster = answer?.status === 200 ? readStudents(answer.data) : []
  if (roster.length) return roster
  const classes = await Promise.all(rooms.map(({ id }) => fetchStudents(id)))
  if (classes.includes(undefined)) return
  return readStudents(
    classes.flatMap((students, index) =>
      students!.map(student => ({ ...student, roomName: rooms[index]!.name })),
    ),
  )
}

/** Everybody whom a roll-call that has just begun can call. Its answer may leave them out. */
export async function takeRoster(students: unknown, id: Id, rooms: { id: number; name: string }[]) {
  const roster = readStudents(students)
  return roster.length ? roster : ((await fetchRoster(id, rooms)) ?? [])
}

/**
 * A roll-call that has begun: its classes, and who has been called. Students learn no more than that, and once it is over
 * that is enough for everybody.
 */
export async function loadRollcall(id: Id, isEnded = false) {
  const answer = await getRollcallDetails(id).catch(() => undefined)
  if (answer?.status !== 200) return { reason: takeReason(answer, '加载点名详情失败') }
  const rooms = (answer.data.rooms ?? []).map(({ roomId, roomName }) => ({ id: roomId, name: roomName }))
  const called = readCalled(answer.data)
  const roster = useUserStore().isStudent ? called : ((await fetchRoster(id, rooms)) ?? (isEnded && called))
  if (!roster) return { reason: '加载点名详情失败' }
  const isKnown = roster.some(({ isSelected }) => isSelected)
  const { selectedCount = 0 } = answer.data
  if (selectedCount && !isKnown && !called.length)
    Notify.create({
      type: 'warning',
      message: `检测到有 ${selectedCount} 名学生被点到，但无法获取详细信息`,
      timeout: 3000,
    })
  return { rooms, roster: markCalled(roster, called) }
}

/** Whoever has left the class since was called all the same. */
const markCalled = (roster: RollcallStudent[], called: RollcallStudent[]) => [
  ...roster.map(student => {
    const mark = called.find(({ studentId }) => studentId === student.studentId)
    if (!mark) return student
    const { selectedOrder, selectionMethod } = mark
    return { ...student, isSelected: true, selectedOrder, selectionMethod }
  }),
  ...called.filter(({ studentId }) => !roster.some(student => student.studentId === studentId)),
]
