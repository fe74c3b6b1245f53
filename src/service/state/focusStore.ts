import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { checkSemesterIsEnded } from '../api/semesters'
import { getTasksOfBook, type TaskTree, type TaskTreeNode, type TreeTask } from '../api/tasks'
import { applyCompletion, type TaskReport } from '../book/applyCompletion'
import type { Id } from '../http/apiTypes'
import { takeReason } from '../http/failures'
import type { TaskTypeInfo } from '../tables/taskTypes'
import { useGlobalStore } from './globalStore'
import { persist } from './persist'

interface Foldable {
  /** Unfolded. */
  status: boolean
  /** Position among its siblings. */
  rank: number
}
export type ArticleTasks = Required<TaskTreeNode<TreeTask>> & Foldable
export type ChapterTasks = Required<TaskTreeNode<ArticleTasks>> & Foldable

const isSame = (a: unknown, b: unknown) => String(a) === String(b)

/** The server's tree, unfolded like `before`: what is new there shows a chapter's articles, but not their tasks. */
function normalizeTaskTree(tree: TaskTree, before: ChapterTasks[]): ChapterTasks[] {
  return tree.map((chapter, rank) => {
    const known = before.find(({ id }) => isSame(id, chapter.id))
    return {
      ...chapter,
      status: known?.status ?? true,
      rank,
      children: (chapter.children ?? []).map((article, rank) => ({
        ...article,
        status: known?.children.find(({ id }) => isSame(id, article.id))?.status ?? false,
        rank,
        children: article.children ?? [],
      })),
    }
  })
}

function unfoldFirstChild(node?: { children: object[] }) {
  const [first] = node?.children ?? []
  if (first && 'status' in first) first.status = true // tasks don't fold
}

export const listTasks = (tree: ChapterTasks[]) =>
  tree.flatMap(chapter => chapter.children.flatMap(article => article.children))

/** The reader's modes, the open book's tasks, and what has ended. */
export const useFocusStore = defineStore('focus', () => {
  const globalStore = useGlobalStore()

  const isFocusMode = ref(false)
  const isTurnPageMode = ref(false)
  /** Offset in px, or the block to turn to. */
  const translateXNum = ref<number | string>(0)
  /** The block for which an offset was looked up. */
  const turnedTo = ref<string | null>()

  const taskListInfo = ref<ChapterTasks[]>([])
  const taskListLoading = ref(true)
  /** Why the open book's tasks can't be shown, else "". */
  const taskListFailure = ref('')
  /** The task or discussion last chosen in a list, which marks it. */
  const linkage = ref<Id>('')

  const isSemesterEnded = ref(false)
  const currentRoomEnded = ref(false)
  const roomEndedMap = shallowRef<Record<number, boolean>>({})

  function toggleFocusMode() {
    if (isFocusMode.value) isTurnPageMode.value = false
    isFocusMode.value = !isFocusMode.value
  }
  function toggleTurnPageMode() {
    isTurnPageMode.value = !isTurnPageMode.value
  }
  function setTranslateXNum(offset: number | string) {
    translateXNum.value = offset
  }

  let latestLoad = 0
  let latestQuery: Parameters<typeof getTasksOfBook>[0]
  /**
   * Without a query the last one again. A list that is only brought up to date stays meanwhile. Resolves with why there is
   * nothing newer, else "".
   */
  async function getTaskListOfBook(query = latestQuery) {
    const load = ++latestLoad
    const isOther = JSON.stringify(query) !== JSON.stringify(latestQuery)
    if (isOther) taskListInfo.value = []
    latestQuery = query
    taskListLoading.value ||= isOther || !!taskListFailure.value
    taskListFailure.value = ''
    const answer = await getTasksOfBook(query).catch(() => undefined)
    const failure = takeReason(answer)
    if (load !== latestLoad) return '' // another book or class is open by now
    taskListLoading.value = false
    const before = taskListInfo.value
    if (answer?.status === 200) taskListInfo.value = normalizeTaskTree(answer.data, before)
    else if (!before.length) taskListFailure.value = failure
    if (!before.length) unfoldFirstChild(taskListInfo.value[0])
    return failure
  }
  function showFolding(node: ChapterTasks | ArticleTasks) {
    node.status = !node.status
    if (node.status) unfoldFirstChild(node)
  }

  const getTaskCountByItem = (chapter?: ChapterTasks) => (chapter ? listTasks([chapter]).length : 0)
  const getTaskCount = (index: number) => getTaskCountByItem(taskListInfo.value[index])
  const getChapterTaskList = (tree: ChapterTasks[], articleId: Id) =>
    listTasks(tree).filter(task => isSame(task.articleId, articleId))
  /** A task as the list has it by now: it may have been loaded anew since. */
  const findTask = (id?: Id) => listTasks(taskListInfo.value).find(task => isSame(task.id, id))

  /** A copy of the tree with the published tasks of one kind ("count": of all), without what is left empty. */
  function filterTaskListByType({ taskType }: Pick<TaskTypeInfo, 'taskType'>): ChapterTasks[] {
    const isWanted = (task: TreeTask) =>
      task.isPublished && (taskType === 'count' || task.taskType === taskType)
    const hasChildren = (node: { children: object[] }) => node.children.length > 0
    const filterArticle = (article: ArticleTasks) => ({
      ...article,
      children: article.children.filter(isWanted).map(task => ({ ...task })),
    })
    const tree = taskListInfo.value
      .map(chapter => ({ ...chapter, children: chapter.children.map(filterArticle).filter(hasChildren) }))
      .filter(hasChildren)
    unfoldFirstChild(tree[0])
    return tree
  }

  /** Notes in the book's list what `taskCompletedEvent` has reported. */
  function completeTask(report: TaskReport) {
    const hasEnded = isSemesterEnded.value || currentRoomEnded.value
    for (const task of listTasks(taskListInfo.value)) {
      const changed = applyCompletion(task, report, hasEnded)
      if (changed !== task) Object.assign(task, changed)
    }
    taskListInfo.value = [...taskListInfo.value] // for those who watch the list only
  }

  /** Notes what the platform has just been told about some tasks, by their ids. */
  function patchTasks(patches: Map<number, Partial<TreeTask>>) {
    const changed = listTasks(taskListInfo.value).filter(({ id }) => patches.has(id))
    if (!changed.length) return // another book or class is open by now
    for (const task of changed) Object.assign(task, patches.get(task.id))
    latestLoad++ // an answer that is still on its way is older than this
    taskListInfo.value = [...taskListInfo.value]
  }

  function setIsSemesterEnded(isEnded: boolean) {
    isSemesterEnded.value = isEnded
    persist('isSemesterEnded', isEnded ? 'true' : null)
  }
  function setCurrentRoomEnded(isEnded?: boolean | null) {
    currentRoomEnded.value = Boolean(isEnded)
  }
  /** What is known of the open class stays: a student's list may leave it out. */
  function setRoomEndedMap(rooms: { id: Id; isEnded?: boolean | null }[]) {
    const openId = Number(globalStore.roomId)
    const isOpenEnded = roomEndedMap.value[openId]
    roomEndedMap.value = {
      ...(isOpenEnded !== undefined && { [openId]: isOpenEnded }),
      ...Object.fromEntries(rooms.map(({ id, isEnded }) => [id, Boolean(isEnded)])),
    }
  }
  /** Nothing changes for a class of which nothing is known yet. */
  function syncCurrentRoomEnded(roomId?: Id | null) {
    if (roomId == null || roomId === '') currentRoomEnded.value = false
    else currentRoomEnded.value = roomEndedMap.value[Number(roomId)] ?? currentRoomEnded.value
  }
  globalStore.$onAction(({ name, args, after }) => {
    if (name === 'setRoomId') after(() => syncCurrentRoomEnded(args[0]))
  })

  /** What was asked about last. An answer about another semester or class comes too late. */
  const asked: Parameters<typeof checkSemesterIsEnded>[0] = {}
  /**
   * Learns whether a semester, a class or both have ended. False without an answer. For a class that is only looked at
   * (`isOpen` is false) nothing changes for the open one.
   */
  async function checkSemesterEnded(query: typeof asked, isOpen = true) {
    Object.assign(asked, query, !isOpen && { roomId: asked.roomId })
    const answer = await checkSemesterIsEnded(query).catch(() => undefined)
    if (answer?.status !== 200) return false
    const { semesterId, roomId } = query
    const { data } = answer
    const { isEnded, isSemesterEnded, isRoomEnded }: Exclude<typeof data, boolean> =
      typeof data === 'object' ? data : semesterId ? { isSemesterEnded: data } : { isRoomEnded: data }
    const semester = isSemesterEnded ?? (semesterId ? isEnded : undefined)
    const room = isRoomEnded ?? (roomId ? isEnded : undefined)
    const isOfOpenRoom = isOpen && (roomId ?? asked.roomId) === asked.roomId
    if (semester !== undefined && (semesterId ? semesterId === asked.semesterId : isOfOpenRoom))
      setIsSemesterEnded(semester)
    if (room !== undefined && isOfOpenRoom) setCurrentRoomEnded(room)
    if (room !== undefined && roomId) roomEndedMap.value = { ...roomEndedMap.value, [roomId]: room }
    return data
  }

  /** For a reader that is left. What has ended stays known: the next screen relies on it. */
  function $reset() {
    latestLoad++
    isFocusMode.value = false
    isTurnPageMode.value = false
    translateXNum.value = 0
    taskListInfo.value = []
    taskListLoading.value = true
    taskListFailure.value = ''
    linkage.value = ''
  }

  return {
    isPrepareMode: computed(() => Boolean(globalStore.isPrepareMode)),
    setReaderMode: globalStore.setReaderMode,
    isFocusMode,
    isTurnPageMode,
    translateXNum,
    turnedTo,
    toggleFocusMode,
    toggleTurnPageMode,
    setTranslateXNum,
    taskListInfo,
    taskListLoading,
    taskListFailure,
    linkage,
    getTaskListOfBook,
    showFolding,
    getTaskCount,
    getTaskCountByItem,
    getChapterTaskList,
    findTask,
    filterTaskListByType,
    completeTask,
    patchTasks,
    isSemesterEnded,
    currentRoomEnded,
    roomEndedMap,
    setIsSemesterEnded,
    setCurrentRoomEnded,
    setRoomEndedMap,
    syncCurrentRoomEnded,
    checkSemesterEnded,
    $reset,
  }
})
