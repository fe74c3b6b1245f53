/*
 * Runs group tasks from their start to their grading. Publishing in saveGroupTask splits each
 * class into groups and writes to the members. From then on a group shares one `answer`, which a
 * member hands in and staff grade or send back. It goes from 待批阅 to 已批阅, which is final for
 * students, or to 待重做, from which it can be handed in again. All of this is kept in
 * `activity.groups` and changed in place. takeGroupAnswer checks nothing itself, so
 * findWritingGroup has to come first.
 */
import type {
  GroupFile,
  GroupTaskEntry,
  GroupTaskForm,
  GroupTaskResult,
  TaskGroup,
} from '../../src/service/api/teamTasks.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Activity } from '../seed/activities.ts'
import type { ActivityGroup } from '../seed/groupTasks.ts'
import { fillIn, findActivity, findOpenActivity, getState } from './activities.ts'
import { checkStaff, isStaff } from './bookRoles.ts'
import { findRoom, isRoomEnded } from './classes.ts'
import { isPast, now } from './dates.ts'
import { sendMessage } from './messages.ts'
import { maskPhone } from './people.ts'
import { findStudent } from './roster.ts'

/**
 * The result is a shallow copy whose `groups` is known to exist. Its group objects are shared, so
 * an answer put on one reaches the activity, while a field set on the copy does not.
 */
export function findGroupTask(db: Db, user: Account, id: unknown) {
  const activity = findOpenActivity(db, user, id)
  if (!activity.groups) throw new ApiError(400, '这不是分组任务')
  return { ...activity, groups: activity.groups }
}

/**
 * Ids may come as text: "7" finds group 7, and a missing id becomes NaN, which matches nothing.
 */
export const findGroup = ({ groups }: Activity, id: unknown) => groups?.find(group => group.id === Number(id))

export const findGroupOf = ({ groups }: Activity, userId: number) =>
  groups?.find(({ memberIds }) => memberIds.includes(userId))

/**
 * A deadline given on rejection beats the task's own: if the task ended on Monday and the answer
 * was sent back until Wednesday, Wednesday counts, for this group only.
 */
const getDeadline = ({ endTime }: Activity, { answer }: ActivityGroup) => answer?.endTime ?? endTime

/** Why a student may not hand in the group's answer now. */
export function getGroupRefusal(activity: Activity, group: ActivityGroup, userId: number) {
  const deadline = getDeadline(activity, group)
  const { state, submittedById } = group.answer ?? {}
  if (state === '已批阅') return '该小组的答案已批阅，不能修改'
  // Whoever handed in the waiting answer may still replace it until the deadline. After a
  // rejection the state is 待重做, so any member may hand in.
  if (state === '待批阅' && submittedById !== userId) return '组员已提交，请等待批阅'
  if (deadline && isPast(deadline)) return '已超过截止时间，不能提交'
}

const findSheetId = (db: Db, { id }: Activity, group: ActivityGroup) =>
  db.sheets.find(({ activityId, groupId }) => activityId === id && groupId === group.id)?.id

/**
 * Without an answer only the task's own end time can apply, because a group's extended deadline is
 * stored on its answer.
 */
const getGroupState = (activity: Activity, { answer }: ActivityGroup) =>
  answer?.state ?? (activity.endTime && isPast(activity.endTime) ? '未完成' : '待提交')

/**
 * The first of `memberIds` is the leader, so the order of that list must be kept.
 */
const describeMembers = (db: Db, { memberIds, roomId }: ActivityGroup) =>
  memberIds.map((id, index) => {
    const { nickName, avatarImageKey, schoolNo, phoneNumber } = findStudent(db, findRoom(db, roomId), id)
    return {
      studentId: id,
      userId: id,
      studentName: nickName,
      avatarImageKey,
      isLeader: index === 0,
      schoolNo,
      phoneNumber: maskPhone(phoneNumber),
    }
  })

const describeGroup = (db: Db, group: ActivityGroup) => ({
  groupId: group.id,
  groupName: group.name,
  memberCount: group.memberIds.length,
  members: describeMembers(db, group),
})

export function describeGroupTask(db: Db, activity: Activity) {
  // `groups` is taken out of `content` so that the stored groups, answers included, are not spread
  // into the result. Before the start it is empty, and the classes are listed without groups.
  const { id: teachingActivityId, roomIds, groups = [], ...content } = activity
  const listGroups = (roomId: number): TaskGroup[] =>
    groups.filter(group => group.roomId === roomId).map(group => describeGroup(db, group))
  return {
    ...content,
    teachingActivityId,
    duration: activity.duration ?? undefined,
    status: getState(activity),
    teamTaskType: activity.teamTaskType ?? (activity.paperId ? 'work' : 'other'),
    maxScore: 100,
    rooms: roomIds.map(roomId => {
      const room = findRoom(db, roomId)
      return {
        id: roomId,
        roomName: room.name,
        isEnded: isRoomEnded(db, room),
        groups: listGroups(roomId),
      }
    }),
  }
}

/** A group task for whoever may change, start and end it. */
export function findOwnGroupTask(db: Db, user: Account, id: unknown) {
  // Unlike findGroupTask this accepts a task without groups and makes no copy, which suits
  // saveGroupTask, as that assigns `groups` to the object it gets.
  const activity = findActivity(db, id)
  checkStaff(db, user, { bookId: activity.bookId, roomId: activity.roomIds[0] }, 'ManageRoomGroup')
  return activity
}

/** Splits the classes of a task that begins now: anew by chance, or as they are divided for good. */
function formGroups(db: Db, { roomIds, groupingType, groupsPerRoom }: Activity): ActivityGroup[] {
  return roomIds.flatMap(roomId => {
    const { studentIds, groups = [] } = findRoom(db, roomId)
    // Each student draws one number before sorting, so that comparisons stay consistent. The
    // mapped copy leaves the class's own list in its order.
    const shuffled = studentIds
      .map(id => ({ id, luck: Math.random() }))
      .sort((a, b) => a.luck - b.luck)
      .map(({ id }) => id)
    const others = studentIds.filter(id => !groups.some(group => group.studentIds.includes(id)))
    const isFixed = groupingType === 'fixed'
    // Students whom no standing group contains are put together in one more group, so nobody is
    // left out of the task.
    const standing = others.length ? [...groups, { name: '默认分组', studentIds: others }] : groups
    // Deals the shuffled students out in turn: with 7 students and 3 groups, places 0, 3 and 6 go
    // to the first group, 1 and 4 to the second, 2 and 5 to the third.
    const random = Array.from({ length: groupsPerRoom ?? 1 }, (_, index) => ({
      name: `${index + 1}组`,
      studentIds: shuffled.filter((_id, place) => place % groupsPerRoom! === index),
    }))
    // Empty groups are dropped before ids are given out: 2 students dealt into 4 groups leave just
    // two groups.
    return (isFixed ? standing : random)
      .filter(group => group.studentIds.length)
      .map(group => ({ id: ++db.lastId, roomId, name: group.name, memberIds: group.studentIds }))
  })
}

/** Takes over what the form sends. A task that is started gets its groups, and their members a message. */
export function saveGroupTask(db: Db, activity: Activity, form: Partial<GroupTaskForm>) {
  // Has to come before formGroups, which reads the classes and the kind of grouping from the
  // activity, not from the form.
  fillIn(db, activity, form)
  if (!form.isPublish) return
  activity.groups = formGroups(db, activity)
  writeToGroups(db, activity, activity.groups, '分组任务')
}

export function writeToGroups(
  db: Db,
  { id, name }: Activity,
  groups: ActivityGroup[],
  notificationType = '分组任务提醒',
) {
  for (const { memberIds, roomId } of groups)
    sendMessage(db, findRoom(db, roomId), memberIds, {
      type: 'teamtask',
      notificationType,
      teachingActivityId: id,
      name,
    })
}

/** A group's answer, for its members and for teachers. Nothing before there is one. */
export function describeGroupAnswer(
  db: Db,
  user: Account,
  activity: Activity,
  groupId: unknown,
): GroupTaskResult | undefined {
  // A missing, zero or non-numeric `groupId` means the caller's own group. Teachers, who are in no
  // group, have to name one.
  const group = Number(groupId) ? findGroup(activity, groupId) : findGroupOf(activity, user.id)
  if (!group) throw new ApiError(400, '小组不存在')
  const { bookId, id, name, description, paperId } = activity
  if (!group.memberIds.includes(user.id) && !isStaff(db, user, { bookId, roomId: group.roomId }))
    throw new ApiError(403, '您不在这个小组里')
  const { answer } = group
  if (!answer) return
  return {
    teachingActivityId: id,
    name,
    description,
    status: getState(activity),
    taskStatus: answer.state,
    endTime: getDeadline(activity, group),
    completeTime: answer.submitTime,
    submissionContent: answer.content,
    files: answer.files,
    submittedBy: { id: answer.submittedById, name: findStudent(db, activity, answer.submittedById).nickName },
    submittedById: answer.submittedById,
    reason: answer.reason,
    rejectedCount: answer.rejectedCount,
    score: answer.score,
    comment: answer.comment,
    paperId: paperId ?? undefined,
    paperResultId: findSheetId(db, activity, group),
  }
}

export function listGroupEntries(db: Db, user: Account, activity: Activity): GroupTaskEntry[] {
  const { bookId, groups = [] } = activity
  const own = groups.filter(({ roomId }) => isStaff(db, user, { bookId, roomId }))
  // Staff of some of the classes see just the groups of those. The refusal also comes when the
  // task has no groups yet.
  if (!own.length) throw new ApiError(403, '您没有操作权限')
  return own.map(group => ({
    ...describeGroup(db, group),
    roomId: group.roomId,
    status: getGroupState(activity, group),
    submitTime: group.answer?.submitTime,
    rejectedCount: group.answer?.rejectedCount ?? 0,
    score: group.answer?.score,
    endTime: getDeadline(activity, group),
    studentId: group.answer?.submittedById,
    paperResultId: findSheetId(db, activity, group),
  }))
}

/** The student's group, if it may hand in now. */
export function findWritingGroup(user: Account, activity: Activity, groupId: unknown) {
  const group = findGroupOf(activity, user.id)
  // The group is found by membership; a `groupId` that was sent can only confirm it, not select
  // another.
  if (!group || (Number(groupId) && group.id !== Number(groupId))) throw new ApiError(403, '您不在这个小组里')
  const refusal = getGroupRefusal(activity, group, user.id)
  if (refusal) throw new ApiError(400, refusal)
  return group
}

/** Keeps what a group hands in. Files get the ids by which they are downloaded. */
export function takeGroupAnswer(
  db: Db,
  user: Account,
  group: ActivityGroup,
  content: string,
  files: GroupFile[],
) {
  // The old answer is spread first so that a deadline extended on rejection survives the new
  // hand-in, as does the count of rejections. `files` is replaced as a whole.
  group.answer = {
    ...group.answer,
    state: '待批阅',
    submittedById: user.id,
    submitTime: now(),
    content,
    files: files.map(file => ({ ...file, id: db.files.find(({ key }) => key === file.fileKey)?.id })),
    rejectedCount: group.answer?.rejectedCount ?? 0,
  }
}

/** A group whose answer waits for its teacher, who may judge it now. */
function findWaitingGroup(db: Db, user: Account, activity: Activity, groupId: unknown) {
  const group = findGroup(activity, groupId)
  if (!group) throw new ApiError(400, '小组不存在')
  const { bookId } = activity
  checkStaff(db, user, { bookId, roomId: group.roomId }, 'CheckWorkOrExam')
  if (isRoomEnded(db, findRoom(db, group.roomId))) throw new ApiError(400, '班级已结课')
  if (group.answer?.state !== '待批阅') throw new ApiError(400, '该小组没有待批阅的答案')
  // This is the stored answer itself, so gradeGroup and rejectGroup change it in place.
  return { group, answer: group.answer }
}

export function gradeGroup(
  db: Db,
  user: Account,
  activity: Activity,
  { groupId, score, comment }: { groupId: unknown; score: number; comment: string },
) {
  const { answer } = findWaitingGroup(db, user, activity, groupId)
  // Written as a negated range so that NaN is refused too; `score < 0 || score > 100` would let it
  // through.
  if (!(score >= 0 && score <= 100)) throw new ApiError(400, '分数超出范围')
  Object.assign(answer, { state: '已批阅', score, comment })
}

export function rejectGroup(
  db: Db,
  user: Account,
  activity: Activity,
  { groupId, reason, endTime }: { groupId: unknown; reason: string; endTime?: string },
) {
  const { group, answer } = findWaitingGroup(db, user, activity, groupId)
  // Checked before anything is changed, so a refused deadline leaves the answer waiting.
  if (endTime && isPast(endTime)) throw new ApiError(400, '截止时间必须晚于当前时间')
  Object.assign(answer, { state: '待重做', reason, rejectedCount: answer.rejectedCount + 1 })
  // Without a new deadline, one from an earlier rejection stays in force, or else the task's own.
  if (endTime) answer.endTime = endTime
  writeToGroups(db, activity, [group], '分组任务打回重做')
}

/** What a group has handed in is for its members and their teachers. */
export function checkGroupFileReader(db: Db, user: Account, fileId: number) {
  // Looks through the current answers of all activities. A file that a later hand-in left out is
  // no longer found here, and an unknown id is refused like a foreign one.
  const isReader = db.activities.some(({ bookId, groups = [] }) =>
    groups.some(
      ({ answer, memberIds, roomId }) =>
        answer?.files.some(({ id }) => id === fileId) &&
        (memberIds.includes(user.id) || isStaff(db, user, { bookId, roomId })),
    ),
  )
  if (!isReader) throw new ApiError(403, '您没有下载权限')
}
