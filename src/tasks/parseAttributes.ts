/*
 * Turns records as the server sends them into the form the client works with. The attributes are
 * parsed and tidied along with the numbers and empty values, and only from that cleaned record is
 * the picture chosen. `parseGroups` does the same for the items of each group.
 */
import type {
  BookTaskGroup,
  SentTask,
  SentTaskGroup,
  TaskAttributes,
  TaskDetails,
} from '@/service/api/taskRecords'
import { toList, toNumber } from '@/service/http/readForms'
import { parseJson } from '@/service/web/parseJson'
import { getFileExt } from './fileExt'

/** Pictures of files by extension. */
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
      // A file without an extension gets the picture for text; one with an unlisted extension,
      // such as .csv, gets none.
      return FILE_PICTURES[getFileExt(record) || '.txt']
    case 'paper':
      // A paper that has a `taskType` leaves the switch and is named by that type below, so an
      // exam's paper gives `exam`.
      if (!taskType) return 'work'
  }
  if (taskType === 'code') return getCodePicture(taskSubType)
  if (taskType === 'file') return foreignUrl ? 'html' : undefined
  return taskType === 'video' ? undefined : taskType
}

function readAttributes({ attributes }: SentTask) {
  // Unreadable JSON and the text `null` both become undefined.
  const read =
    typeof attributes === 'string'
      ? (parseJson<TaskAttributes | null>(attributes, null) ?? undefined)
      : attributes
  // `/a.mp4;/b.mp4` becomes a list of two addresses; a single address stays a text.
  if (typeof read?.url === 'string' && read.url.includes(';')) read.url = read.url.split(';')
  if (read?.cover === 'null') delete read.cover
  return read
}

/** The record as the client uses it: with its `attributes` read (missing when they can't be), and its picture named. */
export function parseAttributes(sent: SentTask): TaskDetails {
  // The cleaned values come after the spread so that they win over those sent.
  const record = {
    ...sent,
    attributes: readAttributes(sent),
    // what nobody has decided may also come as an empty text
    taskType: sent.taskType || undefined,
    snapshot: sent.snapshot === 'null' ? undefined : sent.snapshot,
    score: toNumber(sent.score),
    answerShow: toNumber(sent.answerShow),
    videoCompletePercent: toNumber(sent.videoCompletePercent),
    resourceId: sent.resourceId ?? sent.resourceid,
  }
  return { ...record, icon: findPicture(record) }
}

export const parseGroups = (groups: SentTaskGroup[]): BookTaskGroup[] =>
  groups.map(group => ({ ...group, items: toList<SentTask>(group).map(parseAttributes) }))
