/*
 * Lets teachers set, change, prolong, end and grade tasks that groups answer together, and lets
 * groups hand in their answers. A handler first finds the activity for the user, then checks its
 * state where that matters, and only then changes it and tells the students. Creating and updating
 * share saveGroupTask, which puts the body's content into the activity. Changes are made on the
 * activity object itself, which lives in db.activities, so nothing is written back afterwards.
 */
import type * as api from '../../src/service/api/teamTasks.ts'
import {
  describeGroupAnswer,
  describeGroupTask,
  findGroupTask,
  findOwnGroupTask,
  findWritingGroup,
  gradeGroup,
  listGroupEntries,
  rejectGroup,
  writeToGroups,
  saveGroupTask,
  takeGroupAnswer,
} from '../model/groupTasks.ts'
import { endNow, findTaughtActivity, getState, tellStudents } from '../model/activities.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom } from '../model/classes.ts'
import { now, toTimeText } from '../model/dates.ts'
import { checkRunning } from '../model/grading.ts'
import { listWaitingPapers } from '../model/quizResults.ts'
import { beginSheet, finishSheet, keepAnswers } from '../model/sheets.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import type { Activity } from '../seed/activities.ts'

/** A value of a query, whose names come in any case. */
function read(query: URLSearchParams, name: string) {
  // Both names are lowered, so "GroupId" finds "groupid". The first match counts, and a missing
  // name gives "", so callers needn't handle null.
  const entry = [...query].find(([key]) => key.toLowerCase() === name.toLowerCase())
  return entry?.[1] ?? ''
}

/** Tasks that groups of a class answer together. */
export const groupTaskRoutes: Routes = {
  'GET /teaching/teamtask/grouplist': endpoint<typeof api.getTeamTaskGroupList>(({ db, user, query }) => {
    const id = read(query, 'teachingActivityId')
    const quiz = findTaughtActivity(db, user, id, 'CheckWorkOrExam')
    // Exams share this address but have papers in place of groups, so they are answered before
    // findGroupTask is asked.
    if (quiz.type === 'exam') return { items: listWaitingPapers(db, quiz), endTime: quiz.endTime }
    const activity = findGroupTask(db, user, id)
    const [keyword, status] = [read(query, 'keyword').trim(), read(query, 'status')]
    // An empty status or keyword lets everything through. The keyword may hit the group's name or
    // the name of one member, and a group without a member list is searched by its name alone.
    const items = listGroupEntries(db, user, activity).filter(
      one =>
        (!status || one.status === status) &&
        [one.groupName, ...(one.members ?? []).map(({ studentName }) => studentName!)].some(name =>
          name.includes(keyword),
        ),
    )
    return { items, endTime: activity.endTime }
  }),
  'GET /teaching/teamtask/result': endpoint<typeof api.getTeamTaskResult>(({ db, user, query }) =>
    describeGroupAnswer(
      db,
      user,
      findGroupTask(db, user, read(query, 'teachingActivityId')),
      read(query, 'groupId'),
    ),
  ),
  'GET /teaching/teamtask/:id': endpoint<typeof api.getTeamTask>(({ db, user, params }) =>
    describeGroupTask(db, findGroupTask(db, user, params.id)),
  ),
  'GET /teaching/teamtask/summary/:id': endpoint<typeof api.getTeamTaskSummary>(({ db, user, params }) => {
    const activity = findGroupTask(db, user, params.id)
    const entries = listGroupEntries(db, user, activity)
    // A group that hasn't answered gets neither status nor time. The status comes from the listed
    // entries, because it isn't kept on the group.
    const groups = activity.groups.map(group => ({
      roomId: group.roomId,
      groupId: group.id,
      taskStatus: group.answer && entries.find(({ groupId }) => groupId === group.id)?.status,
      completeTime: group.answer?.submitTime,
    }))
    // A group counts as submitted once its answer has a time: of five groups with three such
    // answers, submittedGroups is 3. Classes without groups still appear, with an empty list.
    return {
      totalGroups: groups.length,
      submittedGroups: groups.filter(({ completeTime }) => completeTime).length,
      rooms: activity.roomIds.map(id => ({ id, groups: groups.filter(({ roomId }) => roomId === id) })),
    }
  }),
  'POST /teaching/teamtask': endpoint<typeof api.createTeamTask>(call => {
    const { db, user, body } = call
    const { bookId, semesterId, roomIds } = body
    // Has to come before the loop, which would check no right at all for an empty list.
    if (!roomIds.length) throw new ApiError(400, '请选择班级')
    // The right is needed in each class, and the first refusal stops the request before an
    // activity exists.
    for (const roomId of roomIds) checkStaff(db, user, { bookId, roomId }, 'ManageRoomGroup')
    // Only a frame: the body's content is filled in by saveGroupTask below.
    const activity: Activity = {
      id: ++db.lastId,
      type: 'teamTask',
      name: '',
      bookId,
      semesterId,
      roomIds,
      userId: user.id,
      createTime: now(),
      answers: [],
      groups: [],
    }
    // Runs before the push, so a body that it refuses leaves no half-filled activity in the list.
    saveGroupTask(db, activity, body)
    db.activities.push(activity)
    // Students hear of the task only when it is published, and after it has been stored.
    if (body.isPublish) tellStudents(call, activity, 'begin')
    return { teachingActivityId: activity.id }
  }),
  'POST /teaching/teamtask/update': endpoint<typeof api.updateTeamTask>(call => {
    const { db, user, body } = call
    const activity = findOwnGroupTask(db, user, body.teachingActivityId)
    // Tested before saveGroupTask touches anything, so a task that has left the draft state keeps
    // its content.
    if (getState(activity) !== 'Draft') throw new ApiError(400, '任务已开始，无法修改')
    saveGroupTask(db, activity, body)
    if (body.isPublish) tellStudents(call, activity, 'begin')
    return { teachingActivityId: activity.id }
  }),
  'POST /teaching/teamtask/expandtime': endpoint<typeof api.expandTeamTaskTime>(call => {
    const { db, user, body } = call
    const activity = findOwnGroupTask(db, user, body.teachingActivityId)
    // A task without an end has nothing to prolong, and the line below needs a time to parse.
    if (getState(activity) !== 'InProgress' || !activity.endTime) throw new ApiError(400, '任务无法延时')
    // The duration is in seconds and is added to the planned end, not to the present: an end at
    // 10:00 with 600 becomes 10:10.
    activity.endTime = toTimeText(Date.parse(activity.endTime) + body.duration * 1000)
    tellStudents(call, activity, 'change')
    return { endTime: activity.endTime }
  }),
  'POST /teaching/teamtask/end/:id': call => {
    const activity = findOwnGroupTask(call.db, call.user, call.params.id)
    if (getState(activity) !== 'InProgress') throw new ApiError(400, '任务不在进行中')
    endNow(call, activity)
  },
  'POST /teaching/teamtask/remind': endpoint<typeof api.remindTeamTask>(({ db, user, body }) => {
    const activity = findOwnGroupTask(db, user, body.teachingActivityId)
    // Ids may arrive as text, and includes() compares strictly, so "12" has to become 12 first.
    const groupIds = body.groupIds.map(Number)
    // Picks from this activity's own groups, so ids of other tasks' groups drop out silently.
    writeToGroups(db, activity, activity.groups?.filter(({ id }) => groupIds.includes(id)) ?? [])
  }),
  'GET /teaching/roomgroup/check': endpoint<typeof api.checkRoomGroups>(({ db, query }) =>
    read(query, 'roomids')
      .split(',')
      .map(id => {
        // Each id of the comma-separated list gets its own entry, in the order asked. A class that
        // has no groups yet counts all its students as ungrouped.
        const { id: roomId, studentIds, groups = [] } = findRoom(db, id)
        const grouped = groups.flatMap(group => group.studentIds)
        // Counts the students that are in no group, so one who is in two groups can't distort it:
        // 30 students of whom 28 are grouped give 2.
        const ungroupedStudents = studentIds.filter(one => !grouped.includes(one)).length
        return { roomId, ungroupedStudents, totalStudents: studentIds.length }
      }),
  ),
  'POST /teaching/teamtask/submit': endpoint<typeof api.submitTeamTask>(({ db, user, body }) => {
    const activity = findGroupTask(db, user, body.teachingActivityId)
    const { paperId, id: activityId } = activity
    // Settles which group the user writes for; the steps below take the class and the group id
    // from it and not from the body.
    const group = findWritingGroup(user, activity, body.groupId)
    checkRunning(db, group.roomId)
    const content = body.submissionContent.trim()
    // Without a paper there must be text or a file, and text of blanks alone counts as empty. With
    // a paper its answers are the submission.
    if (!paperId && !content && !body.files.length) throw new ApiError(400, '请填写提交内容')
    // The paper is begun, filled and finished within this one request. The sheet carries the
    // activity and the group, which tie it to this submission.
    if (paperId) {
      const sheet = beginSheet(db, user.id, paperId, { activityId, groupId: group.id })
      finishSheet(db, keepAnswers(db, user, sheet.id, body.answers ?? []))
    }
    // Comes last, so an error while the sheet is kept doesn't leave the group marked as having
    // answered.
    takeGroupAnswer(db, user, group, content, body.files)
  }),
  'POST /teaching/teamtask/check': endpoint<typeof api.checkTeamTask>(({ db, user, body }) =>
    gradeGroup(db, user, findGroupTask(db, user, body.teachingActivityId), body),
  ),
  'POST /teaching/teamtask/reject': endpoint<typeof api.rejectTeamTask>(({ db, user, body }) =>
    rejectGroup(db, user, findGroupTask(db, user, body.teachingActivityId), body),
  ),
}
