/*
 * Holds a group task's draft and turns it into what is sent and back. `createGroupDraft` supplies
 * the defaults, `findGroupFault` names what is still missing, `toGroupForm` builds the request,
 * and `readGroupTask` rebuilds a draft from a stored task. The way back isn't complete: the paper
 * must be looked up separately.
 */
import type { GroupTask, GroupTaskForm } from '@/service/api/teamTasks'
import type { RoomOption } from '@/service/api/books'
import { defaultGrading, makeDefaultName, readGrading } from '../activities/activityDraft'
import type { PaperOption, PaperSource } from '../activities/papers'

/** A group task while its teacher writes it. */
export interface GroupDraft {
  name: string
  taskType: 'work' | 'other'
  description: string
  source: PaperSource
  paper?: PaperOption
  grading: ReturnType<typeof defaultGrading>
  roomIds: number[]
  groupingType: 'fixed' | 'random'
  groupsPerRoom: number
  /** Seconds. */
  duration: number
}

export const createGroupDraft = (): GroupDraft => ({
  name: makeDefaultName('任务'),
  taskType: 'other',
  description: '',
  source: 'builtin',
  grading: defaultGrading(),
  roomIds: [],
  groupingType: 'random',
  groupsPerRoom: 2,
  duration: 0,
})

/** Why a task can't be kept yet, or started. */
export function findGroupFault(draft: GroupDraft, isStarting: boolean) {
  // The first fault wins, and undefined means there is none. The paper is asked for last and only
  // at a start, so work can be kept as a draft without one.
  if (!draft.name.trim()) return '请输入任务名称'
  if (!draft.roomIds.length) return '请至少选择一个班级'
  // Written as a negation so that NaN is refused along with zero and negative numbers.
  if (!(draft.duration > 0)) return '请设置任务时长'
  if (isStarting && draft.taskType === 'work' && !draft.paper) return '试卷为空，无法开始任务'
}

export function toGroupForm(draft: GroupDraft, isPublish: boolean): GroupTaskForm {
  const { name, description, duration, taskType, source, paper, grading, groupingType, roomIds } = draft
  // Paper, grading and source count only for work. A draft switched to `other` may still hold a
  // paper, which must not be sent.
  const isWork = taskType === 'work'
  return {
    name,
    description,
    duration,
    teamTaskType: taskType,
    fromType: isWork ? source : 'builtin',
    groupingType,
    groupsPerRoom: groupingType === 'random' ? draft.groupsPerRoom : 0,
    roomIds,
    isPublish,
    ...(isWork && paper && { paperId: paper.value, ...grading }),
  }
}

/** A task's classes among those that the form offers: by id, and only then by name. */
const findRoomIds = ({ rooms = [] }: GroupTask, offered: RoomOption[]) =>
  rooms.map(({ id, roomName }) => {
    const found =
      offered.find(one => String(one.id) === String(id)) ?? offered.find(({ name }) => name === roomName)
    // A class that is no longer offered keeps its stored id, so it doesn't vanish silently from
    // the draft.
    return found?.id ?? id
  })

/** What a saved draft holds. Its paper has to be looked up. */
export function readGroupTask(task: GroupTask, offered: RoomOption[]): GroupDraft {
  const draft = createGroupDraft()
  // A missing or unreadable duration becomes 0, which `findGroupFault` then reports.
  const seconds = Number(task.duration) || 0
  // Durations are cut to whole minutes: 7,230 seconds become 7,200. A fixed grouping was sent with
  // 0 groups, which turns into 2 here.
  return {
    ...draft,
    name: task.name || draft.name,
    taskType: task.teamTaskType === 'work' ? 'work' : 'other',
    description: task.description ?? '',
    source:
      task.teamTaskType === 'work' && task.fromType?.toLowerCase() === 'personal' ? 'personal' : 'builtin',
    grading: readGrading(task),
    roomIds: findRoomIds(task, offered),
    groupingType: task.groupingType?.toLowerCase() === 'fixed' ? 'fixed' : 'random',
    groupsPerRoom: task.groupsPerRoom || 2,
    duration: seconds - (seconds % 60),
  }
}
