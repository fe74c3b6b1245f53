import type {
  QuestionRecord,
  QuizSummary,
  TeachingActivityForm,
  WrittenText,
} from '../../src/service/api/activityRecords.ts'
import type { GroupTaskForm } from '../../src/service/api/teamTasks.ts'
import type { TeachingTeamPermission } from '../../src/service/permissions/teachingTeam.ts'
import type { Db } from '../db.ts'
import { ApiError, type Surroundings } from '../route.ts'
import { escapeXml } from '../drawings/svg.ts'
import type { Account } from '../seed/accounts.ts'
import type { Activity } from '../seed/activities.ts'
import { checkStaff, isStaff } from './bookRoles.ts'
import { findRoom, isRoomEnded } from './classes.ts'
import { isOver, isPast, now, toTimeText } from './dates.ts'
import { sendMessage } from './messages.ts'
import { toPlainText } from './toPlainText.ts'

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

/** An activity for whoever looks after its class, or for those with a right there. */
export function findTaughtActivity(db: Db, user: Account, id: unknown, right?: TeachingTeamPermission) {
  const activity = findActivity(db, id)
  checkStaff(db, user, getClass(activity), right)
  return activity
}

/** An activity for whoever may change, start and end it. */
export const findOwnActivity = (db: Db, user: Account, id: unknown) =>
  findTaughtActivity(db, user, id, findActivity(db, id).lessonId ? 'UseCourseware' : 'ManageToolbar')

/** What has been done in a lesson. */
export const listOfLesson = ({ activities }: Db, lesson: { id: number }) =>
  activities.filter(({ lessonId }) => lessonId === lesson.id)

export const describeItem = ({ id, name, type }: Activity) => ({ id, name, type })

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

/** What is written on slides comes as HTML in `raw`, and as plain text in `html`. */
function toSlideText(text?: string | WrittenText | null): WrittenText {
  const written = typeof text === 'object' ? (text?.html ?? text?.raw ?? '') : (text ?? '')
  const raw = written.startsWith('<') ? written : `<p>${escapeXml(written)}</p>`
  return { raw, html: toPlainText(raw) }
}
export const toSlideQuestion = ({ title, options = [], ...question }: QuestionRecord): QuestionRecord => ({
  ...question,
  title: toSlideText(title),
  options: options.map(option => ({ ...option, content: toSlideText(option.content) })),
})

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

/** Refuses answers that don't count any more. A second one does where the teacher allows it. */
export function checkTaking(activity: Activity, userId: number) {
  const { startTime, endTime, allowRevision } = activity
  if (!startTime || (endTime && isOver(endTime))) throw new ApiError(400, '活动已结束，无法提交')
  if (findAnswer(activity, userId) && !allowRevision) throw new ApiError(400, '您已提交过答案')
}

/** Keeps a student's answer. */
export function takeAnswer(activity: Activity, userId: number, answer: string) {
  checkTaking(activity, userId)
  const others = activity.answers.filter(one => one.userId !== userId)
  activity.answers = [...others, { userId, answer, time: now() }]
}

/** How many have answered, how well, and how often each option was chosen. */
export function summarize(db: Db, activity: Activity): QuizSummary {
  const { name, type, option = [] } = activity
  const studentIds = listStudentIds(db, activity)
  const answers = activity.answers.filter(({ userId }) => studentIds.includes(userId)) // some have left since
  const question = findQuestion(db, activity)
  const options = question?.options ?? option
  const isRight = (answer: string) => options.every(one => answer.includes(one.code!) === !!one.isRight)
  const rightCount = answers.filter(one => isRight(one.answer)).length
  return {
    name,
    type,
    total: studentIds.length,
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

/** The ends of which students have heard. */
const toldEnds = new WeakMap<Activity, string | undefined>()

/** Group tasks are written about to each group. */
function writeToClasses(db: Db, { id, name, type, roomIds }: Activity) {
  const notificationType = type === 'attendance' ? '教学签到' : '随堂测'
  for (const room of roomIds.map(roomId => findRoom(db, roomId)))
    sendMessage(db, room, room.studentIds, { type, notificationType, teachingActivityId: id, name })
}

/** Tells an activity's students over the live hub what has happened to it. */
export function tellStudents({ db, push }: Surroundings, activity: Activity, what: keyof typeof MESSAGES) {
  const { id, name, type, lessonId } = activity
  if (what === 'end') toldEnds.set(activity, activity.endTime)
  const studentIds = listStudentIds(db, activity)
  if (what === 'begin' && !lessonId && type !== 'teamTask') writeToClasses(db, activity)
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

/** Ends an activity for all who take part in it. */
export function endNow(surroundings: Surroundings, activity: Activity, endTime = now()) {
  activity.endTime = endTime
  tellStudents(surroundings, activity, 'end')
}

/** Tells the students of what has ended by itself since a moment, in ms. */
export function tellEnds(surroundings: Surroundings, since: number) {
  for (const activity of surroundings.db.activities) {
    const { endTime } = activity
    const isNew = endTime && Date.parse(endTime) > since && toldEnds.get(activity) !== endTime
    if (isNew && isPast(endTime)) tellStudents(surroundings, activity, 'end')
  }
}
