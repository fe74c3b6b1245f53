import { getExamResult, getExamSummaryById, getPaperExam } from '@/service/api/exams'
import type { AnswerSheetRecord, ExamPaper, QuestionAccuracy } from '@/service/api/paperRecords'
import type { PaperResult, TaskDetails } from '@/service/api/taskRecords'
import type { ApiResponse } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'
import { isPast } from '@/service/timing/isPast'
import { getResourceId } from '@/tasks/getTaskKey'
import { fetchOwnSheet } from '../paper/fetchOwnSheet'
import { getPaperId } from '../paper/paperIds'

export interface WorkProps {
  taskDetails: TaskDetails
  /** Shows what was answered last. */
  showLastAnswer?: boolean
  /** The sheet to read. */
  paperResult?: PaperResult
}

/** What a paper's screen begins with. */
export interface LoadedWork {
  paper?: ExamPaper
  /** What has been answered before. */
  sheet?: Partial<AnswerSheetRecord>
  canAnswer: boolean
  /** How the class has answered, for its teacher. */
  statistics?: QuestionAccuracy[]
}
/** Or why there is nothing to show. */
type Loading = Promise<LoadedWork | string>

const fail = (answer?: ApiResponse) => takeReason(answer, '获取失败，请关闭重试')

/** A group task that comes from the list of tasks, not from the teaching tools. */
const isGroupTask = ({ teachingActivityId, isTeachingActivity }: TaskDetails) =>
  !!teachingActivityId && !isTeachingActivity

/** Homework can be done until its deadline, whatever its sheet says, unless it has been handed in. */
function canGoOn(task: TaskDetails, { canRedo, finishTime }: AnswerSheetRecord) {
  const isOpen = task.taskType === 'work' && !isPast(task.endTime)
  return (isOpen && !(task.teachingActivityId ? finishTime : task.isCompleted)) || !!canRedo
}

async function loadPaper(task: TaskDetails, canAnswer = true): Loading {
  if (task.paper) return { paper: task.paper, canAnswer }
  const answer = await getPaperExam(getPaperId(task)!).catch(() => undefined)
  return answer?.status === 200 ? { paper: answer.data, canAnswer } : fail(answer)
}

/** What was answered to a paper, with its questions: a sheet may come without them. */
async function addPaper(task: TaskDetails, sheet: AnswerSheetRecord, canAnswer: boolean): Loading {
  const work = sheet.paper?.questionGroups?.length ? { paper: sheet.paper } : await loadPaper(task)
  return typeof work === 'string' ? work : { paper: work.paper, sheet, canAnswer }
}

async function loadOwnSheet(task: TaskDetails): Loading {
  const answer = await fetchOwnSheet(task).catch(() => undefined)
  if (answer?.status === 200 && answer.data) return addPaper(task, answer.data, canGoOn(task, answer.data))
  const hasNone = answer && [200, 404].includes(answer.status)
  return hasNone && isGroupTask(task) ? loadPaper(task) : fail(answer)
}

/** Somebody's sheet, which one only reads. Teachers see how the class has answered each question, too. */
async function loadSheet(task: TaskDetails, { resultId }: PaperResult): Loading {
  const { activityId, teachingActivityId, isMakeup, makeupExamId, originalTaskId, id = originalTaskId } = task
  const resourceId = getResourceId(task)
  const { roomId } = useGlobalStore()
  const isActivity = activityId || teachingActivityId
  const owner = isActivity
    ? { activityId: teachingActivityId ? undefined : activityId, teachingActivityId }
    : { id, resourceId, roomId: roomId ?? undefined }
  const summarized = isMakeup
    ? { taskId: originalTaskId, makeupExamId }
    : id
      ? { taskId: id }
      : { resourceId }
  const [summary, answer] = await Promise.all([
    isActivity ? undefined : getExamSummaryById({ ...summarized, roomId }).catch(() => undefined),
    getExamResult({ resultId, ...owner }).catch(() => undefined),
  ])
  if (answer?.status !== 200) return fail(answer)
  const statistics = summary?.status === 200 ? summary.data.results : []
  const work = await addPaper(task, answer.data, false)
  return typeof work === 'string' ? work : { ...work, statistics }
}

/** An exam of the running class. `canAnswer` says whether it takes answers, `isDone` that there are some. */
async function loadClassExam(task: TaskDetails, canAnswer: boolean, isDone: boolean): Loading {
  const own = isDone || !canAnswer ? await loadOwnSheet(task) : ''
  return typeof own === 'string' ? loadPaper(task, canAnswer) : { ...own, canAnswer }
}

/** Loads what fits the task: a given sheet, the user's own, or just the questions. */
export function fetchWork(
  { taskDetails: task, paperResult, showLastAnswer }: WorkProps,
  activity: { canAnswer: boolean; isDone: boolean },
): Loading {
  const { type, taskType, fromType, isCompleted, isPublished, endTime } = task
  if (paperResult?.resultId) return loadSheet(task, paperResult)
  if (type === 'exam') return loadClassExam(task, activity.canAnswer, activity.isDone)
  const isOver = showLastAnswer || isCompleted || isPast(endTime)
  const hasSheet = fromType === 'fromBook' || taskType === 'work' || isGroupTask(task)
  return hasSheet || (isOver && isPublished !== false) ? loadOwnSheet(task) : loadPaper(task)
}
