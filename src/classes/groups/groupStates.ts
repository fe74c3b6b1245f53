/*
 * Joins a task's groups with the summary of their answers into one flat list. The task decides
 * which groups appear; the summary only settles `isSubmitted`, so without it every group counts as
 * not handed in.
 */
import type { GroupTask, GroupTaskSummary, TaskGroup } from '@/service/api/teamTasks'

/** A group of a class, and whether it has handed in. */
export interface GroupState extends TaskGroup {
  groupId: number
  roomId: number
  roomName: string
  isRoomEnded: boolean
  isSubmitted: boolean
}

const DONE = ['submitted', 'complete', 'completed', 'done', 'finished', '待批阅', '已批阅', '已完成']
/**
 * Either a known status or any trace of an answer is enough, such as a file or a completion time.
 */
const hasSubmitted = (group?: NonNullable<GroupTaskSummary['rooms']>[number]['groups'][number]) =>
  !!group &&
  (DONE.includes(group.taskStatus?.toLowerCase() ?? '') ||
    !!(group.submittedBy || group.completeTime || group.files?.length || group.submissionContent))

/** The groups of all classes, with what the summary knows of them. */
export const listGroupStates = (task: GroupTask, summary?: GroupTaskSummary): GroupState[] =>
  (task.rooms ?? []).flatMap(room => {
    const known = summary?.rooms?.find(({ id }) => String(id) === String(room.id))?.groups
    return (room.groups ?? []).map(group => {
      // Ids may come as numbers or texts, so both sides are converted before they are compared.
      const groupId = Number(group.groupId)
      return {
        ...group,
        groupId,
        roomId: room.id,
        roomName: room.roomName ?? '',
        isRoomEnded: !!room.isEnded,
        isSubmitted: hasSubmitted(known?.find(one => Number(one.groupId) === groupId)),
      }
    })
  })
