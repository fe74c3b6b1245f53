import { getTaskTypeDisplay } from '../taskType'
import type { TaskDetails, TaskType } from '@/service/api/taskRecords'

/** For each picture that `parseAttributes` names: our drawing, and the kind whose colours it has (class "kind-…"). */
const PICTURES: Record<string, [icon: string, kind: string]> = {
  text: ['icon-r-text', 'text'],
  post: ['icon-r-post', 'post'],
  work: ['icon-r-work', 'work'],
  exam: ['icon-r-exam', 'exam'],
  code: ['icon-l-code_program', 'code_program'],
  code_h5: ['icon-l-code_h5', 'code_h5'],
  code_artifact: ['icon-l-code_artifact', 'code_artifact'],
  source_play: ['icon-r-video', 'video'],
  video: ['icon-r-video', 'video'],
  audio: ['icon-disk', 'video'],
  html: ['icon-f-html', 'file'],
  jpg: ['icon-img', 'file'],
  eps: ['icon-f-eps', 'file'],
  ppt: ['icon-f-ppt', 'ppt'],
  doc: ['icon-f-doc', 'doc'],
  xls: ['icon-f-xls', 'xls'],
  pdf: ['icon-f-pdf', 'pdf'],
  zip: ['icon-f-zip', 'zip'],
  txt: ['icon-f-txt', 'txt'],
  md: ['icon-f-md', 'txt'],
}
/** What a resource in the text would be as a task. */
const TASK_TYPES: Record<string, TaskType> = { reading: 'file', paper: 'work' }

/** How a task or resource is shown: its picture, its colours, and the name and icon of its type if that has one. */
export function getTaskLook({ taskType, taskSubType, attributes, icon = '' }: TaskDetails) {
  const type = taskType ?? attributes?.type
  const [picture, kind] = PICTURES[icon] ?? ['icon-file', type === 'video' ? 'video' : 'file']
  const { name, icon: typeIcon } = getTaskTypeDisplay({
    taskType: TASK_TYPES[type!] ?? (type as TaskType),
    taskSubType: taskSubType ?? attributes?.subtype ?? (taskType ? undefined : 'code_program'),
  })
  return { picture, kind, typeName: name, typeIcon }
}
