import type { SentTask, SentTaskGroup } from '../../src/service/api/readTask.ts'
import type { TaskAttributes } from '../../src/service/api/taskRecords.ts'
import type { Article } from './articles.ts'
import type { Db } from '../db.ts'
import { completeAddresses } from './files.ts'
import { findProgress, isDone, listProgress, listVisibleTasks } from './progress.ts'
import type { Call } from '../route.ts'
import { findPublication, isPublished, listTasksOfArticle, taskTypes, type Task, type View } from './tasks.ts'

type Details = Omit<SentTask, 'id' | 'articleId'>

/** Papers, samples and files go by different keys. */
function getFileKey({ type, url, resourceid }: TaskAttributes) {
  if (type === 'file') return String(url).replace('/files/', '')
  return resourceid === undefined ? undefined : String(resourceid)
}

/** What a card needs of something in the text, or of what a task hands out. */
const describeResource = (call: Call, attributes: TaskAttributes): Details => ({
  name: attributes.name,
  resourceId: attributes.resourceid,
  fileExt: attributes.ext,
  downloadType: '学生, 教师',
  coverKey: attributes.subtype && attributes.cover?.replace('/files/', ''),
  fileKey: getFileKey(attributes),
  attributes: completeAddresses(call, JSON.stringify(attributes)),
})

/** A simulation's page reports by its task's id. */
const addTaskId = (attributes: TaskAttributes, taskId: number) => {
  const [page, rest = ''] = String(attributes.url).split('#')
  return { ...attributes, url: `${page}?taskId=${taskId}${rest && `#${rest}`}` }
}

function describeProgress(db: Db, task: Task, { isTeaching, room, visitor }: View): Details {
  if (!room) return {}
  if (isTeaching) {
    const all = listProgress(db, task, room).map(({ progress }) => progress)
    return {
      studentCount: all.length,
      studentCompleteCount: all.filter(isDone).length,
      unreviewedCount: all.filter(progress => progress?.review === 'unreview').length,
    }
  }
  const own = findProgress(db, { taskId: task.id, roomId: room.id, userId: visitor?.id })
  return {
    isCompleted: isDone(own),
    isComplete: isDone(own),
    taskStatus: own?.review === 'reject' ? '待重做' : own?.review === 'reviewed' ? '已批阅' : undefined,
    reason: own?.reason,
    completeCount: own?.runs ?? 0,
    score: own?.score,
    videoCompletePercent: own?.videoPercent ?? 0,
    ...(own?.endTime && { endTime: own.endTime }),
  }
}

export function describeTask(
  call: Call,
  task: Task,
  view: View,
): SentTask & { id: number; articleId: number } {
  const { attributes, foreignUrl, ...rest } = task
  const publication = findPublication(call.db, task.id, view.room?.id)
  const { startTime, endTime } = publication ?? {}
  const isSimulation = task.taskSubType === 'code_h5'
  return {
    ...(attributes && describeResource(call, isSimulation ? addTaskId(attributes, task.id) : attributes)),
    ...rest,
    ...{ examMinutes: undefined }, // the platform tells it when the exam begins
    ...(task.postId && { description: call.db.posts.find(({ id }) => id === task.postId)?.body }),
    ...(foreignUrl && { foreignUrl: new URL(foreignUrl, call.url.origin).href }),
    isInvalid: !!task.invalidMessage,
    isObjective: null,
    // of how their class gets it students hear the times; with nulls for what was cleared
    ...((view.isTeaching
      ? { ...publication, isPublished: isPublished(publication) }
      : { startTime, endTime }) as Details),
    ...describeProgress(call.db, task, view),
  }
}

/** What an article offers: its tasks, and what its text embeds beside them. */
export function listItems(call: Call, article: Article, view: View): SentTask[] {
  const tasks = listVisibleTasks(call.db, listTasksOfArticle(call.db, article), view).filter(
    ({ id, fromType }) => fromType !== 'fromBook' || isPublished(findPublication(call.db, id, view.room?.id)),
  )
  const plain = article.resources
    .map((one, index) => ({ ...one, id: String(article.id * 100 + 99 - index) })) // no task's
    .filter(one => tasks.every(task => task.attributes !== one.attributes))
  const getOrder = ({ blockId }: SentTask) => article.blocks.findIndex(({ id }) => id === blockId)
  return [
    ...tasks.map(task => ({
      ...describeTask(call, task, view),
      ...(task.isMakeup && { id: undefined }), // it goes by the exam that it repeats
    })),
    ...plain.map(({ id, blockId, attributes }) => ({
      ...describeResource(call, attributes),
      ...({ id, articleId: article.id, blockId, fromType: 'fromBook' } as const),
    })),
  ].sort((a, b) => getOrder(a) - getOrder(b))
}

/** The kind of list that shows an item: a task's own, or that of the task it could become. */
function getKind({ taskType, attributes }: SentTask) {
  const { type = '' } = JSON.parse(String(attributes ?? '{}')) as TaskAttributes
  return taskType ?? taskTypes[type] ?? type
}

/** A book's tasks and resources of some kinds, by article in reading order. */
export function groupItems(call: Call, articles: Article[], view: View, kinds: string[]): SentTaskGroup[] {
  return articles
    .map(article => ({
      articleId: article.id,
      articleName: article.name,
      items: listItems(call, article, view).filter(item => kinds.includes(getKind(item))),
    }))
    .filter(({ items }) => items.length)
}

/** How much a reader finds of each kind: as many as the lists of that kind show. */
export function countItems(call: Call, articles: Article[], view: View) {
  const items = articles.flatMap(article => listItems(call, article, view))
  const counts = { file: 0, video: 0, audio: 0, work: 0, code: 0, post: 0, exam: 0 }
  for (const item of items) {
    const kind = getKind(item) as keyof typeof counts
    if (kind in counts) counts[kind]++
  }
  return { ...counts, taskCount: items.filter(({ taskType }) => taskType).length }
}
