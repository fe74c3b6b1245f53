/*
 * Takes students through an exam: starting, saving, submitting and looking at the result, and lets
 * teachers grade or reject the sheet. A sheet holds one person's or group's answers to a paper and
 * is tied to a task, to an activity or to neither when someone just practises. Class sheets are
 * subject to the exam's time limits; others are not. Starting hands out the sheet's id as
 * `paperResultId`, which the later calls bring back. Before grading, a teacher enters a lock that
 * heartbeats keep up, so that colleagues are told the sheet is taken.
 */
import type * as api from '../../src/service/api/exams.ts'
import { findOpenActivity } from '../model/activities.ts'
import { findOwnRoom, isStaffOf } from '../model/bookRoles.ts'
import { findRoom } from '../model/classes.ts'
import { isPast } from '../model/dates.ts'
import { findExamTask, getExamTimes, isExamOver } from '../model/examTimes.ts'
import { findGroupOf, getGroupRefusal } from '../model/groupTasks.ts'
import { findPaper, showPaper } from '../model/papers.ts'
import { beginTask, checkIsSet, findAssignment } from '../model/progress.ts'
import {
  beginSheet,
  describeSheet,
  findOwnSheet,
  findReadableSheet,
  finishSheet,
  getReviewStatus,
  gradeSheet,
  holdsLock,
  isOfClass,
  keepAnswers,
  lockSheet,
  rejectSheet,
  releaseLock,
  summarizeAnswers,
} from '../model/sheets.ts'
import type { findTask } from '../model/tasks.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'

/**
 * The paper of a task is kept among its attributes; it is made a string to serve as a paper id
 * like the others here.
 */
const getPaperId = (task: ReturnType<typeof findTask>) => String(task.attributes?.resourceid)

/** The user's sheet that a query asks for, by its task or else by its paper. */
function findAskedSheet({ db, user, query }: Call) {
  const taskId = Number(query.get('taskId')) || undefined
  // Without a task this is practice, and a sheet is begun at once.
  if (!taskId) return beginSheet(db, user.id, query.get('paperId')!, {})
  const task = findExamTask(db, query)
  const roomId = Number(query.get('roomId')) || findOwnRoom(db, task.bookId, user)?.id
  const sheet = findOwnSheet(db, user.id, getPaperId(task), { taskId: task.id, roomId })
  // The result is either a sheet or, as a string, the id of the paper to show instead; the caller
  // tells them apart by type. An assignment that still holds ends the search even without a sheet,
  // so work of an earlier term does not show up in its place.
  if (sheet || findAssignment(db, task, user)) return sheet ?? getPaperId(task)
  // a message of an earlier term
  return db.sheets.find(one => one.taskId === task.id && one.userId === user.id) ?? getPaperId(task)
}

/** The user's sheet of a teaching activity, or that of the group. */
function describeActivitySheet({ db, user }: Call, activityId: number) {
  const activity = findOpenActivity(db, user, activityId)
  const group = findGroupOf(activity, user.id)
  const paperId = String(activity.paperId)
  // The group's id is part of the search, so members of a group arrive at the same sheet.
  const sheet = findOwnSheet(db, user.id, paperId, { activityId, groupId: group?.id })
  if (sheet) return describeSheet(db, sheet, user)
  // Someone working alone may begin; a group member may unless the group has a reason to refuse
  // him.
  const canRedo = !group || !getGroupRefusal(activity, group, user.id)
  return { paper: showPaper(findPaper(db, paperId), false), answers: [], canRedo }
}

export const examRoutes: Routes = {
  'GET /paper/:id/exam': endpoint<typeof api.getPaperExam>(({ db, params, visitor }) =>
    showPaper(findPaper(db, params.id), visitor?.userType === 'teacher'),
  ),
  'GET /exam/myanswerresult': endpoint<typeof api.getMyAnswerResult>(call => {
    // The id is accepted under two names, and an activity takes precedence over task and paper.
    const activityId = Number(call.query.get('teachingActivityId') ?? call.query.get('activityId'))
    if (activityId) return describeActivitySheet(call, activityId)
    const sheet = findAskedSheet(call)
    if (typeof sheet === 'object') return describeSheet(call.db, sheet, call.user)
    const endTime = findAssignment(call.db, findExamTask(call.db, call.query), call.user)?.endTime
    // An assignment without an end time stays open.
    const canRedo = !endTime || !isPast(endTime)
    return { paper: showPaper(findPaper(call.db, sheet), false), answers: [], canRedo }
  }),
  'POST /exam/start': endpoint<typeof api.startExam>(({ db, user, query }) => {
    const task = findExamTask(db, query)
    // Comes before progress and sheet are begun, so a refusal leaves neither behind.
    checkIsSet(db, task, user)
    const [taskId, roomId] = [task.id, findOwnRoom(db, task.bookId, user)?.id]
    // Time limits depend on the class, so a user without one gets no time fields in the answer.
    const times = roomId ? getExamTimes(db, { taskId, roomId, userId: user.id }) : {}
    beginTask(db, task, user)
    const sheet = beginSheet(db, user.id, getPaperId(task), { taskId, roomId })
    const paper = showPaper(findPaper(db, sheet.paperId), false)
    return { paper, paperResultId: sheet.id, disablePaste: false, results: sheet.answers, ...times }
  }),
  'POST /exam/log': endpoint<typeof api.logExam>(({ db, user, query }) => {
    const sheet = findReadableSheet(db, user, query.get('paperResultId'))
    // Sheets outside a class, and those with no time left to report, answer 0.
    return (isOfClass(sheet) && getExamTimes(db, sheet).remainTime) || 0
  }),
  'POST /exam/save': endpoint<typeof api.saveExam>(({ db, user, body }) => {
    const sheet = findReadableSheet(db, user, body.paperResultId)
    // Only class sheets can run out of time; practice may be saved whenever the user likes.
    if (isOfClass(sheet) && isExamOver(db, sheet)) throw new ApiError(400, '考试已结束')
    keepAnswers(db, user, body.paperResultId, body.answers)
  }),
  'POST /exam/submitresult': endpoint<typeof api.submitExamResult>(({ db, user, body }) => {
    const known = findReadableSheet(db, user, body.paperResultId)
    const isLate = isOfClass(known) && isExamOver(db, known)
    // After the end the submitted answers are ignored and the last saved ones stand. Such a sheet
    // is finished only if it was not before: one handed in on time keeps its finish, and one left
    // open is closed now.
    const sheet = isLate ? known : keepAnswers(db, user, body.paperResultId, body.answers)
    if (!isLate || !sheet.finishTime) finishSheet(db, sheet)
    const marked = describeSheet(db, sheet, user)
    return sheet.taskId ? marked : { ...marked, canRedo: false } // whoever practises looks at the result first
  }),
  // a trial leaves no traces
  'POST /exam/submit': endpoint<typeof api.submitExam>(({ db, user, body }) => {
    const paperId = String(body.paperId)
    // This sheet is passed to `describeSheet` without being added to `db.sheets`. Its finish time
    // serves that call alone and is blanked in the answer.
    const trial = { id: 0, paperId, userId: user.id, answers: body.answers, marks: {}, startTime: '' }
    return {
      ...describeSheet(db, { ...trial, finishTime: 'now' }, user),
      canRedo: false,
      finishTime: undefined,
    }
  }),
  'GET /exam/reviewstatus': endpoint<typeof api.getExamReviewStatus>(({ db, user, query }) => ({
    status: getReviewStatus(db, findReadableSheet(db, user, query.get('paperResultId'))),
  })),
  'GET /exam/result': endpoint<typeof api.getExamResult>(({ db, user, query }) =>
    describeSheet(db, findReadableSheet(db, user, query.get('resultId')), user),
  ),
  'GET /exam/summarybyid': endpoint<typeof api.getExamSummaryById>(({ db, user, query }) => {
    const { id: roomId, studentIds } = findRoom(db, query.get('roomId'))
    if (!studentIds.includes(user.id) && !isStaffOf(db, user, studentIds[0]!))
      throw new ApiError(403, '您没有查看权限')
    const task = query.get('taskId') && findExamTask(db, query)
    // With a task, the sheets written for it in this class count. Without one, only practice
    // sheets of the paper do, so answers from tasks and activities do not mix in.
    const sheets = db.sheets.filter(
      one =>
        studentIds.includes(one.userId) &&
        (task
          ? one.taskId === task.id && one.roomId === roomId
          : !one.taskId && !one.activityId && one.paperId === query.get('resourceId')),
    )
    return { results: summarizeAnswers(db, sheets) }
  }),

  'POST /exam/check': endpoint<typeof api.checkExam>(({ db, user, body }) => {
    gradeSheet(db, user, body.paperResultId, body.questions)
  }),
  'POST /exam/reject': endpoint<typeof api.rejectExam>(({ db, user, body }) => {
    rejectSheet(db, user, body.paperResultId, body.reason, body.endTime)
  }),
  'POST /exam/enteroperation': endpoint<typeof api.enterExamOperation>(({ db, user, body }) => {
    // A failed lock is a normal answer, not an error: the client learns that a colleague is
    // grading.
    if (lockSheet(db, user, body.paperResultId)) return { entered: true, active: true, operable: true }
    return { entered: false, active: true, operable: false, message: '当前作业正在被其他教师批阅' }
  }),
  'POST /exam/operationheartbeat': endpoint<typeof api.sendExamOperationHeartbeat>(({ db, user, body }) => {
    // The lock is renewed only for someone who still holds it. Calling `lockSheet` alone could
    // hand a lapsed lock back silently, whereas this way the client is told to enter again.
    const active = holdsLock(db, user, body.paperResultId) && lockSheet(db, user, body.paperResultId)
    return { active, needReenter: !active }
  }),
  'POST /exam/releaseoperation': endpoint<typeof api.releaseExamOperation>(({ db, user, body }) =>
    releaseLock(db, user, body.paperResultId),
  ),

  // no student's program is run: what it would print can be guessed from its texts
  'POST /coding/run': endpoint<typeof api.runCoding>(({ body: { code, input } }) => {
    // Collects string literals that open a print-like call, allowing escaped quotes inside.
    // `printf("a\n")` followed by `puts("b")` gives "a", an empty line and "b", since the texts
    // are joined by line breaks and the written `\n` becomes one too. Other escapes and format
    // signs stay as typed.
    const texts = [...code.matchAll(/(?:print\w*|puts)\(\s*"((?:[^"\\]|\\.)*)"/g)].map(([, text]) => text)
    return texts.length
      ? { success: true, output: texts.join('\n').replaceAll('\\n', '\n'), statusTag: '运行成功', error: '' }
      : { success: false, output: input, statusTag: '编译失败', error: '程序没有输出任何内容' }
  }),
}
