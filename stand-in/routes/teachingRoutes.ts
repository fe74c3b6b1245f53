/*
 * Answers the calls with which staff list, make, publish, extend and end classroom activities, and
 * with which students open them and hand in answers. Routes with an id first fetch the activity
 * through one of three finders (own, taught or open to the user), then check its state where that
 * matters, then change it or shape a reply. Activities are objects held in db.activities and are
 * changed in place, so what one call alters the next one sees. Calls that publish, extend or end
 * an activity pass the whole call on to the helper, not just the database.
 */
import type * as api from '../../src/service/api/teaching.ts'
import {
  endNow,
  fillIn,
  findAnswer,
  findOpenActivity,
  findOwnActivity,
  findTaughtActivity,
  getState,
  isOpenTo,
  listStudentIds,
  showQuestion,
  summarize,
  tellStudents,
} from '../model/activities.ts'
import { getTeacherState } from '../model/attendance.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findRoom, isRoomEnded } from '../model/classes.ts'
import { now, toTimeText } from '../model/dates.ts'
import type { Db } from '../db.ts'
import { getNickName } from '../model/notes.ts'
import { maskPhone } from '../model/people.ts'
import { countQuizResults, describeQuizResult, isAskedState, takeAnswers } from '../model/quizResults.ts'
import { beginSheet } from '../model/sheets.ts'
import { findStudent } from '../model/roster.ts'
import { ApiError, endpoint, paged, type Routes } from '../route.ts'
import type { Activity } from '../seed/activities.ts'

/**
 * Keeps the order of roomIds. Whether a room has ended is worked out anew for each reply, not
 * stored with the activity.
 */
const describeRooms = (db: Db, { roomIds }: Activity) =>
  roomIds.map(id => {
    const room = findRoom(db, id)
    return { id, roomName: room.name, isEnded: isRoomEnded(db, room) }
  })

/**
 * The quiz result is spread last, so its fields would win over those above. It also brings the
 * status by which the students route filters.
 */
function describeStudent(db: Db, activity: Activity, studentId: number, isMasked: boolean) {
  const { nickName, schoolNo, phoneNumber, avatarImageKey } = findStudent(db, activity, studentId)
  return {
    studentId,
    studentName: nickName,
    studentSchoolNo: schoolNo ?? '',
    studentPhoneNumber: isMasked ? maskPhone(phoneNumber) : phoneNumber,
    studentAvatarImageKey: avatarImageKey,
    ...describeQuizResult(db, activity, studentId),
  }
}

/** Activities that are started from the teaching tools. Those of slides belong to their lesson. */
export const teachingRoutes: Routes = {
  'GET /teaching/list': endpoint<typeof api.getTeachingList>(({ db, user, query }) => {
    // A missing parameter gives Number(null), which is 0, and the filters below take 0 as "any".
    // The book is different: it is compared directly, so without a bookId only a book numbered 0
    // could match.
    const [semesterId, roomId] = ['semesterId', 'roomId'].map(name => Number(query.get(name)))
    const [type, initiator] = [query.get('type')?.toLowerCase(), query.get('Initiator')]
    // Compared as the beginning of the start time, so a day, or a longer piece of the time,
    // narrows the list. The empty text is the beginning of every text and lets all through.
    const day = query.get('Date') || query.get('time') || ''
    // Day and teacher are filtered only after the mapping, because the fallback from startTime to
    // createTime and the teacher's name exist only there. Drafts, which have no startTime, are
    // thus found and sorted by the time they were made.
    const items = db.activities
      .filter(one => !one.lessonId && one.bookId === Number(query.get('bookId')) && isOpenTo(db, user, one))
      .filter(
        one =>
          (!semesterId || one.semesterId === semesterId) &&
          (!roomId || one.roomIds.includes(roomId)) &&
          (!type || one.type.toLowerCase() === type),
      )
      .map(one => ({
        id: one.id,
        type: one.type,
        name: one.name,
        status:
          one.type === 'attendance' && user.userType !== 'student' ? getTeacherState(one) : getState(one),
        startTime: one.startTime ?? one.createTime,
        rooms: describeRooms(db, one),
        teacherName: getNickName(db, one.userId),
      }))
      .filter(one => one.startTime.startsWith(day) && (!initiator || one.teacherName === initiator))
    // Sorting has to come before paging, or each page would only be in order within itself. It
    // works in place, but on the new array from the filters, so db.activities keeps its order.
    return paged(
      items.sort((a, b) => b.startTime.localeCompare(a.startTime)),
      query,
    )
  }),
  'GET /teaching/initiatorlist': endpoint<typeof api.getTeachingInitiatorList>(({ db, user, query }) => {
    const own = db.activities.filter(
      one => !one.lessonId && one.semesterId === Number(query.get('semesterId')) && isOpenTo(db, user, one),
    )
    // A Set keeps one entry per teacher, in the order in which their first activity stands in the
    // database.
    const userIds = [...new Set(own.map(({ userId }) => userId))]
    return userIds.map(userId => ({ userId, teacherName: getNickName(db, userId) }))
  }),

  'POST /teaching': endpoint<typeof api.createTeaching>(call => {
    const { db, user, body } = call
    const { bookId, semesterId, roomIds } = body
    if (!roomIds.length) throw new ApiError(400, '请选择班级')
    // All classes are checked before an id is taken or anything is stored. The result isn't used,
    // so only an error thrown here stops the call.
    for (const roomId of roomIds) checkStaff(db, user, { bookId, roomId }, 'ManageToolbar')
    const id = ++db.lastId
    const activity: Activity = {
      id,
      bookId,
      semesterId,
      roomIds,
      type: 'vote',
      name: '',
      userId: user.id,
      createTime: now(),
      answers: [],
    }
    // Filled in before it is stored: if this throws, no half-made activity is left in
    // db.activities, only an id that stays unused.
    fillIn(db, activity, body)
    db.activities.push(activity)
    if (body.isPublish) tellStudents(call, activity, 'begin')
    return { teachingActivityId: id }
  }),
  'POST /teaching/update': endpoint<typeof api.updateTeaching>(call => {
    const activity = findOwnActivity(call.db, call.user, call.body.teachingActivityId)
    // Once it has begun, students may have answered, so the content can be changed in drafts only.
    if (getState(activity) !== 'Draft') throw new ApiError(400, '活动已开始，无法修改')
    fillIn(call.db, activity, call.body)
    if (call.body.isPublish) tellStudents(call, activity, 'begin')
    return { teachingActivityId: activity.id }
  }),
  'POST /teaching/:id/publish': call => {
    const activity = findOwnActivity(call.db, call.user, call.params.id)
    if (getState(activity) !== 'Draft') throw new ApiError(400, '活动已开始')
    // Publishes with the classes the draft already has, through the same helper as creating and
    // updating, so that the start is set in one place.
    fillIn(call.db, activity, { roomIds: activity.roomIds, isPublish: true })
    tellStudents(call, activity, 'begin')
  },
  'POST /teaching/:id/delete': ({ db, user, params }) => {
    const activity = findOwnActivity(db, user, params.id)
    if (getState(activity) !== 'Draft') throw new ApiError(400, '只能删除未发布的活动')
    // Puts a new array in place of the old one, so code that holds on to the earlier db.activities
    // would still see the deleted draft.
    db.activities = db.activities.filter(one => one !== activity)
  },
  'POST /teaching/:id/end': call => {
    const activity = findOwnActivity(call.db, call.user, call.params.id)
    if (getState(activity) !== 'InProgress') throw new ApiError(400, '活动不在进行中')
    endNow(call, activity)
  },
  'POST /teaching/:id/expandtime': endpoint<
    typeof api.expandTeachingTime,
    Parameters<typeof api.expandTeachingTime>[1]
  >(call => {
    const activity = findOwnActivity(call.db, call.user, call.params.id)
    const { endTime, duration } = activity
    // An activity without an endTime runs until somebody ends it, so there is nothing to extend.
    if (getState(activity) !== 'InProgress' || !endTime) throw new ApiError(400, '活动无法延时')
    // End and duration move by the same amount and must stay in step. With 60 additional seconds
    // the end moves by 60 * 1000 milliseconds, and a duration of 120 becomes 180; one that is null
    // counts as 0.
    activity.endTime = toTimeText(Date.parse(endTime) + call.body.additionalSeconds * 1000)
    activity.duration = (duration ?? 0) + call.body.additionalSeconds
    tellStudents(call, activity, 'change')
  }),

  'GET /teaching/:id': endpoint<typeof api.getTeaching>(({ db, user, params }) => {
    const activity = findTaughtActivity(db, user, params.id)
    // The fields after the spread replace those of the stored activity. Setting answers to
    // undefined keeps what each student answered out of the JSON; the summary and students routes
    // report on that.
    return {
      ...activity,
      answers: undefined,
      teachingActivityId: activity.id,
      status: getState(activity),
      rooms: describeRooms(db, activity),
      questionDetail: showQuestion(db, activity, user),
    }
  }),
  'GET /teaching/:id/start': endpoint<typeof api.getTeachingStart>(({ db, user, params }) => {
    const activity = findOpenActivity(db, user, params.id)
    if (getState(activity) !== 'InProgress') throw new ApiError(400, '活动不在进行中')
    const { startTime, endTime, paperId } = activity
    // Only a student who opens an activity with a paper gets a sheet. Teachers, and activities
    // without a paper, get no paperResultId.
    const isTaker = !!paperId && user.userType === 'student'
    const paperResultId = isTaker
      ? beginSheet(db, user.id, paperId, { activityId: activity.id }).id
      : undefined
    return { startTime, endTime, paperId, paperResultId }
  }),
  'GET /teaching/:id/result': endpoint<typeof api.getTeachingResult>(({ db, user, params }) => {
    const activity = findOpenActivity(db, user, params.id)
    const { id, type, name, description, startTime, endTime, allowRevision, multiple, option, paperId } =
      activity
    const answer = findAnswer(activity, user.id)
    // Two states are told here: activityStatus is that of the activity, status that of the caller,
    // who counts as done once an answer is found. Kinds without a question of their own send the
    // activity's id as questionId.
    return {
      teachingActivityId: id,
      type,
      name,
      description,
      startTime,
      endTime,
      allowRevision,
      multiple,
      option,
      paperId,
      activityStatus: getState(activity),
      status: answer ? 'completed' : 'uncompleted',
      answer: answer?.answer,
      questionId: activity.questionId ?? id,
      questionDetail: showQuestion(db, activity, user),
    }
  }),
  'POST /teaching/:id/submit': endpoint<typeof api.submitTeaching, Parameters<typeof api.submitTeaching>[1]>(
    ({ db, user, params, body }) => {
      const activity = findOpenActivity(db, user, params.id)
      takeAnswers(db, user, activity, body.answers)
      return { teachingActivityId: activity.id }
    },
  ),
  'GET /teaching/:id/summary': endpoint<typeof api.getTeachingSummary>(({ db, user, params }) =>
    summarize(db, findTaughtActivity(db, user, params.id)),
  ),
  'GET /teaching/:id/students': endpoint<typeof api.getTeachingStudents>(({ db, user, params, query }) => {
    const activity = findTaughtActivity(db, user, params.id)
    // The "?? undefined" matters: get returns null for a missing keyword, and a default applies to
    // undefined only. The empty keyword then matches every student.
    const [status, keyword = ''] = [query.get('status'), query.get('keyword') ?? undefined]
    // Phone numbers are masked unless isPhoneMask is exactly "false". The keyword is looked up in
    // the number as it is sent, so hidden digits can't be searched for.
    const students = listStudentIds(db, activity).map(id =>
      describeStudent(db, activity, id, query.get('isPhoneMask') !== 'false'),
    )
    // The counts cover the whole activity, whatever status or keyword narrows the items.
    return {
      ...countQuizResults(db, activity),
      items: students.filter(
        one =>
          isAskedState(one.status, status) &&
          `${one.studentName} ${one.studentSchoolNo} ${one.studentPhoneNumber}`.includes(keyword),
      ),
    }
  }),
}
