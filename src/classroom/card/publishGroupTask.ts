/*
 * Loads a group task with those of its classes that still run, and publishes a draft to them.
 * `fetchActiveTask` comes first and returns undefined once it has told the user why nothing can go
 * on. `publishGroupTask` then looks at the draft and lets its grouping type decide what is asked
 * before `start` writes the task and hands over to `onStart`.
 */
import { Notify } from 'quasar'
import { getTeamTask, updateTeamTask } from '@/service/api/teamTasks'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { tellFailure } from '@/service/http/failures'
import { keepFirst, onlyOnce } from '@/service/http/onlyOnce'
import { useFocusStore } from '@/service/state/focusStore'
import { confirmFixedGrouping } from '../confirmFixedGrouping'
import { openRandomGrouping } from '../openRandomGrouping'

/**
 * Gives undefined, so `return warn(…)` tells the user and stops the caller in one step.
 */
const warn = (message: string) => void Notify.create({ type: 'warning', message })

/** A task with its classes that can still take work. The user knows why there are none. */
export async function fetchActiveTask(id: number, endedText: string, isRoomNeeded = true) {
  const answer = await getTeamTask(id)
  if (answer.status !== 200) return void tellFailure(answer, '获取任务详情失败')
  const task = answer.data
  const rooms = task.rooms ?? []
  if (!rooms.length && isRoomNeeded) return warn('未选择班级，无法操作')
  const focus = useFocusStore()
  if (isRoomNeeded)
    // the lists may be older than the end of a class
    await Promise.all(rooms.map(({ id }) => focus.checkSemesterEnded({ roomId: id }, false)))
  // Read after the checks above, which bring the ended rooms up to date.
  const { isRoomEndedById } = useSemesterEndedGuard()
  const active = rooms.flatMap(({ id, isEnded, roomName }) =>
    isEnded || isRoomEndedById(id) ? [] : { id, name: roomName },
  )
  // A task without any rooms passes here if none are needed; it isn't taken for one whose classes
  // have ended.
  if (rooms.length && !active.length) return warn(endedText)
  return { task, rooms: active, hasEndedRooms: active.length < rooms.length }
}

/** Starts a group task that was kept as a draft, in the groups that it names. `onStart` goes on to it. */
export async function publishGroupTask(id: number, onStart: () => void, isLeft: () => boolean) {
  const found = await fetchActiveTask(id, '所选班级均已结课，无法操作')
  if (!found || isLeft()) return
  const { task, rooms, hasEndedRooms } = found
  const roomIds = rooms.map(room => room.id)
  const isBegun = ({ status }: typeof task) => status === 'InProgress'
  if (isBegun(task)) return onStart() // by a try whose answer got lost
  const { teamTaskType = 'other', fromType = 'builtin', groupingType = 'random' } = task
  const { isObjective, isCaseSensitive, isIgnorePunctuation, isIgnoreWhiteSpace, isScorePerBlank } = task
  const isWork = teamTaskType === 'work'
  if (isWork && !task.paperId) return warn('试卷为空，无法发布任务')
  if (hasEndedRooms) warn('已自动排除已结课班级')

  // Made once, outside `start`, so that a second press of the button goes through the same `save`
  // as the first.
  const save = onlyOnce({
    write: updateTeamTask,
    look: () => getTeamTask(id),
    find: isBegun,
    correct: keepFirst,
  })
  async function start(groupsPerRoom: number) {
    const { status } = await save({
      teachingActivityId: id,
      name: task.name ?? '',
      description: task.description ?? '',
      duration: task.duration ?? 0,
      teamTaskType,
      fromType,
      groupingType,
      groupsPerRoom,
      roomIds,
      isPublish: true,
      isObjective,
      isCaseSensitive,
      isIgnorePunctuation,
      isIgnoreWhiteSpace,
      isScorePerBlank,
      ...(isWork && { paperId: task.paperId }),
    })
    // Nothing has begun, so `onStart` isn't called and whoever called `start` gets false.
    if (status !== 200) return false
    Notify.create({ type: 'positive', message: '发布成功' })
    onStart()
    return true
  }
  // Random groups need a number per room, which the dialog passes to `start`. Fixed groups exist
  // already, hence the 0.
  if (groupingType === 'random') openRandomGrouping({ roomIds, rooms, start })
  else if (groupingType !== 'fixed') warn('无法识别分组方式，请先编辑任务设置分组方式')
  else if (await confirmFixedGrouping(roomIds)) await start(0)
}
