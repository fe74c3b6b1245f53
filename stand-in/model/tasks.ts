import type { TaskSettings } from '../../src/service/api/tasks.ts'
import type { TaskAttributes, TaskFile, TaskSubType, TaskType } from '../../src/service/api/taskRecords.ts'
import { findArticle, listArticles, type Article } from './articles.ts'
import { isStaff } from './bookRoles.ts'
import { findRoom, findSemester } from './classes.ts'
import { isPast, now } from './dates.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Publication } from '../seed/classwork.ts'
import { findBook } from './books.ts'

/** Something that a class can be set: taken from the text, or made by an author or a teacher. */
export interface Task {
  /** The article's id and two digits: 123202 stands in 3.2 of book 12. Those from 50 on were made by somebody. */
  id: number
  articleId: number
  /** Where its card stands; of a reading task the first block of its range. */
  blockId: string
  endBlockId?: string
  fromType: 'fromBook' | 'fromAuthor' | 'fromTeacher'
  userId?: number
  createTime?: string
  taskType: TaskType
  taskSubType?: TaskSubType
  name: string
  description?: string
  attributes?: TaskAttributes
  /** Attachments. */
  files?: TaskFile[]
  /** Works to hand in. */
  artifacts?: { id: number; name: string; description: string; files: TaskFile[] }[]
  postId?: number
  foreignUrl?: string
  /** Who may download an office file. */
  downloadType?: '学生' | '教师' | '学生, 教师'
  /** Why it can't be opened any more. */
  invalidMessage?: string
  /** Of an exam: so long everybody has, from beginning it. Otherwise all end together. */
  examMinutes?: number
  /** Of a make-up exam. */
  isMakeup?: boolean
  originalTaskId?: number
  makeupExamId?: number
}

/** The kinds of tasks that things in a text can become. Sounds, terms and galleries stay what they are. */
export const taskTypes: Record<string, TaskType | undefined> = {
  video: 'video',
  file: 'file',
  reading: 'file',
  code: 'code',
  paper: 'work',
}

const getArticleId = (taskId: number) => Math.floor(taskId / 100)

/** An article's tasks in the order of the text, published or not. */
export function listTasksOfArticle(
  { tasks }: { tasks: Task[] },
  { id: articleId, blocks, resources }: Article,
): Task[] {
  const embedded = resources.flatMap(({ blockId, attributes }, index): Task | [] => {
    const taskType = taskTypes[attributes.type!]
    if (!taskType) return []
    return {
      id: articleId * 100 + index + 1,
      articleId,
      blockId,
      fromType: 'fromBook',
      taskType,
      name: attributes.name!,
      attributes,
      taskSubType: taskType === 'code' ? (attributes.subtype ?? 'code_program') : undefined,
    }
  })
  const getOrder = ({ blockId }: Task) => blocks.findIndex(({ id }) => id === blockId)
  return [...tasks.filter(task => task.articleId === articleId), ...embedded].sort(
    (a, b) => getOrder(a) - getOrder(b),
  )
}

export const listTasksOfBook = (db: Db, bookId: number) =>
  listArticles(db, findBook(db, bookId)).flatMap(article => listTasksOfArticle(db, article))

export function findTask(db: Db, id: unknown) {
  const taskId = Number(id)
  const article = taskId > 99 && findArticle(db, getArticleId(taskId))
  const task = article && listTasksOfArticle(db, article).find(one => one.id === taskId)
  if (!task) throw new ApiError(400, '任务不存在或已撤回')
  return { ...task, bookId: article.bookId }
}

export const findPublication = ({ publications }: Db, taskId: number, roomId?: number) =>
  publications.find(one => one.taskId === taskId && one.roomId === roomId)

/** Sets a new class what the book's author has set, and one for trying the book out also all that its text holds. */
export function publishBook(db: Db, roomId: number) {
  const { bookId, isDemo } = findSemester(db, findRoom(db, roomId).semesterId)
  for (const { id: taskId, fromType } of listTasksOfBook(db, bookId)) {
    const own = findPublication(db, taskId)
    if (own ?? (isDemo && fromType === 'fromBook'))
      db.publications.push({ publishTime: now(), ...own, taskId, roomId })
  }
}

/** With timed publishing a class gets its task later. */
export const isPublished = (publication: Pick<Publication, 'publishTime'> | undefined) =>
  !!publication?.publishTime && isPast(publication.publishTime)

function replacePublication(db: Db, publication: Publication) {
  const { taskId, roomId } = publication
  const others = db.publications.filter(one => one.taskId !== taskId || one.roomId !== roomId)
  db.publications = [...others, publication]
}

/** Sets a class a task, or withdraws it. Without a class it is the author who does so, for the book. */
export function publishTask(
  db: Db,
  { id: taskId, taskType }: Task,
  roomId: number | undefined,
  isNow: boolean,
) {
  const known = findPublication(db, taskId, roomId)
  replacePublication(db, {
    ...(taskType === 'work' && { answerShow: 2 }),
    ...known,
    taskId,
    roomId,
    isTimed: false,
    publishTime: isNow ? now() : null,
  })
}

/** Replaces all that was said about how a class gets a task. */
export function changeSettings(
  db: Db,
  taskId: number,
  roomId: number | undefined,
  settings: Omit<TaskSettings, 'taskId' | 'roomIds'>,
) {
  const known = findPublication(db, taskId, roomId)
  const { isTimed = false, publishTime = null } = isPublished(known) ? known! : settings
  replacePublication(db, { ...settings, taskId, roomId, isTimed, publishTime })
}

/** Whose tasks a call is about: those of a class for its students, or for who teaches it ("prepare"). */
export function readView(db: Db, bookId: number, query: URLSearchParams, visitor: Account | undefined) {
  const roomId = Number(query.get('roomId')) || undefined
  const isStaffView = query.get('from') === 'prepare'
  const isTeaching = isStaff(db, visitor, { bookId, roomId })
  if (isStaffView && !isTeaching) throw new ApiError(403, '您没有操作权限')
  const room = roomId ? findRoom(db, roomId) : undefined
  const isIn = isTeaching || (!!visitor && !!room?.studentIds.includes(visitor.id))
  return { isStaffView, isTeaching, visitor, room: isIn ? room : undefined }
}
export type View = ReturnType<typeof readView>
