import { getBookTasks } from '@/service/api/books'
import { getBookPosts } from '@/service/api/discussions'
import type { BookTaskGroup, TaskDetails } from '@/service/api/taskRecords'
import { isArticleInChapterFilter } from '@/service/book/contents'
import type { Id } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'
import { getTaskProgress } from '../card/taskActions'
import { getFileExt } from '../fileExt'

/** A book's tasks and resources of some kinds by article, or the failure that keeps them away. */
export async function getBookTasksList(query: Parameters<typeof getBookTasks>[0]) {
  const request = query.taskType === 'post' ? getBookPosts : getBookTasks
  const answer = await request(query).catch(() => undefined)
  const failure = takeReason(answer)
  return { failure, groups: answer?.status === 200 ? answer.data : undefined }
}

/** What a list is narrowed by. Empty and 0 stand for everything. */
export interface TaskFilter {
  /** A chapter stands for all of its articles. */
  articleId?: Id | null
  fileExt?: string
  onlyTasks?: boolean
  /** 1: completed, 2: not completed. */
  statu?: number
  /** 1: the book's own, 2: its author's, 3: a teacher's. */
  source?: number
  /** 1: programming, 2: simulations, 3: works to hand in. */
  codeType?: number
}

const EXTENSIONS: Record<string, string[]> = {
  '.ppt': ['.ppt', '.pptx'],
  '.doc': ['.doc', '.docx', '.pdf'],
  '.mp4': ['.mp4', '.flv'],
  '.mp3': ['.mp3'],
}
const ORIGINS = ['', 'fromBook', 'fromAuthor', 'fromTeacher']
const CODE_TYPES = ['', 'code_program', 'code_h5', 'code_artifact']

function hasExtension(task: TaskDetails, filter: string) {
  const ext = getFileExt(task)
  if (filter === 'other') return !Object.values(EXTENSIONS).flat().includes(ext)
  return EXTENSIONS[filter]?.includes(ext) ?? true
}
const getCodeType = ({ taskSubType, attributes }: TaskDetails) =>
  [taskSubType, attributes?.subtype].find(type => type && type !== 'code_program') ?? 'code_program'

/** Copies of the groups with the items that pass all filters. Groups of other articles go, empty ones stay. */
export function filterTasks(filter: TaskFilter, groups: BookTaskGroup[]) {
  if (!Array.isArray(groups)) throw new Error('arr 参数必须是一个数组')
  const { articleId, fileExt, onlyTasks, statu, source, codeType } = filter
  const { contents } = useGlobalStore().bookInfo
  const isWanted = (task: TaskDetails) =>
    (!fileExt || hasExtension(task, fileExt)) &&
    (!onlyTasks || !!task.taskType) &&
    (!statu || getTaskProgress(task).isCompleted === (statu === 1)) &&
    (!source || task.fromType === ORIGINS[source]) &&
    (!codeType || getCodeType(task) === CODE_TYPES[codeType])
  return groups
    .filter(group => isArticleInChapterFilter(contents, articleId, group.articleId))
    .map(group => ({ ...group, items: group.items.filter(isWanted) }))
}
