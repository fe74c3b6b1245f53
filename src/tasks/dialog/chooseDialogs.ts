import type { TaskDetails } from '@/service/api/taskRecords'
import type { TaskDialogName } from '@/service/areaPorts'

interface Situation {
  task: TaskDetails
  /** The task is an activity of the live classroom. */
  isClassroom: boolean
  /** Name of the current route. */
  route: string
  /** The reader's open side panel. */
  menu: string
}

const PREPARING = ['PrepareRead', 'PrepareWork', 'PrepareExam']
const LEARNING = ['ReaderRead', 'ClassNotification', 'ReaderClassRoom']

function isPaperShown({ task, route, menu }: Situation) {
  const hasPaper = task.attributes?.type === 'paper'
  const isWork = task.taskType === 'work'
  const isGroupWork = isWork && task.isTask && task.teachingActivityId && 'groupId' in task
  const isOfBook = task.fromType === 'fromBook' && !task.isTask
  return (
    (PREPARING.includes(route) && (hasPaper || task.taskType === 'reviewed')) ||
    (LEARNING.includes(route) && isWork) ||
    isGroupWork ||
    (route === 'ReaderRead' && hasPaper && isOfBook) ||
    (route === 'ReaderExam' && !task.articleId) ||
    (hasPaper && (route === 'ReaderWork' || menu === 'workMenu'))
  )
}

function isExamShown({ task, isClassroom, route, menu }: Situation) {
  const isTeaching = ['PrepareExam', 'PrepareRead'].includes(route)
  return (
    (task.taskType === 'exam' && !isTeaching) ||
    (menu === 'examMenu' && route === 'ReaderRead' && task.attributes?.type === 'paper') ||
    (isClassroom && task.type === 'exam')
  )
}

/** Which dialogs show the open task: one as a rule, none where the task can't be worked on. */
export function chooseDialogs(situation: Situation) {
  const { task, isClassroom } = situation
  const { taskType, taskSubType, attributes } = task
  const isExam = isExamShown(situation)
  const isPaper = isPaperShown(situation)
  // an exam's questions wait behind its rules; any other paper is simply there
  const isPaperOfExam = [taskType, task.type].includes('exam')
  const rows: [TaskDialogName, unknown][] = [
    ['ReaderPaperDialog', isPaper && !(isExam && isPaperOfExam)],
    ['ReaderExamDialog', isExam && !(isPaper && !isPaperOfExam)],
    ['ReaderFileDialog', attributes?.type === 'file'],
    ['ReaderRecommendDialog', attributes?.type === 'reading'],
    ['DiscussDialog', taskType === 'post' || (isClassroom && task.type === 'post')],
    ['ArtifactDialog', taskType === 'code' && taskSubType === 'code_artifact'],
    ['H5CodeDialog', (taskType === 'code' && taskSubType === 'code_h5') || attributes?.subtype === 'code_h5'],
  ]
  return rows.filter(([, isShown]) => isShown).map(([name]) => name)
}
