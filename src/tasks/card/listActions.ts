/*
 * Works out a card's buttons as plain data: a label, what a tap does and a class for the colours.
 * A record with a taskType gets its main button from the viewer's role and progress. Any other
 * record is a resource, judged by the type in its attributes and, failing that, by its file
 * extension.
 */
import type { TaskDetails } from '@/service/api/taskRecords'
import { getFileExt } from '../fileExt'

interface Viewer {
  isStudent: boolean
}
/** What a student has to do with a task. */
interface Progress {
  isCompleted: boolean
  isToRedo: boolean
  isExpired: boolean
}
interface CardAction {
  label: string
  does: 'open' | 'download' | 'attachments'
  class?: 'soft-warning' | 'soft-grey'
}

const RESTRICTED = ['.doc', '.docx', '.pdf', '.ppt', '.pptx', '.xls', '.xlsx']
const ARCHIVES = ['.zip', '.rar']

/**
 * The owner's permission matters just for the restricted extensions: without a downloadType a .pdf
 * is refused, while a .png may still be downloaded.
 */
function canDownload(record: TaskDetails, { isStudent }: Viewer) {
  const isAllowed = record.downloadType?.includes(isStudent ? '学生' : '教师')
  return isAllowed || !RESTRICTED.includes(getFileExt(record))
}

function getTaskAction({ isStudent }: Viewer, { isCompleted, isToRedo, isExpired }: Progress): CardAction {
  if (!isStudent) return { label: '查看', does: 'open' }
  // Work that was sent back but has expired passes this line and ends as 查阅 below.
  if (isToRedo && !isExpired) return { label: '待重做', does: 'open', class: 'soft-warning' }
  if (isCompleted || isExpired) return { label: '查阅', does: 'open', class: 'soft-grey' }
  return { label: '去完成', does: 'open' }
}

/** The buttons of a task's or resource's card. A sound has its player instead. */
export function listActions(record: TaskDetails, viewer: Viewer, progress: Progress): CardAction[] {
  const type = record.attributes?.type
  if (record.taskType) {
    const hasAttachments = type === 'code' && !!record.files?.length
    const attachments: CardAction = { label: '下载', does: 'attachments', class: 'soft-grey' }
    return [...(hasAttachments ? [attachments] : []), getTaskAction(viewer, progress)]
  }
  switch (type) {
    case 'audio':
      return []
    case 'paper':
      return [{ label: '去做题', does: 'open' }]
    case 'code':
    case 'reading':
    case 'video':
      return [{ label: '打开', does: 'open' }]
  }
  const actions: CardAction[] = []
  // A .zip is left with 下载 alone, and a .pdf that the viewer may not download with 预览 alone.
  if (!ARCHIVES.includes(getFileExt(record))) actions.push({ label: '预览', does: 'open' })
  if (canDownload(record, viewer)) actions.push({ label: '下载', does: 'download', class: 'soft-grey' })
  return actions
}
