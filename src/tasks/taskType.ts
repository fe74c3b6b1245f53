import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskTypeInfo } from '@/service/tables/taskTypes'
import { getFileExt } from './fileExt'

/** By `taskType`. Files have the colours of their formats. */
export const TASK_TYPE_COLORS: Record<string, string> = {
  text: '#0082DC',
  video: '#0097E0',
  code: '#E97D38',
  post: '#804eb7',
  work: '#0aaa8c',
  exam: '#38A42E',
}
const OTHER_COLOR = '#9c9c9c'

/** By `taskSubType` of a code exercise. */
export const CODE_SUBTYPE_STYLES: Record<string, { name: string; icon: string; color: string }> = {
  code_program: { name: '编程实训', icon: 'icon-l-code_program', color: '#E37D17' },
  code_h5: { name: '虚拟仿真', icon: 'icon-l-code_h5', color: '#B90E55' },
  code_artifact: { name: '上传作品', icon: 'icon-l-code_artifact', color: '#852C70' },
}

/** By extension in lower case, without its point. */
export const FILE_EXT_COLORS: Record<string, string> = {
  ppt: '#DC5017',
  pptx: '#DC5017',
  doc: '#004BA0',
  docx: '#004BA0',
  xls: '#5FAE4E',
  xlsx: '#5FAE4E',
  pdf: '#B90E0F',
  zip: '#35495D',
  txt: '#0096B4',
  default: '#0078b4',
}

export interface GradingMenuEntry {
  id: string
  label: string
  /** Only for who may still grade the class. */
  requireCanGrade?: boolean
  /** Shown in its place. */
  children?: GradingMenuEntry[]
}
/** What a teacher can have graded anew. */
export const GRADING_MENU: GradingMenuEntry[] = [
  {
    id: 'regrade',
    label: '一键重批',
    children: [
      { id: 'regrade-start', label: '重批客观题', requireCanGrade: true },
      { id: 'regrade-list', label: '重批记录' },
    ],
  },
]

function getColor(task: TaskDetails) {
  const { taskType = '' } = task
  if (taskType !== 'file') return TASK_TYPE_COLORS[taskType] ?? OTHER_COLOR
  return FILE_EXT_COLORS[getFileExt(task).slice(1)] ?? FILE_EXT_COLORS.default!
}

/** The label, icon and colour under which lists show a task. A type that no table knows has no name. */
export function getTaskTypeDisplay(
  task: TaskDetails,
  iconPrefix = 'icon-r-',
): { name?: string; icon: string; color: string } {
  const { taskType, taskSubType = '' } = task
  return (
    (taskType === 'code' && CODE_SUBTYPE_STYLES[taskSubType]) || {
      name: getTaskTypeInfo(taskType),
      icon: iconPrefix + (taskType === 'file' ? 'source' : taskType),
      color: getColor(task),
    }
  )
}
