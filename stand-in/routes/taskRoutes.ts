/*
 * Connects the task routes with the models for progress, publishing, works and tickets, and keeps
 * a second table for code practice. Reading tasks goes through readView, whose view decides what
 * is visible and how a task is described. Changes by staff check the right and then that the class
 * is running before they write, for publishing and settings by way of listTargets. Practice routes
 * record a run or a submission on a task or an activity first and keep the program afterwards.
 */
import type * as api from '../../src/service/api/tasks.ts'
import { findArticle, isChapter, listArticles } from '../model/articles.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom } from '../model/classes.ts'
import { now } from '../model/dates.ts'
import { checkGrader, checkRunning } from '../model/grading.ts'
import type { Db } from '../db.ts'
import { describeTask } from '../model/describeTask.ts'
import { sendTaskMessage } from '../model/messages.ts'
import {
  beginTask,
  checkIsSet,
  finishTask,
  findAssignment,
  handIn,
  isDone,
  listProgress,
  listVisibleTasks,
  workOn,
} from '../model/progress.ts'
import { findWorks, submitWorks } from '../model/works.ts'
import { findOpenActivity } from '../model/activities.ts'
import { keepProgram, readProgram } from '../model/programs.ts'
import { takeAnswers } from '../model/quizResults.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { findBook } from '../model/books.ts'
import { summarizeTask } from '../model/summarizeTask.ts'
import { findPaper, listQuestions } from '../model/papers.ts'
import { listStudents } from '../model/roster.ts'
import { changeSettings, findTask, listTasksOfArticle, publishTask, readView } from '../model/tasks.ts'

/** A task with the classes that are to get it. Only the book's author names none: what he sets is for the book. */
function listTargets(db: Db, user: Account, { taskId, roomIds }: { taskId: unknown; roomIds: unknown[] }) {
  const task = findTask(db, taskId)
  // An empty list becomes one target with no class, which means the book itself. Otherwise there
  // is one target for each class, with ids made numeric: 3 and "4" give 3 and 4.
  return (roomIds.length ? roomIds.map(Number) : [undefined]).map(roomId => {
    if (!roomId && !db.bookAuthors[task.bookId]?.includes(user.id)) throw new ApiError(400, '请先选择班级')
    checkStaff(db, user, { bookId: task.bookId, roomId }, 'PublishTask')
    if (roomId) checkRunning(db, roomId)
    // Targets are returned after the whole list has passed, so a refusal for one class stops the
    // caller before it writes to the others of that task.
    return { task, roomId }
  })
}

/**
 * Gives the stored ticket or undefined. The correct route writes to the result, so it must stay
 * the object in db and not become a copy.
 */
const findTicket = ({ tickets }: Db, ticketId: unknown, userId: number) =>
  tickets.find(one => one.userId === userId && one.ticketId === Number(ticketId))

export const taskRoutes: Routes = {
  // chapters hold articles, articles hold tasks; what has none is left out
  'GET /task/listofbook': endpoint<typeof api.getTasksOfBook>(call => {
    const { db, query, visitor } = call
    const book = findBook(db, query.get('bookId'))
    // The view is made from the visitor and the query, and the same one serves for filtering and
    // for describing, so the two cannot disagree.
    const view = readView(db, book.id, query, visitor)
    const articles = listArticles(db, book)
    const withTasks = articles.map(article => ({
      id: article.id,
      name: article.name,
      children: listVisibleTasks(db, listTasksOfArticle(db, article), view).map(task => ({
        ...describeTask(call, task, view),
        taskType: task.taskType,
      })),
    }))
    // Articles belong to a chapter by id: chapter 120 takes those from 120 to 129, itself included
    // if it has tasks. This needs chapter ids at least 10 apart. Chapters are filtered last, once
    // it is known which have children.
    return articles
      .filter(({ id }) => isChapter(id))
      .map(({ id, name }) => ({
        id,
        name,
        children: withTasks.filter(one => one.id >= id && one.id < id + 10 && one.children.length),
      }))
      .filter(({ children }) => children.length)
  }),
  'GET /task/details': endpoint<typeof api.getTaskDetails>(call => {
    const { db, query, visitor } = call
    const task = findTask(db, query.get('id'))
    const view = readView(db, task.bookId, query, visitor)
    // Puts the single task through the same filter as the list, so a task that the list leaves out
    // cannot be opened by its id.
    if (!listVisibleTasks(db, [task], view).length) throw new ApiError(400, '任务不存在或已撤回')
    return { ...describeTask(call, task, view), articleName: findArticle(db, task.articleId).name }
  }),

  'POST /task/begin': ({ db, user, query }) => {
    const task = findTask(db, query.get('taskId'))
    // Must come before beginTask, so that a refusal leaves no progress begun.
    checkIsSet(db, task, user)
    beginTask(db, task, user)
  },
  'POST /task/done': ({ db, user, query }) => finishTask(db, query.get('taskId'), user),
  'POST /task/check': endpoint<typeof api.checkTask>(({ db, user, query }) => {
    const task = findTask(db, query.get('taskId'))
    // Just looks and changes nothing. There may be no assignment, in which case isDone is given
    // undefined.
    return { taskId: task.id, isCompleted: isDone(findAssignment(db, task, user)?.progress) }
  }),

  'POST /task/publishbytask': endpoint<typeof api.publishTaskByTask>(({ db, user, body }) => {
    // flatMap checks the targets of the whole request before the loop publishes the first one, so
    // one missing right means that nothing is published.
    for (const { task, roomId } of body.tasks.flatMap(one => listTargets(db, user, one)))
      publishTask(db, task, roomId, body.isPublished)
  }),
  'POST /task/set': endpoint<typeof api.setTask>(({ db, user, body }) => {
    // What remains of an entry without its task and classes is the settings, and they are applied
    // to each target in turn.
    for (const { taskId, roomIds, ...settings } of body.tasks)
      for (const { task, roomId } of listTargets(db, user, { taskId, roomIds }))
        changeSettings(db, task.id, roomId, settings)
  }),
  'POST /task/hasScore': endpoint<typeof api.checkTaskHasScore>(({ db, body }) =>
    body.map(id => {
      const { id: taskId, attributes, invalidMessage } = findTask(db, id)
      const questions = listQuestions(findPaper(db, attributes?.resourceid))
      // One scoring question is enough: scores of 0, 0 and 5 give true, while a paper without
      // questions gives false.
      return { taskId, hasScore: questions.some(({ score }) => score > 0), isInvalid: !!invalidMessage }
    }),
  ),
  'POST /task/remind': endpoint<typeof api.remindTask>(({ db, user, body }) => {
    const task = findTask(db, body.taskId)
    const room = findRoom(db, body.roomId)
    checkStaff(db, user, { bookId: task.bookId, roomId: room.id }, 'CheckWorkOrExam')
    checkRunning(db, room.id)
    // The reminder goes to those whose progress is not done, so students who have finished are not
    // disturbed.
    const waiting = listProgress(db, task, room).filter(({ progress }) => !isDone(progress))
    const studentIds = waiting.map(({ studentId }) => studentId)
    sendTaskMessage(db, room, studentIds, task.id, '任务提醒')
  }),
  'GET /task/summary': endpoint<typeof api.getTaskSummary>(({ db, user, query }) => {
    const task = findTask(db, query.get('taskId'))
    const room = findRoom(db, query.get('roomId'))
    checkStaff(db, user, { bookId: task.bookId, roomId: room.id })
    const makeup = db.tasks.find(({ originalTaskId }) => originalTaskId === task.id)
    // The makeup task stands in if it is asked for and exists; otherwise the task itself is
    // summarized. The staff check above was made with the original task in both cases.
    return summarizeTask(db, (query.get('scoreType') === 'makeup' && makeup) || task, room, query)
  }),

  'POST /artifact/submit': endpoint<typeof api.submitArtifact>(({ db, user, body }) =>
    submitWorks(db, user, body),
  ),
  'POST /artifact/result': endpoint<typeof api.getArtifactResult>(({ db, user, query }) =>
    findWorks(db, user, findTask(db, query.get('taskId')), Number(query.get('userId'))),
  ),

  'POST /ticket/getbyarticle': endpoint<typeof api.getTicketsByArticle>(({ db, query, visitor }) =>
    db.tickets.filter(
      ({ userId, articleId }) => userId === visitor?.id && articleId === Number(query.get('articleId')),
    ),
  ),
  'POST /ticket/submit': endpoint<typeof api.submitTicket>(({ db, user, body }) => {
    // User, ticket and article together identify a submission. The article may be null, and null
    // matches null, so tickets outside an article are replaced like the others.
    const isSame = (one: { userId: number; ticketId: number; articleId: number | null }) =>
      one.userId === user.id && one.ticketId === body.ticketId && one.articleId === body.articleId
    if (body.roomId) checkRunning(db, body.roomId)
    // Drops the earlier submission before adding the new one, so submitting again replaces it.
    // userId and time stand after the body and therefore win over fields of the same name in it.
    db.tickets = [...db.tickets.filter(one => !isSame(one)), { ...body, userId: user.id, time: now() }]
  }),
  'GET /ticket/student/list': endpoint<typeof api.getStudentTickets>(({ db, user, query }) => {
    const room = checkGrader(db, user, query.get('roomId'))
    // Students who have submitted nothing stay in the list, with commentTime undefined.
    return listStudents(db, room).map(({ id, nickName, schoolNo, avatarImageKey }) => ({
      studentId: id,
      studentName: nickName,
      studentSchoolNo: schoolNo,
      studentAvatarImageKey: avatarImageKey,
      commentTime: findTicket(db, query.get('ticketId'), id)?.time,
    }))
  }),
  'GET /ticket/student/answerdetail': endpoint<typeof api.getStudentTicketAnswers>(({ db, user, query }) => {
    checkGrader(db, user, query.get('roomId'))
    // Without a submission the answer is an empty form rather than an error.
    return { form: findTicket(db, query.get('ticketId'), Number(query.get('studentId')))?.form ?? [] }
  }),
  'POST /ticket/student/correct': endpoint<typeof api.correctStudentTicket>(({ db, user, body }) => {
    const room = checkGrader(db, user, body.roomId)
    checkRunning(db, room.id)
    const ticket = findTicket(db, body.ticketId, body.studentId)
    // The grader's right covers this class alone, so a student outside it is refused even if a
    // ticket exists.
    if (!ticket || !room.studentIds.includes(body.studentId)) throw new ApiError(400, '该学员尚未提交')
    // Replaces the form in the stored ticket and leaves its time, which remains that of the
    // student's submission.
    ticket.form = body.form
  }),
}

/** What the code-practice site and the simulations report by themselves. */
export const practiceRoutes: Routes = {
  'GET /code/program': readProgram,
  'POST /code/run': call => {
    const { db, user, query } = call
    // The run is counted when a task is named; without one the program is simply kept.
    if (query.get('taskId')) workOn(db, findTask(db, query.get('taskId')), user, progress => progress.runs++)
    keepProgram(call)
  },
  'POST /code/submit': call => {
    const { db, user, query } = call
    // A submission belongs either to an activity or to a task. For an activity it is taken with an
    // empty list of answers, and no task progress is touched.
    if (query.get('activityId'))
      takeAnswers(db, user, findOpenActivity(db, user, query.get('activityId')), [])
    else {
      const task = findTask(db, query.get('taskId'))
      workOn(db, task, user, progress => {
        progress.runs++
        // A submission counts as a run in both cases. For code_h5 it completes the task at once,
        // and ??= keeps the time of the first submission when more follow; the other kinds are
        // handed in.
        if (task.taskSubType === 'code_h5') progress.completeTime ??= now()
        else handIn(progress)
      })
    }
    // Comes last, so if the task or activity is refused above, the program is not kept. The second
    // argument sets a submission apart from a mere run.
    keepProgram(call, true)
  },
}
