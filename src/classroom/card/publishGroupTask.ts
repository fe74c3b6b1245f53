import { Notify } from 'quasar'
import { getTeamTask, updateTeamTask } from '@/service/api/teamTasks'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { tellFailure } from '@/service/http/failures'
import { confirmFixedGrouping } from '../confirmFixedGrouping'
import { openRandomGrouping } from '../openRandomGrouping'

const warn = (message: string) => void Notify.create({ type: 'warning', message })

/** A task with the ids of its classes that can still take work. The user knows why there are none. */
export async function fetchActiveTask(id: number, endedText: string) {
  const answer = await getTeamTask(id).catch(() => undefined)
  if (answer?.status !== 200) return void tellFailure(answer, '获取任务详情失败')
  const task = answer.data
  const rooms = task.rooms ?? []
  if (!rooms.length) return warn('未选择班级，无法操作')
  const { isRoomEndedById } = useSemesterEndedGuard()
  const roomIds = rooms.flatMap(room => (room.isEnded || isRoomEndedById(room.id) ? [] : room.id))
  if (!roomIds.length) return warn(endedText)
  return { task, roomIds, hasEndedRooms: roomIds.length < rooms.length }
}

/** Starts a group task that was kept as a draft, in the groups that it names. `onStart` goes on to it. */
export async function publishGroupTask(id: number, onStart: () => void) {
  const found = await fetchActiveTask(id, '所选班级均已结课，无法操作')
  if (!found) return
  const { task, roomIds, hasEndedRooms } = found
  const { teamTaskType = 'other', fromType = 'builtin', groupingType = 'random' } = task
  const isWork = teamTaskType.toLowerCase() === 'work'
  if (isWork && !task.paperId) return warn('试卷为空，无法发布任务')
  if (hasEndedRooms) warn('已自动排除已结课班级')

  async function start(groupsPerRoom: number) {
    const { status } = await updateTeamTask({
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
      ...(isWork && { paperId: task.paperId }),
    })
    if (status !== 200) return false
    Notify.create({ type: 'positive', message: '发布成功' })
    onStart()
    return true
  }
  if (groupingType === 'random') openRandomGrouping({ roomIds, start })
  else if (groupingType !== 'fixed') warn('无法识别分组方式，请先编辑任务设置分组方式')
  else if (await confirmFixedGrouping(roomIds)) await start(0)
}
