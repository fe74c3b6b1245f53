import { Dialog, Notify } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTeamTask, type GroupTask } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { tellFailure } from '@/service/http/failures'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { useUserStore } from '@/service/state/userStore'
import { lazyDialog } from '@/ui/lazyDialog'
import { describeAnswer, describeGroup, fetchResult } from './group/groupAnswer'
import { useTaskDialog } from './useTaskDialog'

const GroupTaskResultDialog = lazyDialog(() => import('./group/GroupTaskResultDialog.vue'))

/** What names a group task: a record of a list or message, with what it knows of the group's answer. */
interface GroupTaskClue {
  teachingActivityId?: Id | null
  activityId?: Id | null
  id?: Id | null
  reason?: string
  taskStatus?: string
}

/** A group's paper opens like homework, with what is known of the group's answer. */
async function openPaper(task: GroupTask, id: Id, clue: GroupTaskClue, isWanted: () => boolean) {
  const userId = useUserStore().userInfo.id
  const group = describeGroup(task, userId)
  const groupId = group?.groupId ?? 0
  const result = await fetchResult(id, userId, groupId)
  if (!isWanted()) return false
  const answer = result && describeAnswer(task, result, userId)
  useTaskDialog().openTaskDialog({
    isTask: true,
    taskType: 'work',
    name: task.name || '分组作业',
    description: task.description ?? '',
    teachingActivityId: id,
    groupId,
    groupInfo: group,
    paperId: task.paperId ?? undefined,
    status: task.status,
    reason: answer?.reason ?? clue.reason ?? '',
    taskStatus: answer?.state ?? clue.taskStatus,
    endTime: answer?.endTime ?? task.endTime,
  })
  return true
}

/** The teacher may put the user into another group while its paper is open. True when the paper is that one's by now. */
export async function moveToOwnGroup(task: TaskDetails) {
  const answer = await getTeamTask(task.teachingActivityId!).catch(() => undefined)
  const groupInfo = answer?.status === 200 && describeGroup(answer.data, useUserStore().userInfo.id)
  if (!groupInfo || groupInfo.groupId === task.groupId) return false
  Object.assign(task, { groupId: groupInfo.groupId, groupInfo })
  return true
}

let latestCall = 0

/**
 * Shows a student what the own group has to do, or has done. True once it is there; else the user knows why not, or doesn't
 * want it any more.
 */
export async function openGroupTask(clue: GroupTaskClue, isWanted = () => true) {
  const call = ++latestCall
  const isStillHere = rememberScreen()
  const isAwaited = () => call === latestCall && isStillHere() && isWanted()
  const id = clue.teachingActivityId ?? clue.activityId ?? clue.id
  if (!id) {
    Notify.create({ type: 'negative', message: '缺少活动ID' })
    return false
  }
  const answer = await getTeamTask(id).catch((error: Error) => void tellFailure(error))
  if (!isAwaited()) return false
  if (answer?.status !== 200) {
    tellFailure(answer)
    return false
  }
  const task = answer.data
  if (!describeGroup(task, useUserStore().userInfo.id))
    Notify.create({ type: 'negative', message: '未找到所属小组，无法提交' })
  if (task.teamTaskType === 'work') return openPaper(task, id, clue, isAwaited)
  Dialog.create({ component: GroupTaskResultDialog, componentProps: { id, task } })
  return true
}
