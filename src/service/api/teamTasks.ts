import { writeTime } from '../timing/platformTime'
import { readAs, toList } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import { normalizeTeachingStatus } from '../tables/activityKinds'
import { readGroupState } from '../tables/readGroupState'
import type { Id } from '../http/apiTypes'
import type { BlankGradingOptions } from './activityRecords'
import type { QuestionAnswer } from './paperRecords'

export interface GroupMember {
  studentId?: Id
  studentName?: string
  avatarImageKey?: string
  isLeader?: boolean
  schoolNo?: string
  /** Masked. */
  phoneNumber?: string
}

/** A group of a class. */
export interface TaskGroup {
  groupId: Id
  groupName?: string
  memberCount: number
  members: GroupMember[]
}

/** What a group task's form sends and reads. */
interface GroupTaskSettings extends Partial<BlankGradingOptions> {
  name?: string
  description?: string
  /** Seconds. */
  duration?: number
  /** "work" with a paper, else "other". */
  teamTaskType?: string
  /** Where the paper is from: "builtin" is the book. */
  fromType?: string
  /** "fixed" takes the groups that the classes have; "random" splits each anew. */
  groupingType?: string
  /** For "random", else 0. */
  groupsPerRoom?: number
  paperId?: Id | null
}

/** A group task as its form sends it. */
export interface GroupTaskForm extends GroupTaskSettings {
  name: string
  roomIds: number[]
  /** Starts it; otherwise it is kept as a draft. */
  isPublish: boolean
}

/** A task that each group of a class answers together. */
export interface GroupTask extends GroupTaskSettings {
  id: Id
  /** "Draft", "InProgress" or "Finished". */
  status: string
  startTime?: string
  endTime?: string
  /** What a group can get at most. */
  maxScore?: number
  rooms?: { id: number; roomName?: string; isEnded?: boolean; groups?: TaskGroup[] }[]
}

/** The same as the platform may send it: with other names for some fields. */
type SentMember = GroupMember & { id?: Id; userId?: Id; uid?: Id; code?: Id }
interface SentGroup extends Partial<TaskGroup> {
  id?: Id
  name?: string
  studentCount?: number
  members?: SentMember[]
  students?: SentMember[]
  studentList?: SentMember[]
  memberList?: SentMember[]
}
type SentGroupTask = Omit<GroupTask, 'id' | 'rooms'> & {
  taskType?: string
  taskStatus?: string
  /** Seconds since 1970. */
  endTimestamp?: number
  rooms?: (Partial<Omit<NonNullable<GroupTask['rooms']>[number], 'groups'>> & {
    groups?: SentGroup[]
    roomId?: number
    name?: string
    room?: { id?: number; name?: string }
  })[]
}

/** An attachment of a group's answer. */
export interface GroupFile {
  /** Given by the platform: it downloads the file. */
  id?: Id
  name: string
  fileKey?: string
  fileExt?: string
  fileSize?: number
  /** Of a file that isn't the platform's. */
  url?: string
}

/** Each of its fields has had several names. */
function readGroupFile(file: Record<string, unknown>) {
  const find = (...names: string[]) => names.map(name => file[name]).find(value => value || value === 0)
  return {
    ...file,
    name: find('name', 'fileName', 'fileKey', 'title', 'resourceName') ?? '附件',
    fileKey: find('fileKey', 'key'),
    fileExt: find('fileExt', 'extension'),
    fileSize: find('fileSize', 'size'),
    url: find('url', 'fileUrl', 'previewUrl', 'filePath'),
  } as GroupFile
}

type GroupTaskState = '待提交' | '待批阅' | '已批阅' | '待重做' | (string & {})

/** Where a group stands with its answer. */
export interface GroupTaskResult {
  teachingActivityId: Id
  name?: string
  description?: string
  taskStatus?: GroupTaskState
  /** Stands in for a `taskStatus` that the platform leaves out. */
  status?: string
  /** The group's own deadline. */
  endTime?: string
  completeTime?: string
  submissionContent?: string
  files?: GroupFile[]
  /** The member who handed in. */
  submittedBy?: { id: Id; name?: string } | Id
  submittedById?: Id
  submitterId?: Id
  /** Why it was sent back, and how often. */
  reason?: string
  rejectedCount?: number
  score?: number
  comment?: string
  paperId?: Id
  /** The group's answer sheet. */
  paperResultId?: Id
}

/** A group in the list of those who grade. */
export interface GroupTaskEntry {
  groupId: number
  groupName: string
  memberCount?: number
  members?: GroupMember[]
  roomId: number
  /** Beside the states of an answer: "未完成" for a group that has missed the deadline. */
  status: GroupTaskState
  submitTime?: string
  rejectedCount?: number
  score?: number
  endTime?: string
  /** Who handed in, and the group's answer sheet. */
  studentId?: Id
  paperResultId?: Id
}

/** What a group hands in: text and files, or the answers of a paper. */
export interface GroupTaskSubmission {
  teachingActivityId: Id
  groupId: Id
  submittedById?: Id
  submissionContent: string
  files: { name: string; fileKey: string; fileExt: string; fileSize: number }[]
  answers?: QuestionAnswer[]
}

interface GroupCheck {
  roomId: number
  ungroupedStudents: number
  totalStudents: number
}
/** How many students of each class are in none of its standing groups. */
export const checkRoomGroups = (ids: Id | Id[]) =>
  requestAPI.list<GroupCheck>(`/teaching/roomgroup/check?roomids=${Array.isArray(ids) ? ids.join(',') : ids}`)

export const createTeamTask = (body: GroupTaskForm & { bookId: number; semesterId: number }) =>
  requestAPI.post<{ teachingActivityId: number }>('/teaching/teamtask', body)

/** Only drafts can be changed. What the body leaves out stays. */
export const updateTeamTask = (body: Partial<GroupTaskForm> & { teachingActivityId: number }) =>
  requestAPI.post<{ teachingActivityId: number }>('/teaching/teamtask/update', body)

/** `id` may be that of the membership, so the student's own counts first. */
const readMember = ({ id, userId, uid, code, ...member }: SentMember): GroupMember => ({
  ...member,
  studentId: member.studentId ?? userId ?? id ?? uid ?? code,
})
function readGroup(sent: SentGroup): TaskGroup {
  const members = (sent.members ?? sent.students ?? sent.studentList ?? sent.memberList ?? []).map(readMember)
  return {
    groupId: (sent.groupId ?? sent.id)!,
    groupName: sent.groupName || sent.name,
    memberCount: sent.memberCount ?? sent.studentCount ?? members.length,
    members,
  }
}
const readGroupTask = (
  id: Id,
  { taskStatus, taskType, endTimestamp, rooms, ...task }: SentGroupTask,
): GroupTask => ({
  ...task,
  id,
  teamTaskType: (task.teamTaskType || taskType)?.toLowerCase(),
  status: normalizeTeachingStatus(task.status ?? taskStatus),
  endTime: endTimestamp ? writeTime(endTimestamp * 1000) : task.endTime,
  rooms: rooms?.map(({ room, ...one }) => ({
    ...one,
    id: (one.id ?? one.roomId ?? room?.id)!,
    roomName: one.roomName ?? one.name ?? room?.name,
    groups: one.groups?.map(readGroup),
  })),
})
export const getTeamTask = (id: Id) =>
  readAs(requestAPI.get<SentGroupTask>(`/teaching/teamtask/${encodeURIComponent(id)}`), task =>
    readGroupTask(id, task!),
  )

/** Which groups have handed in. */
export interface GroupTaskSummary {
  totalGroups?: number
  submittedGroups?: number
  /** May be missing while nobody has handed in. */
  rooms?: {
    id: number
    groups: (Pick<
      GroupTaskResult,
      'taskStatus' | 'submittedBy' | 'completeTime' | 'files' | 'submissionContent'
    > & {
      groupId: number
    })[]
  }[]
}
export const getTeamTaskSummary = (id: Id) =>
  requestAPI.get<GroupTaskSummary>(`/teaching/teamtask/summary/${encodeURIComponent(id)}`)

export const getTeamTaskGroupList = (
  query: { TeachingActivityId: Id; Keyword?: string } | { teachingActivityId: Id; status?: GroupTaskState },
) =>
  readAs(
    requestAPI.get<{ items: GroupTaskEntry[]; endTime?: string; taskEndTime?: string }>(
      '/teaching/teamtask/grouplist',
      query,
    ),
    sent => ({
      ...sent,
      items: toList<GroupTaskEntry>(sent).map(one => ({ ...one, status: readGroupState(one.status) })),
    }),
  )

const readGroupResult = (result: Partial<GroupTaskResult>): Partial<GroupTaskResult> => ({
  ...result,
  taskStatus: readGroupState(result.taskStatus || result.status),
  files: toList<Record<string, unknown>>(result.files).map(readGroupFile),
})
/** Students name themselves. Without an answer yet there are no data. */
export const getTeamTaskResult = (query: { TeachingActivityId: Id; GroupId?: Id; StudentId?: Id }) =>
  readAs(requestAPI.get<Partial<GroupTaskResult> | undefined>('/teaching/teamtask/result', query), result =>
    result && Object.values(result).some(value => value !== undefined) ? readGroupResult(result) : undefined,
  )

export const submitTeamTask = (body: GroupTaskSubmission) =>
  requestAPI.post<void>('/teaching/teamtask/submit', body)

/** `duration` is what comes on top, in seconds. */
export const expandTeamTaskTime = (body: { teachingActivityId: Id; duration: number }) =>
  requestAPI.post<{ endTime?: string }>('/teaching/teamtask/expandtime', body)

export const remindTeamTask = (body: { teachingActivityId: Id; groupIds: Id[] }) =>
  requestAPI.post<void>('/teaching/teamtask/remind', body)

/** Grades a group's answer. */
export const checkTeamTask = (body: {
  teachingActivityId: Id
  groupId: Id
  score: number
  comment: string
}) => requestAPI.post<void>('/teaching/teamtask/check', body)

/** Sends a group's answer back, perhaps with a new deadline: "2026-03-05T18:00:00". */
export const rejectTeamTask = (body: {
  teachingActivityId: Id
  groupId: Id
  reason: string
  endTime?: string
}) => requestAPI.post<void>('/teaching/teamtask/reject', body)

export const endTeamTask = (id: Id) =>
  requestAPI.post<void>(`/teaching/teamtask/end/${encodeURIComponent(id)}`)
