/*
 * Passes requests about scores, returned work, deadlines, regrades and task statistics on to the
 * grading and statistics models, with the user as an argument so that the models can judge the
 * rights. The regrade and statistics routes find their task through readTaskId, which also
 * understands make-up exams; the other routes use the task id as it was sent. The two statistics
 * routes call checkGrader first and count only within the room that it returns.
 */
import type { getResourceSummary } from '../../src/service/api/books.ts'
import type * as exams from '../../src/service/api/exams.ts'
import type * as statistics from '../../src/service/api/taskStatistics.ts'
import {
  checkGrader,
  countDjFiles,
  extendDeadline,
  gradeDjFiles,
  listRegrades,
  sendBack,
  setScore,
  startRegrade,
  summarizePractice,
} from '../model/grading.ts'
import { describeResults, listAnswersTo } from '../model/statistics.ts'
import { findTask } from '../model/tasks.ts'
import { endpoint, type Routes } from '../route.ts'

/** The task that is meant: a make-up exam is one of its own, known by a number. */
const readTaskId = (
  { tasks }: { tasks: { id: number; makeupExamId?: number }[] },
  query: URLSearchParams,
) => {
  // A missing makeupExamId becomes 0 and leads to taskId. With makeupExamId=7 the result is the id
  // of the task whose makeupExamId is 7, not 7 itself; such a task has to exist.
  const makeupExamId = Number(query.get('makeupExamId'))
  return makeupExamId ? tasks.find(one => one.makeupExamId === makeupExamId)!.id : Number(query.get('taskId'))
}

/** What teachers do with what was handed in, beside reading and marking papers. */
export const gradingRoutes: Routes = {
  'POST /task/setscore': ({ db, user, query }) => setScore(db, user, query),
  'POST /task/reject': ({ db, user, query }) => sendBack(db, user, query),
  'POST /exam/rejectextension': endpoint<typeof exams.rejectExamExtension>(({ db, user, body }) =>
    extendDeadline(db, user, body.taskId, Number(body.studentId), body.endTime),
  ),
  'GET /resource/summary': endpoint<typeof getResourceSummary>(({ db, user, query }) =>
    summarizePractice(db, user, query),
  ),

  'POST /regrade/start': endpoint<typeof exams.startRegrade>(({ db, user, query }) => {
    startRegrade(db, user, query.get('roomId'), readTaskId(db, query))
    return {}
  }),
  'GET /regrade/list': endpoint<typeof exams.getRegradeList>(({ db, user, query }) =>
    listRegrades(db, user, query.get('roomId'), readTaskId(db, query)),
  ),
  'GET /exam/countdjfiles': endpoint<typeof exams.countExamDjFiles>(({ db, user, query }) =>
    countDjFiles(db, user, query.get('roomId'), Number(query.get('taskId'))),
  ),
  'POST /exam/gradedj': endpoint<typeof exams.gradeExamDj>(({ db, user, body }) =>
    gradeDjFiles(db, user, body.roomId, Number(body.taskId)),
  ),

  'GET /statistics/task': endpoint<typeof statistics.getTaskStatistics>(({ db, user, query }) => {
    // Comes before the task is read, so a user whom checkGrader refuses learns nothing about it.
    const room = checkGrader(db, user, query.get('roomId'))
    return { paper: describeResults(db, findTask(db, readTaskId(db, query)), room) }
  }),
  'GET /statistics/task/question': endpoint<typeof statistics.getTaskQuestionStatistics>(
    ({ db, user, query }) => {
      const room = checkGrader(db, user, query.get('roomId'))
      // Question ids arrive here ten times as large as listAnswersTo takes them: 1230 means
      // question 123.
      const questionId = Number(query.get('questionId')) / 10
      const keyword = query.get('keyword') ?? ''
      // Name and school number are joined by a space, so a keyword may match either, or run across
      // both. An empty keyword keeps every answer.
      return listAnswersTo(db, readTaskId(db, query), room, questionId).filter(one =>
        `${one.name} ${one.studentSchoolNo}`.includes(keyword),
      )
    },
  ),
}
