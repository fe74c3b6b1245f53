/*
 * Runs lessons held in class and the activities pushed during them, for both the teacher's and the
 * student's screen. A lesson begins from a courseware and a list of classes and copies their
 * students; activities point to it by lessonId and keep their answers themselves. Teachers'
 * handlers look up what belongs to the user, students' handlers test the lesson's studentIds or
 * ask for an open activity. Changes are made on the stored objects, and students are told after
 * them. Reports and lists are worked out anew on each request from describeQuizResult and the
 * activity's answers.
 */
import type * as activityApi from '../../src/service/api/activities.ts'
import type { ClassroomActivity, WrittenText } from '../../src/service/api/activityRecords.ts'
import type * as api from '../../src/service/api/classrooms.ts'
import {
  describeTimes,
  endNow,
  findAnswer,
  findOpenActivity,
  findOwnActivity,
  findTaughtActivity,
  getState,
  listStudentIds,
  showQuestion,
  startNow,
  summarize,
  tellStudents,
} from '../model/activities.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom } from '../model/classes.ts'
import { now, toTimeText } from '../model/dates.ts'
import { toPlainText } from '../model/toPlainText.ts'
import {
  describeLesson,
  endLesson,
  findLesson,
  findOwnLesson,
  getEndTime,
  isRunning,
  keepRunning,
  listAttended,
  listTeachable,
} from '../model/lessons.ts'
import { getNickName } from '../model/notes.ts'
import { findPaper } from '../model/papers.ts'
import { maskPhone } from '../model/people.ts'
import { countQuizResults, describeQuizResult, isAskedState, takeAnswers } from '../model/quizResults.ts'
import { findStudent, listStudents } from '../model/roster.ts'
import { findOwnSheet } from '../model/sheets.ts'
import { describeSlides, findCourseware, SLIDE_VOTE } from '../model/slides.ts'
import { ApiError, endpoint, paged, type Call, type Routes } from '../route.ts'
import type { Activity } from '../seed/activities.ts'

/**
 * Needs no more than an id, so whole lessons and shorter descriptions both fit.
 */
const listOfLesson = ({ db }: Call, lesson: { id: number }) =>
  db.activities.filter(({ lessonId }) => lessonId === lesson.id)
const describeItem = ({ id, name, type }: Activity) => ({ id, name, type })

/** An activity as a student's screen gets it. */
function describeActivity({ db, user }: Call, activity: Activity): ClassroomActivity {
  const { id, name, option } = activity
  // A vote carries its options on the activity itself and has no stored question, so one is built
  // from its name and options. Without options this is undefined, and showQuestion supplies the
  // question below.
  const vote = option && {
    questionType: activity.multiple ? '多选题' : '单选题',
    title: { html: name },
    options: option.map(({ code, content }) => ({ code, content: { html: String(content) } })),
  }
  // Fields with several sources take the first that is there: a post's body stands in for a
  // missing description, the activity's own id for a missing questionId, and the start time goes
  // before the creation time. The sheet is sought by activity too, so work on the same paper done
  // elsewhere isn't taken for this one.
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
    question: vote ?? showQuestion(db, activity, user),
    sampleId: activity.sampleId,
    postId: activity.postId,
    paperId: activity.paperId ?? undefined,
    paperResultId: activity.paperId
      ? findOwnSheet(db, user.id, activity.paperId, { activityId: id })?.id
      : undefined,
  }
}

/**
 * Names for activities that have neither a question nor a paper to be named after.
 */
const KINDS: Record<string, string> = { post: '讨论', code: '实训' }
/**
 * A title is plain text or an object, in which html goes before raw. The markup is removed before
 * the cut to 40 characters, so no tag is cut in half.
 */
const toPlain = (title?: string | WrittenText | null) =>
  toPlainText(String(typeof title === 'object' ? (title?.html ?? title?.raw) : title)).slice(0, 40)

/**
 * The keys are the states that describeQuizResult returns, the values what the screens show.
 */
const STATE_NAMES: Record<string, string> = {
  completed: '已完成',
  uncompleted: '未完成',
  unreview: '待批阅',
  reviewed: '已批阅',
}
/**
 * The spread comes first so that the two names after it win: a report speaks of handing in, not of
 * completing.
 */
const REPORT_STATE_NAMES: Record<string, string> = {
  ...STATE_NAMES,
  completed: '已提交',
  uncompleted: '待提交',
}

/** Whether an activity is about what a slide links to. */
const isAbout = (activity: Activity, resource: object) =>
  (['questionId', 'postId', 'paperId', 'sampleId'] as const).some(name => {
    // A name that the request leaves out never matches. Ids are compared as text because paperId
    // is stored as text: 12 and "12" are the same. One matching name is enough.
    const wanted = (resource as Record<string, unknown>)[name]
    return wanted !== undefined && String(activity[name]) === String(wanted)
  })

export const lessonRoutes: Routes = {
  'GET /classroom/list': endpoint<typeof api.getClassroomList>(({ db, user, query }) => {
    const initiator = query.get('Initiator')
    // Narrowed to the courseware first, so that findOwnLesson is asked only about lessons that are
    // wanted.
    const items = db.lessons
      .filter(({ coursewareId }) => coursewareId === Number(query.get('coursewareId')))
      .map(({ id }) => findOwnLesson(db, user, id))
      .map(lesson => {
        const name = getNickName(db, lesson.teacherId)
        const rooms = db.rooms.filter(({ id }) => lesson.roomIds.includes(id))
        return {
          ...describeLesson(lesson),
          endTime: getEndTime(lesson),
          trueName: name,
          nickName: name,
          roomItems: rooms.map(room => ({ id: room.id, name: room.name })),
        }
      })
    // Comes last because the teacher's name isn't part of the lesson and is known only after the
    // mapping. No initiator means all.
    return { items: items.filter(({ trueName }) => !initiator || trueName === initiator) }
  }),
  'GET /classroom/listjoined': endpoint<typeof api.getJoinedClassroomList>(({ db, user, query }) => {
    // The time is the beginning of a date text: "2026-03" keeps a month, "2026-03-05" a day, and a
    // missing one keeps everything.
    const lessons = listAttended(db, user, query.get('semesterId')).filter(({ startTime }) =>
      startTime.startsWith(query.get('time') ?? ''),
    )
    return paged(
      lessons.map(one => ({ ...describeLesson(one), status: isRunning(one) ? 'inProgress' : 'ended' })),
      query,
    )
  }),
  'GET /classroom/getjoineddays': endpoint<typeof api.getClassroomJoinedDays>(({ db, user, query }) => {
    // Month 3 of 2026 becomes "2026-03", the form in which start times begin; unpadded it would
    // match nothing before October.
    const month = `${query.get('year')}-${query.get('month')?.padStart(2, '0')}`
    const days = listAttended(db, user, query.get('semesterId')).map(one => one.startTime.slice(0, 10))
    // Several lessons on one day give that day once.
    return [...new Set(days)].filter(day => day.startsWith(month))
  }),
  'GET /classroom/activeclassroom': endpoint<typeof api.getActiveClassroom>(({ db, user }) => {
    const lesson = db.lessons.find(one => one.teacherId === user.id && isRunning(one))
    // An empty object, not an error, says that no lesson is running.
    return lesson ? describeLesson(lesson) : {}
  }),
  'GET /classroom/report': endpoint<typeof api.getClassroomReport>(({ db, user, query }) => {
    const lesson = findOwnLesson(db, user, query.get('classroomId'))
    const activity = findOwnActivity(db, user, query.get('activityId'))
    // With || an empty roomId also falls back to the lesson's first class.
    const room = findRoom(db, query.get('roomId') || lesson.roomIds[0])
    // Numbers are masked unless the query says exactly "false", so a missing or misspelt value
    // hides them.
    const isMasked = query.get('isPhoneMask') !== 'false'
    // Goes through the students of the class and not through the answers, so those who did nothing
    // appear too.
    const items = listStudents(db, room).map(({ id, nickName, schoolNo, phoneNumber }) => {
      const { status, score, completeTime } = describeQuizResult(db, activity, id)
      return {
        userId: id,
        studentId: id,
        userName: nickName,
        studentSchoolNo: schoolNo,
        phoneNumber: isMasked ? maskPhone(phoneNumber) : phoneNumber,
        status: REPORT_STATE_NAMES[status]!,
        score,
        completeTime,
        answer: findAnswer(activity, id)?.answer,
      }
    })
    const answered = items.filter(({ completeTime }) => completeTime)
    // Drops students without a score but keeps a score of 0, which ?? doesn't replace.
    const scores = items.flatMap(({ score }) => score ?? [])
    const question = showQuestion(db, activity, user)
    // The codes of the right options in a row: right options A and C give "AC".
    const solution = question?.options?.flatMap(({ code, isRight }) => (isRight ? code : [])).join('') ?? ''
    const vote = activity.option && {
      questionType: activity.multiple ? '多选题' : '单选题',
      title: { raw: activity.name },
      options: activity.option,
    }
    // The average covers scored students only and is rounded to one decimal: 80, 85 and 85 sum to
    // 250, 2500 / 3 rounds to 833, and the result is 83.3. Without scores it is 0, which avoids a
    // division by zero. A vote has no right answer, so it goes out without a solution.
    return {
      id: activity.id,
      duration: activity.duration,
      studentCount: items.length,
      activities: {
        name: activity.name,
        type: activity.type,
        participationCount: answered.length,
        averageScore: scores.length
          ? Math.round((10 * scores.reduce((sum, score) => sum + score, 0)) / scores.length) / 10
          : 0,
        totalScore: 100,
        paperId: activity.paperId ?? undefined,
        question: vote ?? (question && { ...question, answer: { raw: solution } }),
      },
      items,
    }
  }),
  'GET /classroom/myreport': endpoint<typeof api.getClassroomMyReport>(call => {
    const { db, user, query } = call
    const lesson = findLesson(db, query.get('classroomId'))
    // Only those on the lesson's own list get in; a teacher is refused here too, as the report is
    // about one's own answers.
    if (!lesson.studentIds.includes(user.id)) throw new ApiError(403, '您没有参加这次课堂')
    const activities = listOfLesson(call, lesson)
    // May find nothing, in which case the report goes out without the courseware's name and
    // publication state.
    const courseware = db.coursewares.find(({ id }) => id === lesson.coursewareId)
    return {
      startTime: lesson.startTime,
      endTime: getEndTime(lesson),
      taskCompletion: {
        completed: activities.filter(one => findAnswer(one, user.id)).length,
        total: activities.length,
      },
      isPublished: courseware?.isPublished,
      coursewareName: courseware?.name,
      items: activities.map(describeItem),
    }
  }),
  'GET /classroom/getpptimages': endpoint<typeof api.getClassroomPptImages>(({ db, user, query, url }) => {
    const lesson = findLesson(db, query.get('classroomId'))
    // Students of the lesson pass at once; for anyone else findOwnLesson is called for its refusal
    // alone, its result being dropped.
    if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, lesson.id)
    const slides = describeSlides(db, findCourseware(db, lesson.coursewareId), url.origin)
    return slides.map(({ imageUrl }) => imageUrl)
  }),
  'POST /classroom/activate': ({ db, user, query }) => keepRunning(db, user, query.get('id')),
  'POST /classroom/end': call => {
    const lesson = findOwnLesson(call.db, call.user, call.query.get('id'))
    // Ending a lesson that has already ended does nothing, so the first end time stays.
    if (isRunning(lesson)) endLesson(call, lesson, now())
  },

  'POST /activity/listbyclassroom': endpoint<typeof activityApi.getActivityListByClassroom>(call => {
    const lesson = findOwnLesson(call.db, call.user, call.query.get('id'))
    const items = listOfLesson(call, lesson)
    const count = (type: Activity['type']) => items.filter(one => one.type === type).length
    const [questionCount, voteCount] = [count('question'), count('vote')]
    // Tasks are whatever is neither question nor vote: six activities with two questions and one
    // vote leave three.
    return {
      startTime: lesson.startTime,
      endTime: getEndTime(lesson),
      questionCount,
      voteCount,
      taskCount: items.length - questionCount - voteCount,
      items: items.map(describeItem),
    }
  }),
  'GET /activity/listavailable': endpoint<typeof activityApi.getAvailableActivityList>(call => {
    const { db, user, query } = call
    const lesson = findLesson(db, query.get('classroomId'))
    if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, lesson.id)
    const wanted = query.get('status')
    // 全部 keeps everything, 已结束 the finished ones, 未结束 those in any other state. A missing status
    // equals none of these and gives an empty list.
    const items = listOfLesson(call, lesson).filter(
      one => wanted === '全部' || wanted === (getState(one) === 'Finished' ? '已结束' : '未结束'),
    )
    return { items: items.map(describeItem) }
  }),
  'POST /activity/checkresource': endpoint<typeof activityApi.checkActivityResource>(({ db, user, body }) => {
    const lesson = findLesson(db, body.classroomId)
    if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, lesson.id)
    // Looks only within this lesson: a question that was pushed in another lesson counts as not
    // pushed yet.
    const activity = db.activities.find(one => one.lessonId === lesson.id && isAbout(one, body))
    if (!activity) return {}
    return { activityId: activity.id, status: getState(activity) === 'Finished' ? 'Ended' : 'Pushed' }
  }),
  'POST /activity/create': endpoint<typeof activityApi.createActivity>(call => {
    const { db, user, body } = call
    const lesson = findOwnLesson(db, user, body.classroomId)
    // Checked before the activity is built, since a lesson that is over can't take new ones.
    if (!isRunning(lesson)) throw new ApiError(400, '课堂已结束')
    const isVote = body.questionId === SLIDE_VOTE.id
    const question = db.questions.find(({ questionId }) => questionId === body.questionId)
    // The name to fall back on: the question's title, else the paper's, else a word for the kind.
    // A paperId that was sent is looked up here even if the body brings its own name, unless the
    // question was found.
    const subject = question
      ? toPlain(question.title)
      : body.paperId === undefined
        ? KINDS[body.type]!
        : findPaper(db, body.paperId).title!
    // The body is spread first so that the fields below it win: id, lesson, book, classes and user
    // are set here whatever was sent. The new id is one above the highest, which needs at least
    // one stored activity. A sampleId that is 0 or no number becomes undefined. The vote's options
    // get the codes A, B and C in order, so there may be three at most.
    const activity: Activity = {
      ...body,
      id: Math.max(...db.activities.map(one => one.id)) + 1,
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
    // Started and stored before the students are told, because their screens look the activity up
    // by its id.
    startNow(activity)
    db.activities.push(activity)
    tellStudents(call, activity, 'begin')
    return { id: activity.id, ...describeTimes(activity) }
  }),
  'POST /activity/expandtime': endpoint<typeof activityApi.expandActivityTime>(call => {
    const activity = findOwnActivity(call.db, call.user, call.body.id)
    if (getState(activity) === 'Finished') throw new ApiError(400, '活动已结束')
    const { duration } = call.body
    // Seconds are added to the planned end, or to the present if there was none: 10:00 with 120
    // gives 10:02. A duration of 0 or none takes the end away, so the activity stays open until it
    // is ended by hand.
    activity.endTime = duration
      ? toTimeText(Date.parse(activity.endTime ?? now()) + duration * 1000)
      : undefined
    tellStudents(call, activity, 'change')
    return describeTimes(activity)
  }),
  'POST /activity/end': endpoint<typeof activityApi.endActivity>(call => {
    const activity = findOwnActivity(call.db, call.user, call.body.id)
    // An activity that is already finished keeps its end time, and the reply simply repeats it.
    if (getState(activity) !== 'Finished') endNow(call, activity)
    const { startTime, endTime } = activity
    // The difference of the two times is in milliseconds and is given in seconds: from 10:00:00 to
    // 10:01:30 makes 90.
    return { endTime: endTime!, duration: (Date.parse(endTime!) - Date.parse(startTime!)) / 1000 }
  }),
  /** The page in front of the class asks what there is to teach, and begins a lesson. */
  'GET /classroom/teachable': ({ db, user }) => listTeachable(db, user),
  'POST /classroom/begin': ({ db, user, body, push }) => {
    const { coursewareId, roomIds } = body as { coursewareId: number; roomIds: number[] }
    const courseware = findCourseware(db, coursewareId)
    checkStaff(db, user, { bookId: courseware.bookId, roomId: roomIds[0] }, 'UseCourseware')
    // Ids of unknown classes drop out here, but at least one has to remain, as the semester is
    // read from the first.
    const rooms = db.rooms.filter(({ id }) => roomIds.includes(id))
    // The students are copied into a list of the lesson's own, so somebody who joins or leaves a
    // class later doesn't change who belongs to this lesson. The new id is one above the highest
    // stored one.
    const lesson = {
      id: Math.max(...db.lessons.map(({ id }) => id)) + 1,
      coursewareId,
      bookId: courseware.bookId,
      semesterId: rooms[0]!.semesterId,
      teacherId: user.id,
      roomIds,
      name: courseware.name,
      startTime: now(),
      lastSignTime: now(),
      studentIds: rooms.flatMap(({ studentIds }) => studentIds),
    }
    db.lessons.push(lesson)
    // Goes only to connections on the live hub whose user belongs to the lesson, and only once the
    // lesson can be found by the id that is sent.
    push(
      to => to.hub === '/signalr/livehub' && lesson.studentIds.includes(to.user.id),
      'ReceiveClassroomCreate',
      lesson.id,
    )
    return describeLesson(lesson)
  },
  'POST /activity/start': endpoint<typeof activityApi.startActivity>(call =>
    describeActivity(call, findOpenActivity(call.db, call.user, call.query.get('activityId'))),
  ),
  'GET /activity/details': endpoint<typeof activityApi.getActivityDetails>(call =>
    describeActivity(call, findOpenActivity(call.db, call.user, call.query.get('activityId'))),
  ),
  'GET /activity/result': endpoint<typeof activityApi.getActivityResultById>(({ db, user, query }) => {
    const activity = findOpenActivity(db, user, query.get('activityId'))
    const question = showQuestion(db, activity, user)
    // An activity without a question or options has no right codes, and the answer is then an
    // empty text.
    const rightCodes = question?.options?.flatMap(({ code, isRight }) => (isRight ? code : [])) ?? []
    const myAnswer = findAnswer(activity, user.id)?.answer ?? ''
    return { answer: myAnswer, question: { myAnswer, answer: { markdown: rightCodes.join('') } } }
  }),
  'GET /activity/summary': endpoint<typeof activityApi.getActivitySummary>(({ db, user, query }) =>
    summarize(db, findTaughtActivity(db, user, query.get('id'))),
  ),
  'GET /activity/studentlist': endpoint<typeof activityApi.getActivityStudentList>(({ db, user, query }) => {
    const whole = findTaughtActivity(db, user, query.get('activityId'))
    const roomId = Number(query.get('roomId'))
    // A shallow copy with fewer classes, so that the list and the counts below cover one class
    // while the stored activity keeps all of its own. A missing roomId becomes 0 and keeps every
    // class.
    const activity = { ...whole, roomIds: whole.roomIds.filter(id => !roomId || id === roomId) }
    const [status, keyword] = [query.get('status'), query.get('keyword') ?? '']
    const items = listStudentIds(db, activity).flatMap(id => {
      const result = describeQuizResult(db, activity, id)
      const { nickName, schoolNo = '', avatarImageKey } = findStudent(db, activity, id)
      // The state is compared before it is translated into its shown name. An empty list makes
      // flatMap leave the student out, and an empty keyword matches everyone.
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
    // An activity that hasn't started shows its creation time in place of a start.
    const { duration, createTime, startTime = createTime, endTime } = activity
    // The counts cover all students of the chosen classes, whatever status or keyword was asked
    // for; total counts only the listed ones.
    return {
      ...countQuizResults(db, activity),
      items,
      total: items.length,
      duration,
      createTime: startTime,
      endTime,
    }
  }),
  'POST /activity/submit': endpoint<typeof activityApi.submitActivity>(({ db, user, body }) => {
    // Finding the activity as an open one for this user comes first, so takeAnswers is never
    // reached for an activity that findOpenActivity refuses.
    const activity = findOpenActivity(db, user, body.activityId)
    takeAnswers(db, user, activity, body.answers)
    return { activityId: activity.id }
  }),
}
