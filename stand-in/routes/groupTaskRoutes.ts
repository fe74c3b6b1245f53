import type * as api from '../../src/service/api/teamTasks.ts'
import {
  describeGroupAnswer,
  describeGroupTask,
  findGroupTask,
  findWritingGroup,
  gradeGroup,
  listGroupEntries,
  rejectGroup,
  takeGroupAnswer,
} from '../model/groupTasks.ts'
import { beginSheet, finishSheet, keepAnswers } from '../model/sheets.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'

/** A value of a query, whose names come in any case. */
function read(query: URLSearchParams, name: string) {
  const entry = [...query].find(([key]) => key.toLowerCase() === name.toLowerCase())
  return entry?.[1] ?? ''
}

/** Tasks that groups of a class answer together. */
export const groupTaskRoutes: Routes = {
  'GET /teaching/teamtask/grouplist': endpoint<typeof api.getTeamTaskGroupList>(({ db, user, query }) => {
    const activity = findGroupTask(db, user, read(query, 'teachingActivityId'))
    const [keyword, status] = [read(query, 'keyword').trim(), read(query, 'status')]
    const items = listGroupEntries(db, user, activity).filter(
      one =>
        (!status || one.status === status) &&
        [one.groupName, ...one.members.map(({ studentName }) => studentName!)].some(name =>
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
  'POST /teaching/teamtask/submit': endpoint<typeof api.submitTeamTask>(({ db, user, body }) => {
    const activity = findGroupTask(db, user, body.teachingActivityId)
    const { paperId, id: activityId } = activity
    const group = findWritingGroup(user, activity, body.groupId)
    const content = body.submissionContent.trim()
    if (!paperId && !content && !body.files.length) throw new ApiError(400, '请填写提交内容')
    if (paperId) {
      const sheet = beginSheet(db, user.id, paperId, { activityId, groupId: group.id })
      finishSheet(db, user, keepAnswers(db, user, sheet.id, body.answers ?? []))
    }
    takeGroupAnswer(db, user, group, content, body.files)
  }),
  'POST /teaching/teamtask/check': endpoint<typeof api.checkTeamTask>(({ db, user, body }) =>
    gradeGroup(db, user, findGroupTask(db, user, body.teachingActivityId), body),
  ),
  'POST /teaching/teamtask/reject': endpoint<typeof api.rejectTeamTask>(({ db, user, body }) =>
    rejectGroup(db, user, findGroupTask(db, user, body.teachingActivityId), body),
  ),
}
