import type { TaskDetails, TaskType } from '@/service/api/taskRecords'
import { getFileExt } from '../fileExt'
import { getTaskTypeDisplay } from '../taskType'

/** Pictures by name: our drawing, and the kind whose colours it has (class "kind-…"). */
const PICTURES: Record<string, [icon: string, kind: string]> = {
  text: ['icon-r-text', 'text'],
  post: ['icon-r-post', 'post'],
  work: ['icon-r-work', 'work'],
  exam: ['icon-r-exam', 'exam'],
  code: ['icon-l-code_program', 'code_program'],
  code_h5: ['icon-l-code_h5', 'code_h5'],
  code_artifact: ['icon-l-code_artifact', 'code_artifact'],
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
/** Their names by a file's extension. */
const FILE_PICTURES: Record<string, string> = {
  '.mp3': 'audio',
  '.mp4': 'video',
  '.jpg': 'jpg',
  '.jpeg': 'jpg',
  '.png': 'jpg',
  '.webp': 'jpg',
  '.gif': 'jpg',
  '.ppt': 'ppt',
  '.pptx': 'ppt',
  '.doc': 'doc',
  '.docx': 'doc',
  '.xls': 'xls',
  '.xlsx': 'xls',
  '.pdf': 'pdf',
  '.zip': 'zip',
  '.rar': 'zip',
  '.txt': 'txt',
  '.md': 'md',
  '.eps': 'eps',
}

const getCodePicture = (subtype?: string) =>
  subtype === 'code_h5' || subtype === 'code_artifact' ? subtype : 'code'

function findPicture(record: TaskDetails) {
  const { taskType, taskSubType, foreignUrl, attributes } = record
  switch (attributes?.type) {
    case 'video':
    case 'audio':
    case 'exam':
      return attributes.type
    case 'reading':
      return 'html'
    case 'code':
      return getCodePicture(attributes.subtype)
    case 'file':
      return FILE_PICTURES[getFileExt(record) || '.txt']
    case 'paper':
      if (!taskType) return 'work'
  }
  if (taskType === 'code') return getCodePicture(taskSubType)
  return taskType === 'file' && foreignUrl ? 'html' : taskType
}

/** What a resource in the text would be as a task. */
const TASK_TYPES: Record<string, TaskType> = { reading: 'file', paper: 'work' }

/** How a task or resource is shown: its picture, its colours, and the name and icon of its type if that has one. */
export function getTaskLook(record: TaskDetails) {
  const { taskType, taskSubType, attributes } = record
  const type = taskType ?? attributes?.type
  const [picture, kind] = PICTURES[findPicture(record) ?? ''] ?? ['icon-file', 'file']
  const { name, icon: typeIcon } = getTaskTypeDisplay({
    taskType: TASK_TYPES[type!] ?? (type as TaskType),
    taskSubType: taskSubType ?? attributes?.subtype ?? (taskType ? undefined : 'code_program'),
  })
  return { picture, kind, typeName: name, typeIcon }
}
