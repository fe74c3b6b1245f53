import type { BookTaskGroup, TaskAttributes, TaskDetails } from '@/service/api/taskRecords'
import { parseJson } from '@/service/web/parseJson'
import { getFileExt } from './fileExt'

/** Pictures of files by extension. */
const FILE_PICTURES: Record<string, string> = {
  ...{ '.mp3': 'audio', '.mp4': 'video' },
  ...{ '.jpg': 'jpg', '.jpeg': 'jpg', '.png': 'jpg', '.webp': 'jpg', '.gif': 'jpg' },
  ...{ '.ppt': 'ppt', '.pptx': 'ppt', '.doc': 'doc', '.docx': 'doc', '.xls': 'xls', '.xlsx': 'xls' },
  ...{ '.pdf': 'pdf', '.zip': 'zip', '.rar': 'zip', '.txt': 'txt', '.md': 'md', '.eps': 'eps' },
}

const getCodePicture = (subtype?: string) =>
  subtype === 'code_h5' || subtype === 'code_artifact' ? subtype : 'code'

/** Name of the picture that a card shows; videos show their cover instead. */
function findPicture(record: TaskDetails) {
  const { taskType, taskSubType, foreignUrl, attributes } = record
  switch (attributes?.type) {
    case 'video':
      return 'source_play'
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
  if (taskType === 'file') return foreignUrl ? 'html' : undefined
  return taskType === 'video' ? undefined : taskType
}

function parseRecord(record: TaskDetails) {
  const { attributes } = record as { attributes?: unknown }
  if (typeof attributes === 'string') {
    const parsed = parseJson<TaskAttributes | undefined>(attributes, undefined)
    if (!parsed) return
    if (typeof parsed.url === 'string' && parsed.url.includes(';')) parsed.url = parsed.url.split(';')
    record.attributes = parsed
  }
  record.icon = findPicture(record) ?? record.icon
}

/**
 * Reads the `attributes` of a record as the server sends them, as JSON text, and names its picture. A record whose text
 * can't be read stays as it is. Returns its argument.
 */
export function parseAttributes<T extends TaskDetails | BookTaskGroup[]>(records: T) {
  if (Array.isArray(records)) for (const { items } of records) items.forEach(parseRecord)
  else parseRecord(records)
  return records
}
