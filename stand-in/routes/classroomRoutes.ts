/*
 * Runs lessons from their beginning to their end and reports on them afterwards. Beginning one
 * stores it in `db.lessons` with the students of its classes and announces it on the live hub; the
 * other routes find it there again, and most of the reading ones derive their figures from its
 * activities and answers. Teachers reach a lesson through the ownership helpers, students through
 * its `studentIds`. Whether a lesson is still going on is left to `isRunning`, which the lists,
 * the active lesson and the ending all consult.
 */
import type * as api from '../../src/service/api/classrooms.ts'
import {
  describeItem,
  findAnswer,
  findOwnActivity,
  listOfLesson,
  showQuestion,
  toSlideQuestion,
} from '../model/activities.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom } from '../model/classes.ts'
import { now } from '../model/dates.ts'
import {
  describeLesson,
  endLesson,
  findLesson,
  findOwnLesson,
  getEndTime,
  isOwnLesson,
  isRunning,
  keepRunning,
  listAttended,
  listTeachable,
} from '../model/lessons.ts'
import { getNickName } from '../model/notes.ts'
import { maskPhone } from '../model/people.ts'
import { describeQuizResult } from '../model/quizResults.ts'
import { listStudents } from '../model/roster.ts'
import { describeSlides, findCourseware } from '../model/slides.ts'
import { ApiError, endpoint, paged, type Routes } from '../route.ts'

/**
 * The report looks statuses up here without a fallback, so the keys have to match what
 * `describeQuizResult` returns.
 */
const STATE_NAMES: Record<string, string> = {
  completed: '已提交',
  uncompleted: '待提交',
  unreview: '待批阅',
  reviewed: '已批阅',
}

/** Lessons, from their beginning to their reports. */
export const classroomRoutes: Routes = {
  'GET /classroom/list': endpoint<typeof api.getClassroomList>(({ db, user, query }) => {
    const initiator = query.get('Initiator')
    const { id: coursewareId, bookId } = findCourseware(db, query.get('coursewareId'))
    checkStaff(db, user, { bookId }, 'UseCourseware')
    // Passing the staff check for the book is not enough: `isOwnLesson` narrows the list further,
    // lesson by lesson.
    const items = db.lessons
      .filter(lesson => lesson.coursewareId === coursewareId && isOwnLesson(db, user, lesson))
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
    // The initiator is compared with the whole displayed name, which exists only after the
    // mapping. An empty or missing value keeps all items.
    return { items: items.filter(({ trueName }) => !initiator || trueName === initiator) }
  }),
  'GET /classroom/listjoined': endpoint<typeof api.getJoinedClassroomList>(({ db, user, query }) => {
    // `time` is a prefix of the start time, so a year, a month or a full day works equally.
    // Without it every attended lesson matches.
    const lessons = listAttended(db, user, query.get('semesterId')).filter(({ startTime }) =>
      startTime.startsWith(query.get('time') ?? ''),
    )
    return paged(
      lessons.map(one => ({ ...describeLesson(one), status: isRunning(one) ? 'inProgress' : 'ended' })),
      query,
    )
  }),
  'GET /classroom/getjoineddays': endpoint<typeof api.getClassroomJoinedDays>(({ db, user, query }) => {
    // Start times carry two-digit months, so month 3 has to become "03" before it can serve as a
    // prefix.
    const month = `${query.get('year')}-${query.get('month')?.padStart(2, '0')}`
    const days = listAttended(db, user, query.get('semesterId')).map(one => one.startTime.slice(0, 10))
    // Several lessons on one day collapse into a single entry, which keeps the place of the first.
    return [...new Set(days)].filter(day => day.startsWith(month))
  }),
  'GET /classroom/activeclassroom': endpoint<typeof api.getActiveClassroom>(({ db, user }) => {
    const lesson = db.lessons.find(one => one.teacherId === user.id && isRunning(one))
    // No running lesson is an ordinary case and gives an empty object.
    return lesson ? describeLesson(lesson) : {}
  }),
  'GET /classroom/report': endpoint<typeof api.getClassroomReport>(({ db, user, query }) => {
    const lesson = findOwnLesson(db, user, query.get('classroomId'))
    const activity = findOwnActivity(db, user, query.get('activityId'))
    // `||` rather than `??` lets an empty `roomId` fall back to the first class of the lesson too.
    const room = findRoom(db, query.get('roomId') || lesson.roomIds[0])
    // Phone numbers are masked unless the query says exactly "false"; leaving the parameter out
    // masks them.
    const isMasked = query.get('isPhoneMask') !== 'false'
    const items = listStudents(db, room).map(({ id, nickName, schoolNo, phoneNumber }) => {
      const { status, score, completeTime } = describeQuizResult(db, activity, id)
      return {
        userId: id,
        studentId: id,
        userName: nickName,
        studentSchoolNo: schoolNo,
        phoneNumber: isMasked ? maskPhone(phoneNumber) : phoneNumber,
        status: STATE_NAMES[status]!,
        score,
        completeTime,
        answer: findAnswer(activity, id)?.answer,
      }
    })
    // A completion time is what makes a student count as having answered; the rest of the class is
    // reported as absent.
    const answered = items.filter(({ completeTime }) => completeTime)
    // `?? []` drops students without a score but keeps a score of 0, which must still pull the
    // average down.
    const scores = items.flatMap(({ score }) => score ?? [])
    const question = showQuestion(db, activity, user)
    // The codes of the right options are joined in option order: with A and C right the solution
    // is "AC". Answers are compared with this string as a whole, so a partly right choice counts
    // as wrong.
    const solution = question?.options?.flatMap(({ code, isRight }) => (isRight ? code : [])).join('') ?? ''
    // An activity with its own options is a vote, and `asked` below prefers it to a stored
    // question.
    const vote = activity.option && {
      questionType: activity.multiple ? '多选题' : '单选题',
      title: activity.name,
      options: activity.option,
    }
    const asked = vote ?? question
    // The lower bound of 1 avoids dividing by zero in an empty class. With 3 of 8 students, 37.5
    // is shown as "38%".
    const toShare = (count: number) => (100 * count) / Math.max(1, items.length)
    // Accuracy is a share of those who answered, not of the class: 2 right out of 3 answers give
    // 66.67 even among 8 students. The average score is rounded to one decimal, so 80, 85 and 85
    // give 83.3.
    const right = answered.filter(({ answer }) => answer === solution)
    return {
      id: activity.id,
      duration: activity.duration,
      studentCount: items.length,
      attendance: { absent: items.length - answered.length },
      activities: {
        name: activity.name,
        type: activity.type,
        participationCount: answered.length,
        participationRate: `${Math.round(toShare(answered.length))}%`,
        accuracy: (100 * right.length) / Math.max(1, answered.length), // as it comes out
        averageScore: scores.length
          ? Math.round((10 * scores.reduce((sum, score) => sum + score, 0)) / scores.length) / 10
          : 0,
        totalScore: 100,
        paperId: activity.paperId ?? undefined,
        question: asked && { ...toSlideQuestion(asked), answer: { raw: solution } },
      },
      items,
    }
  }),
  'GET /classroom/myreport': endpoint<typeof api.getClassroomMyReport>(call => {
    const { db, user, query } = call
    const lesson = findLesson(db, query.get('classroomId'))
    if (!lesson.studentIds.includes(user.id)) throw new ApiError(403, '您没有参加这次课堂')
    const activities = listOfLesson(db, lesson)
    // A plain search with `?.` below keeps the report available when no courseware has this id;
    // name and published state are then undefined.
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
    // Participants pass directly. For others the ownership lookup is made just for its check, and
    // its result is dropped.
    if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, lesson.id)
    const slides = describeSlides(db, findCourseware(db, lesson.coursewareId), url.origin)
    return slides.map(({ imageUrl }) => imageUrl)
  }),
  'POST /classroom/activate': ({ db, user, query }) => keepRunning(db, user, query.get('id')),
  'POST /classroom/end': call => {
    const lesson = findOwnLesson(call.db, call.user, call.query.get('id'))
    // Ending a lesson that is already over does nothing, so a repeated request does not run
    // `endLesson` again.
    if (isRunning(lesson)) endLesson(call, lesson, now())
  },

  /** The page in front of the class asks what there is to teach, and begins a lesson. */
  'GET /classroom/teachable': ({ db, user }) => listTeachable(db, user),
  'POST /classroom/begin': ({ db, user, body, push }) => {
    const { coursewareId, roomIds } = body as { coursewareId: number; roomIds: number[] }
    const courseware = findCourseware(db, coursewareId)
    checkStaff(db, user, { bookId: courseware.bookId, roomId: roomIds[0] }, 'UseCourseware')
    // At least one id must match a class, since the lesson takes its semester from the first
    // match. Matches come in the order of `db.rooms`, not in that of the request.
    const rooms = db.rooms.filter(({ id }) => roomIds.includes(id))
    const lesson = {
      id: ++db.lastId,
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
    // The lesson is stored before it is announced, so a client that reacts with `JoinClassroom`
    // can find it.
    db.lessons.push(lesson)
    // Reaches students who are connected now. Those who connect later get the same event from
    // `OnConnected` while the lesson is running.
    push(
      to => to.hub === '/signalr/livehub' && lesson.studentIds.includes(to.user.id),
      'ReceiveClassroomCreate',
      lesson.id,
    )
    return describeLesson(lesson)
  },
}
