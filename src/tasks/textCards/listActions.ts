import type { TaskDetails } from '@/service/api/taskRecords'
import { getFileExt } from '../fileExt'
import { canDownload, getTaskAction } from '../card/taskActions'

interface Viewer {
  isStudent: boolean
}
interface CardAction {
  label: string
  does: 'open' | 'download' | 'attachments'
  class?: 'soft' | 'soft-warning' | 'soft-grey'
}

const ARCHIVES = ['.zip', '.rar']

/** The buttons of a task's or resource's card. A sound has its player instead. */
export function listActions(record: TaskDetails, { isStudent }: Viewer): CardAction[] {
  const type = record.attributes?.type
  if (record.taskType) {
    const hasAttachments = type === 'code' && !!record.files?.length
    const attachments: CardAction = { label: '下载', does: 'attachments', class: 'soft-grey' }
    const own = isStudent ? getTaskAction(record) : { label: '查看' }
    return [...(hasAttachments ? [attachments] : []), { ...own, does: 'open' }]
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
  if (!ARCHIVES.includes(getFileExt(record))) actions.push({ label: '预览', does: 'open' })
  if (canDownload(record, isStudent ? '学生' : '教师'))
    actions.push({ label: '下载', does: 'download', class: 'soft-grey' })
  return actions
}
