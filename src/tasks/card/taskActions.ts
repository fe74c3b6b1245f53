import type { TaskDetails } from '@/service/api/taskRecords'
import { isPast } from '@/service/timing/isPast'
import { getFileExt } from '../fileExt'

/** Office files are for those whom their owner allows; whatever can't be shown in the page is for everybody. */
const RESTRICTED = ['.doc', '.docx', '.pdf', '.ppt', '.pptx', '.xls', '.xlsx']

export const canDownload = (record: TaskDetails, role: '学生' | '教师') =>
  !!record.downloadType?.includes(role) || !RESTRICTED.includes(getFileExt(record))

type TaskState = Pick<TaskDetails, 'isCompleted' | 'taskStatus' | 'endTime'>

/** How far a student is with a task. Work that was sent back isn't done; it can be done again as long as there is time. */
export function getTaskProgress({ isCompleted, taskStatus, endTime }: TaskState) {
  const isExpired = isPast(endTime)
  const isSentBack = taskStatus === '待重做'
  return { isExpired, isToRedo: isSentBack && !isExpired, isCompleted: !!isCompleted && !isSentBack }
}

/** The one button of a student's task: its label and the class of its colours. */
export function getTaskAction(task: TaskState) {
  const { isCompleted, isExpired, isToRedo } = getTaskProgress(task)
  if (isToRedo) return { label: '待重做', class: 'soft-warning' } as const
  if (isCompleted || isExpired) return { label: '查阅', class: 'soft-grey' } as const
  return { label: '去完成', class: 'soft' } as const
}
