import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskTypeInfo } from '@/service/tables/taskTypes'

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
const CODE_TYPES = {
  code_program: '编程实训',
  code_h5: '虚拟仿真',
  code_artifact: '上传作品',
}

/** How a task or resource is shown: its picture, its colours, and the name and icon of its type if that has one. */
export function getTaskLook({ taskType, taskSubType, attributes, icon = '' }: TaskDetails) {
  const type = taskType ?? attributes?.type
  const [picture, kind] = PICTURES[icon] ?? ['icon-file', type === 'video' ? 'video' : 'file']
  if (type === 'code') {
    const subtype = taskSubType ?? attributes?.subtype ?? 'code_program'
    return { picture, kind, typeName: CODE_TYPES[subtype], typeIcon: `icon-l-${subtype}` }
  }
  const row = getTaskTypeInfo({ reading: 'file', paper: 'work' }[type as string] ?? type, 'task')
  return { picture, kind, typeName: row?.name, typeIcon: row?.icon }
}
