import { Notify } from 'quasar'
import { checkRoomGroups } from '@/service/api/teamTasks'
import { useConfirm } from '@/service/forms/useConfirm'

/** Whether a task may begin in the groups that its classes have. A check that fails stands in nobody's way. */
export async function confirmFixedGrouping(roomIds: number[]) {
  const answer = await checkRoomGroups(roomIds).catch(() => undefined)
  const checks = (answer?.status === 200 ? answer.data : []).filter(one => one.ungroupedStudents > 0)
  if (checks.some(one => one.ungroupedStudents === one.totalStudents)) {
    Notify.create({ type: 'warning', message: '您尚未将学生分组，请到分组管理中进行分组。' })
    return false
  }
  const question =
    '请确保各班学生已被分到各小组中，若有未被分组的学生，系统将自动将这些学生分到各班的默认分组中。'
  return !checks.length || useConfirm()(question)
}
