import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { isOfficeFile } from '@/service/tables/isOfficeFile'
import { getFileExt } from '../fileExt'
import { canDownload, getTaskAction } from '../card/taskActions'

export type PanelKind = 'source' | 'work' | 'exam' | 'code'

/** What a panel lists, where it stands, and who looks at it. */
export interface PanelView {
  kind: PanelKind
  /** In the sheet over the text, not on a page of its own. */
  isInSheet: boolean
  isNarrow: boolean
  /** In the preparation mode, where one looks after a class instead of learning in it. */
  isPreparing: boolean
  isAuthor: boolean
  /** The book's teacher, and those who assist them. */
  isManager: boolean
  canGrade: boolean
  /** The class or its semester has ended. */
  isClosed: boolean
  userId?: Id
}

export interface CardAction {
  label: string
  does:
    | ('open' | 'download' | 'attachments')
    // how the class is with the task: its submissions, those that wait for grading, what was answered
    | ('classify' | 'marking' | 'record')
    | ('statistics' | 'remind')
  class?: 'soft' | 'soft-warning' | 'soft-grey'
  icon?: string
  /** Behind "更多". */
  isExtra?: boolean
}

const open = (label: string): CardAction => ({ label, does: 'open' })
const quiet = (label: string, does: CardAction['does']): CardAction => ({ label, does, class: 'soft-grey' })

/** The owner of a file may always have it back. */
const isOwnUpload = ({ userId, fromType }: TaskDetails, view: PanelView) =>
  view.isPreparing &&
  String(userId) === String(view.userId) &&
  fromType === (view.isAuthor ? 'fromAuthor' : 'fromTeacher')

/** Videos have their picture to tap, sounds their player. */
function listFileActions(item: TaskDetails, view: PanelView): CardAction[] {
  const { taskType, foreignUrl, attributes } = item
  const type = attributes?.type
  if (taskType === 'video' || type === 'video') return []
  if (type === 'reading' || foreignUrl) return [open('打开')]
  if (type === 'audio') return []
  const ext = getFileExt(item)
  if (ext === '.txt' && view.isInSheet) return [{ label: '打开', does: 'download' }]
  const isAllowed = canDownload(item, view.isPreparing ? '教师' : '学生') || isOwnUpload(item, view)
  return [...(isOfficeFile(ext) ? [open('预览')] : []), ...(isAllowed ? [quiet('下载', 'download')] : [])]
}

function listStudentActions(item: TaskDetails, view: PanelView): CardAction[] {
  const { taskType, taskSubType, files } = item
  const ownAction: CardAction = { ...getTaskAction(item), does: 'open' }
  if (view.kind === 'source') return taskType === 'video' ? [ownAction] : listFileActions(item, view)
  if (!taskType) return [open(view.kind === 'code' ? '打开' : '去做题')]
  const hasAttachments = taskSubType === 'code_program' && files?.length
  return [...(hasAttachments ? [quiet('下载', 'attachments')] : []), ownAction]
}

/** Practice that is handed in here, not on a page elsewhere. */
const isGraded = ({ taskSubType, foreignUrl }: TaskDetails) =>
  taskSubType !== 'code_h5' && !(taskSubType === 'code_program' && foreignUrl)

function listPaperManagement(item: TaskDetails, { kind, isInSheet, isNarrow, ...view }: PanelView) {
  const { taskType, isPublished, unreviewedCount = 0 } = item
  const actions: CardAction[] = []
  if (!taskType || !isInSheet) actions.push(quiet(isNarrow ? '答题记录' : '学员答题记录', 'record'))
  if (!isPublished || !view.canGrade) return actions
  actions.push({
    label: `${unreviewedCount}人待批`,
    does: 'marking',
    ...(!isNarrow && { icon: 'icon-view' }),
  })
  if (!isInSheet) return actions
  actions.push({ label: '查看统计详情', does: 'statistics', isExtra: true })
  if (kind === 'work' && !view.isClosed) actions.push({ label: '催交', does: 'remind', isExtra: true })
  return actions
}

function listTeacherActions(item: TaskDetails, view: PanelView): CardAction[] {
  const { taskType, isPublished } = item
  const isManaged = view.isManager && !!isPublished
  const isPaper = view.kind === 'work' || view.kind === 'exam'
  const actions: CardAction[] = []
  if (view.kind === 'source') actions.push(...listFileActions(item, view))
  if (isPaper && view.isManager && (isPublished || !taskType))
    actions.push(...listPaperManagement(item, view))
  if (view.kind === 'code' && taskType && isPublished && !view.isClosed && isGraded(item))
    actions.push(quiet('批阅', 'classify'))
  // a managed paper is looked at through its answers
  if (view.kind === 'code' || (isPaper && !isManaged)) actions.push(open('打开'))

  const isSummarized = isManaged && taskType && !view.isAuthor
  const summary = isPaper ? 'record' : 'classify'
  if (isSummarized && !actions.some(({ does }) => does === summary))
    actions.unshift(quiet('查看详情', summary))
  return actions
}

/** The buttons of a task's or resource's card in a side panel. */
export const listCardActions = (item: TaskDetails, view: PanelView) =>
  view.isPreparing ? listTeacherActions(item, view) : listStudentActions(item, view)
