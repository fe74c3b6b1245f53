import type {
  QuestionRecord,
  QuizSummary,
  TeachingActivityForm,
} from '../../src/service/api/activityRecords.ts'
import type { GroupTaskForm } from '../../src/service/api/teamTasks.ts'
import type { Db } from '../db.ts'
import { ApiError, type Call } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Activity } from '../seed/activities.ts'
import { checkStaff, isStaff } from './bookRoles.ts'
import { findRoom, isRoomEnded } from './classes.ts'
import { isPast, now, toTimeText } from './dates.ts'

/** What arrives so late still counts: it was on its way. */
const GRACE_MS = 10_000

/** Worked out from the clock, so that an activity ends by itself. */
export function getState({ startTime, endTime }: Activity) {
  if (!startTime) return 'Draft'
  return endTime && isPast(endTime) ? 'Finished' : 'InProgress'
}

export const findActivity = ({ activities }: Db, id: unknown) => {
  const activity = activities.find(one => one.id === Number(id))
  if (!activity) throw new ApiError(400, '活动不存在或已删除')
  return activity
}

const getClass = ({ bookId, roomIds }: Activity) => ({ bookId, roomId: roomIds[0] })

/** An activity for whoever may change, start and end it. */
export function findOwnActivity(db: Db, user: Account, id: unknown) {
  const activity = findActivity(db, id)
  checkStaff(db, user, getClass(activity), activity.lessonId ? 'UseCourseware' : 'ManageToolbar')
  return activity
}

export const listStudentIds = (db: Db, { roomIds }: Activity) =>
  roomIds.flatMap(id => findRoom(db, id).studentIds)

/** Students see what has begun in their class, its teachers everything. */
export const isOpenTo = (db: Db, user: Account, activity: Activity) =>
  isStaff(db, user, getClass(activity)) ||
  (getState(activity) !== 'Draft' && listStudentIds(db, activity).includes(user.id))

export function findOpenActivity(db: Db, user: Account, id: unknown) {
  const activity = findActivity(db, id)
  if (!isOpenTo(db, user, activity)) throw new ApiError(403, '您不在这个活动的班级里')
  return activity
}

const hideSolution = (question: QuestionRecord): QuestionRecord => ({
  ...question,
  answer: undefined,
  options: question.options?.map(option => ({ ...option, isRight: undefined })),
})

const findQuestion = (db: Db, { questionId }: Activity) =>
  db.questions.find(one => one.questionId === Number(questionId))

/** An activity's question. Students get the right answer when it is over. */
export function showQuestion(db: Db, activity: Activity, user: Account) {
  const question = findQuestion(db, activity)
  const isOpen = getState(activity) === 'Finished' || isStaff(db, user, getClass(activity))
  return question && (isOpen ? question : hideSolution(question))
}

/** Starts an activity now, with as much time as it was given. */
export function startNow(activity: Activity) {
  activity.startTime = now()
  activity.endTime = activity.duration ? toTimeText(Date.now() + activity.duration * 1000) : undefined
}

/** Takes over what a form sends; what it leaves out stays. */
export function fillIn(db: Db, activity: Activity, form: Partial<TeachingActivityForm | GroupTaskForm>) {
  const { type, isPublish, ...content } = { type: undefined, ...form }
  if (form.roomIds?.some(id => isRoomEnded(db, findRoom(db, id)))) throw new ApiError(400, '班级已结课')
  Object.assign(activity, content, { type: type?.toLowerCase() ?? activity.type })
  if (isPublish) startNow(activity)
}

export const findAnswer = ({ answers }: Activity, userId: number) =>
  answers.find(one => one.userId === userId)

/** Keeps a student's answer. A second one counts where the teacher allows it. */
export function takeAnswer(activity: Activity, userId: number, answer: string) {
  const { startTime, endTime, allowRevision } = activity
  const isLate = endTime && Date.now() > Date.parse(endTime) + GRACE_MS
  if (!startTime || isLate) throw new ApiError(400, '活动已结束，无法提交')
  const former = findAnswer(activity, userId)
  if (former && !allowRevision) throw new ApiError(400, '您已提交过答案')
  activity.answers = [...activity.answers.filter(one => one !== former), { userId, answer, time: now() }]
}

/** How many have answered, how well, and how often each option was chosen. */
export function summarize(db: Db, activity: Activity): QuizSummary {
  const { answers, name, type, option = [] } = activity
  const question = findQuestion(db, activity)
  const options = question?.options ?? option
  const isRight = (answer: string) => options.every(one => answer.includes(one.code!) === !!one.isRight)
  const rightCount = answers.filter(one => isRight(one.answer)).length
  return {
    name,
    type,
    total: listStudentIds(db, activity).length,
    submissionCount: answers.length,
    correctRate: question && answers.length ? Math.round((rightCount / answers.length) * 10_000) / 100 : 0,
    question: {
      ...question,
      options: options.map(one => ({
        ...one,
        count: answers.filter(({ answer }) => answer.includes(one.code!)).length,
      })),
    },
  }
}

/** Seconds since 1970, as the live hub counts them. */
export const describeTimes = (activity: Activity) => ({
  startTimestamp: activity.startTime ? Date.parse(activity.startTime) / 1000 : undefined,
  endTimestamp: activity.endTime ? Date.parse(activity.endTime) / 1000 : undefined,
  isEnded: getState(activity) === 'Finished',
})

const MESSAGES = {
  begin: { tool: 'ReceiveTeachingActivity', slide: 'ReceiveTaskCreate' },
  change: { tool: 'ReceiveTeachingActivityUpdate', slide: 'ReceiveTaskUpdate' },
  end: { tool: 'ReceiveTeachingActivityEnd', slide: 'ReceiveTaskEnd' },
}

/** Tells an activity's students over the live hub what has happened to it. */
export function tellStudents({ db, push }: Call, activity: Activity, what: keyof typeof MESSAGES) {
  const { id, name, type, lessonId } = activity
  const studentIds = listStudentIds(db, activity)
  const ids = lessonId ? { id, activityId: id } : { id, teachingActivityId: id, data: { id, name } }
  push(
    ({ hub, user, groups }) =>
      hub === '/signalr/livehub' &&
      studentIds.includes(user.id) &&
      (!lessonId || groups.has(`${lessonId}:all`)),
    MESSAGES[what][lessonId ? 'slide' : 'tool'],
    { ...ids, type, name, ...describeTimes(activity) },
  )
}
