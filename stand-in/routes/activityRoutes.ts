/*
 * Runs the activities of a lesson: questions, votes, papers and other tasks that a teacher puts to
 * the students. A teacher's call creates one, which starts at once, and later calls extend or end
 * it; students are told of a start or a change. Students open it, submit answers and see their
 * result, while the teacher reads summaries and the list of students. All of this works on the
 * same stored activity, whose state decides what is still allowed. Each handler first looks up the
 * lesson or activity on behalf of the caller, and that lookup is also the permission check.
 */
import type * as api from '../../src/service/api/activities.ts'
import type { ClassroomActivity, WrittenText } from '../../src/service/api/activityRecords.ts'
import {
  describeItem,
  describeTimes,
  endNow,
  findAnswer,
  findOpenActivity,
  findOwnActivity,
  findTaughtActivity,
  getState,
  listOfLesson,
  listStudentIds,
  showQuestion,
  startNow,
  summarize,
  tellStudents,
  toSlideQuestion,
} from '../model/activities.ts'
import { now, toTimeText } from '../model/dates.ts'
import { findLesson, findOwnLesson, getEndTime, isRunning } from '../model/lessons.ts'
import { findPaper } from '../model/papers.ts'
import { countQuizResults, describeQuizResult, isAskedState, takeAnswers } from '../model/quizResults.ts'
import { findStudent } from '../model/roster.ts'
import { findOwnSheet } from '../model/sheets.ts'
import { SLIDE_VOTE } from '../model/slides.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import type { Activity } from '../seed/activities.ts'

/** An activity as a student's screen gets it. */
function describeActivity({ db, user }: Call, activity: Activity): ClassroomActivity {
  const { id, name, option } = activity
  // A vote carries its own options, so its question is built from the activity itself. Without
  // options the question is looked up for this user, and there may be none.
  const vote = option && {
    questionType: activity.multiple ? '多选题' : '单选题',
    title: name,
    options: option,
  }
  const question = vote ?? showQuestion(db, activity, user)
  return {
    activityId: id,
    type: activity.type,
    name,
    description: activity.description ?? db.posts.find(post => post.id === activity.postId)?.body,
    allowRevision: activity.allowRevision,
    completionStatus: findAnswer(activity, user.id) ? '已完成' : '未完成',
    createTime: activity.startTime ?? activity.createTime,
    endTime: activity.endTime,
    isEnded: getState(activity) === 'Finished',
    questionId: activity.questionId ?? id,
    question: question && toSlideQuestion(question),
    sampleId: activity.sampleId,
    postId: activity.postId,
    paperId: activity.paperId ?? undefined,
    paperResultId: activity.paperId
      ? findOwnSheet(db, user.id, activity.paperId, { activityId: id })?.id
      : undefined,
  }
}

/**
 * Names for activities that have neither a question nor a paper to take a title from.
 */
const KINDS: Record<string, string> = { post: '讨论', code: '实训' }

/** Whether an activity is about what a slide links to. */
const isAbout = (activity: Activity, resource: object) =>
  (['questionId', 'postId', 'paperId', 'sampleId'] as const).some(name => {
    // Compared as text, since an id may be a number on one side and a string on the other: 12
    // matches '12'. An id missing from the resource is skipped, or it would match every activity
    // that lacks it too. One equal id is enough.
    const wanted = (resource as Record<string, unknown>)[name]
    return wanted !== undefined && String(activity[name]) === String(wanted)
  })

/**
 * The keys are the states of a quiz result; the texts are what the student list shows.
 */
const STATE_NAMES: Record<string, string> = {
  completed: '已完成',
  uncompleted: '未完成',
  unreview: '待批阅',
  reviewed: '已批阅',
}

/** What happens in a running lesson. */
export const activityRoutes: Routes = {
  'POST /activity/listbyclassroom': endpoint<typeof api.getActivityListByClassroom>(call => {
    const lesson = findOwnLesson(call.db, call.user, call.query.get('id'))
    const items = listOfLesson(call.db, lesson)
    // Whatever is neither question nor vote counts as a task: 7 items with 3 questions and 2 votes
    // leave 2 tasks.
    const count = (type: Activity['type']) => items.filter(one => one.type === type).length
    const [questionCount, voteCount] = [count('question'), count('vote')]
    return {
      startTime: lesson.startTime,
      endTime: getEndTime(lesson),
      questionCount,
      voteCount,
      taskCount: items.length - questionCount - voteCount,
      items: items.map(describeItem),
    }
  }),
  'GET /activity/listavailable': endpoint<typeof api.getAvailableActivityList>(call => {
    const { db, user, query } = call
    const lesson = findLesson(db, query.get('classroomId'))
    // Students of the lesson pass. For anybody else the lookup is made for its check alone, and
    // its result is dropped.
    if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, lesson.id)
    const wanted = query.get('status')
    // The status is compared with the label itself, so a missing or unknown one gives an empty
    // list, not the whole.
    const items = listOfLesson(call.db, lesson).filter(
      one => wanted === '全部' || wanted === (getState(one) === 'Finished' ? '已结束' : '未结束'),
    )
    return { items: items.map(describeItem) }
  }),
  'POST /activity/checkresource': endpoint<typeof api.checkActivityResource>(({ db, user, body }) => {
    const lesson = findLesson(db, body.classroomId)
    if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, lesson.id)
    const activity = db.activities.find(one => one.lessonId === lesson.id && isAbout(one, body))
    // An empty answer means that nothing in this lesson was made from the resource yet.
    if (!activity) return {}
    return { activityId: activity.id, status: getState(activity) === 'Finished' ? 'Ended' : 'Pushed' }
  }),
  'POST /activity/create': endpoint<typeof api.createActivity>(call => {
    const { db, user, body } = call
    const lesson = findOwnLesson(db, user, body.classroomId)
    if (!isRunning(lesson)) throw new ApiError(400, '课堂已结束')
    const isVote = body.questionId === SLIDE_VOTE.id
    const question = db.questions.find(({ questionId }) => questionId === body.questionId)
    // The fallback name: the question's title, else the kind's name if no paper is given, else the
    // paper's title. It is worked out even when the body brings a name or the activity is a vote.
    const subject = question
      ? (toSlideQuestion(question).title as WrittenText).raw!
      : body.paperId === undefined
        ? KINDS[body.type]!
        : findPaper(db, body.paperId).title!
    // The body is spread first so that the fields below win: a caller can't choose the id, owner,
    // lesson or classes. `paperId` is kept as text and `sampleId` as a number, with 0 or an
    // unreadable value turned into undefined. A slide vote gets its options here, with the codes
    // A, B and C by position.
    const activity: Activity = {
      ...body,
      id: ++db.lastId,
      lessonId: lesson.id,
      type: body.type as Activity['type'],
      name: body.name || (isVote ? SLIDE_VOTE.name : subject),
      paperId: body.paperId === undefined ? undefined : String(body.paperId),
      sampleId: Number(body.sampleId) || undefined,
      bookId: lesson.bookId,
      semesterId: lesson.semesterId,
      roomIds: lesson.roomIds,
      userId: user.id,
      createTime: now(),
      answers: [],
      ...(isVote && {
        option: SLIDE_VOTE.options.map((content, index) => ({ content, code: 'ABC'[index]! })),
      }),
    }
    // Started before it is stored and announced, so that the students and the answer below get an
    // activity that is already running.
    startNow(activity)
    db.activities.push(activity)
    tellStudents(call, activity, 'begin')
    return { id: activity.id, ...describeTimes(activity) }
  }),
  'POST /activity/expandtime': endpoint<typeof api.expandActivityTime>(call => {
    const activity = findOwnActivity(call.db, call.user, call.body.id)
    if (getState(activity) === 'Finished') throw new ApiError(400, '活动已结束')
    const { duration } = call.body
    // `duration` is in seconds and is added to the present end, or to now if there is none: an end
    // at 10:00:00 with 60 becomes 10:01:00. Zero or no duration removes the end, and the activity
    // stays open until somebody ends it.
    activity.endTime = duration
      ? toTimeText(Date.parse(activity.endTime ?? now()) + duration * 1000)
      : undefined
    tellStudents(call, activity, 'change')
    return describeTimes(activity)
  }),
  'POST /activity/end': endpoint<typeof api.endActivity>(call => {
    const activity = findOwnActivity(call.db, call.user, call.body.id)
    // Ending twice does no harm: a finished activity keeps its end, and the same times are
    // answered again. The difference is in milliseconds, so 90000 becomes a duration of 90
    // seconds.
    if (getState(activity) !== 'Finished') endNow(call, activity)
    const { startTime, endTime } = activity
    return { endTime: endTime!, duration: (Date.parse(endTime!) - Date.parse(startTime!)) / 1000 }
  }),
  'POST /activity/start': endpoint<typeof api.startActivity>(call =>
    describeActivity(call, findOpenActivity(call.db, call.user, call.query.get('activityId'))),
  ),
  'GET /activity/details': endpoint<typeof api.getActivityDetails>(call =>
    describeActivity(call, findOpenActivity(call.db, call.user, call.query.get('activityId'))),
  ),
  'GET /activity/result': endpoint<typeof api.getActivityResultById>(({ db, user, query }) => {
    const activity = findOpenActivity(db, user, query.get('activityId'))
    const question = showQuestion(db, activity, user)
    // The codes of the right options are joined into one text: with A and C right the answer is
    // 'AC'. An activity without a question or options has no right codes.
    const rightCodes = question?.options?.flatMap(({ code, isRight }) => (isRight ? code : [])) ?? []
    const myAnswer = findAnswer(activity, user.id)?.answer ?? ''
    return { answer: myAnswer, question: { myAnswer, answer: { markdown: rightCodes.join('') } } }
  }),
  'GET /activity/summary': endpoint<typeof api.getActivitySummary>(({ db, user, query }) =>
    summarize(db, findTaughtActivity(db, user, query.get('id'))),
  ),
  'GET /activity/studentlist': endpoint<typeof api.getActivityStudentList>(({ db, user, query }) => {
    const whole = findTaughtActivity(db, user, query.get('activityId'))
    const roomId = Number(query.get('roomId'))
    // A copy with fewer classes, so the stored activity keeps its own. No `roomId` reads as 0 and
    // keeps them all, while a class that the activity wasn't set for leaves none.
    const activity = { ...whole, roomIds: whole.roomIds.filter(id => !roomId || id === roomId) }
    const [status, keyword] = [query.get('status'), query.get('keyword') ?? '']
    const items = listStudentIds(db, activity).flatMap(id => {
      const result = describeQuizResult(db, activity, id)
      const { nickName, schoolNo = '', avatarImageKey } = findStudent(db, activity, id)
      // The status is filtered by its internal key, before it is replaced by the shown text below.
      // Name and school number are searched as one text, so the keyword may be part of either.
      if (!isAskedState(result.status, status) || !`${nickName} ${schoolNo}`.includes(keyword)) return []
      return {
        ...result,
        userId: id,
        studentId: id,
        userName: nickName,
        studentSchoolNo: schoolNo,
        studentAvatarImageKey: avatarImageKey,
        status: STATE_NAMES[result.status],
        completeCount: db.programs.find(one => one.activityId === activity.id && one.userId === id)?.runs,
        sampleId: activity.sampleId,
      }
    })
    // An activity that has no start time falls back to its creation, and the answer's `createTime`
    // carries this start. The counts cover the chosen class regardless of status and keyword,
    // while `total` is the number of rows left after both filters.
    const { duration, createTime, startTime = createTime, endTime } = activity
    return {
      ...countQuizResults(db, activity),
      items,
      total: items.length,
      duration,
      createTime: startTime,
      endTime,
    }
  }),
  'POST /activity/submit': endpoint<typeof api.submitActivity>(({ db, user, body }) => {
    const activity = findOpenActivity(db, user, body.activityId)
    takeAnswers(db, user, activity, body.answers)
    return { activityId: activity.id }
  }),
}
