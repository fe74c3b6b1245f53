import type { Id } from '../http/apiTypes'
import { toList, toNumber } from '../http/readForms'
import { parseJson } from '../web/parseJson'
import type { BookTaskGroup, TaskAttributes, TaskDetails } from './taskRecords'

/** A record as the platform sends it: `attributes` are JSON text as a rule. */
export type SentTask = Omit<TaskDetails, 'attributes' | 'itemId'> & {
  attributes?: string | TaskAttributes
  /** Another name of `resourceId`. */
  resourceid?: Id
}
export type SentTaskGroup = Omit<BookTaskGroup, 'items'> & { items: SentTask[] }

function readAttributes({ attributes }: SentTask) {
  const read =
    typeof attributes === 'string'
      ? (parseJson<TaskAttributes | null>(attributes, null) ?? undefined)
      : attributes
  if (typeof read?.url === 'string' && read.url.includes(';')) read.url = read.url.split(';')
  if (read?.cover === 'null') delete read.cover
  return read
}

/** The record of a task in the one form that screens know. `attributes` that can't be read are missing. */
export const readTask = (sent: SentTask): TaskDetails => ({
  ...sent,
  attributes: readAttributes(sent),
  // what nobody has decided may also come as an empty text
  taskType: sent.taskType || undefined,
  answerShow: sent.answerShow === 0 ? 0 : sent.answerShow || undefined,
  snapshot: sent.snapshot === 'null' ? undefined : sent.snapshot,
  score: toNumber(sent.score),
  videoCompletePercent: toNumber(sent.videoCompletePercent),
  resourceId: sent.resourceId ?? sent.resourceid,
  invalidMessage: sent.invalidMessage || (sent.isInvalid ? '该任务已失效' : undefined),
})

/** The same from a list that has the book's resources, too. What the platform numbers those by names no task. */
export function readItem(sent: SentTask): TaskDetails {
  const { id, ...record } = readTask(sent)
  return record.taskType ? { ...record, id } : { ...record, itemId: id }
}

export const readGroups = (groups: SentTaskGroup[] = [], read = readItem): BookTaskGroup[] =>
  groups.map(group => ({ ...group, items: toList<SentTask>(group).map(read) }))
