import type { TaskDetails } from '@/service/api/taskRecords'
import type { TaskDialogName } from '@/service/areaPorts'

interface Situation {
  task: TaskDetails
  /** The task is an activity of the live classroom. */
  isClassroom: boolean
  /** Name of the current route. */
  route: string
}

/** Teachers look at exams there as at any paper. */
const isPreparing = (route: string) => route.startsWith('Prepare')
/** On every page of the book, as phones have its lists on each, and from the messages about it. */
const isInBook = (route: string) => /^(Reader|Prepare|ClassNotification$)/.test(route)

function isPaperShown({ task, route }: Situation) {
  const { taskType = '', attributes } = task
  const isGroupWork = taskType === 'work' && task.isTask && task.teachingActivityId && 'groupId' in task
  return (
    isGroupWork ||
    (isInBook(route) && (attributes?.type === 'paper' || ['work', 'reviewed'].includes(taskType))) ||
    (isPreparing(route) && taskType === 'exam')
  )
}

const isExamShown = ({ task, isClassroom, route }: Situation) =>
  (task.taskType === 'exam' && !isPreparing(route)) || (isClassroom && task.type === 'exam')

/** Which dialogs show the open task: one as a rule, none where the task can't be worked on. */
export function chooseDialogs(situation: Situation) {
  const { task, isClassroom } = situation
  const { taskType, taskSubType, attributes } = task
  const isExam = isExamShown(situation)
  const rows: [TaskDialogName, unknown][] = [
    // an exam's questions wait behind its rules; any other paper is simply there
    ['ReaderPaperDialog', !isExam && isPaperShown(situation)],
    ['ReaderExamDialog', isExam],
    ['ReaderFileDialog', attributes?.type === 'file'],
    ['ReaderRecommendDialog', attributes?.type === 'reading'],
    ['DiscussDialog', taskType === 'post' || (isClassroom && task.type === 'post')],
    ['ArtifactDialog', taskType === 'code' && taskSubType === 'code_artifact'],
    ['H5CodeDialog', (taskType === 'code' && taskSubType === 'code_h5') || attributes?.subtype === 'code_h5'],
  ]
  return rows.filter(([, isShown]) => isShown).map(([name]) => name)
}
