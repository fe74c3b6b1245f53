import { computed, onMounted, ref, shallowRef, watch } from 'vue'
import type { BookTaskGroup } from '@/service/api/taskRecords'
import { getItemArticlePath } from '@/service/book/contents'
import { isBookTeacher } from '@/service/book/isBookTeacher'
import { useVideoProgress } from '@/service/book/useVideoProgress'
import { useViewer } from '@/service/book/useViewer'
import { checkStudentLearningEnded } from '@/service/guards/checkStudentLearningEnded'
import type { Id } from '@/service/http/apiTypes'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useWhenShownAgain } from '@/ui/useWhenShownAgain'
import { filterTasks, getBookTasksList, type TaskFilter } from './bookTasks'
import { renewTask, useReportedTasks } from '../useReportedTasks'

const hasTask = (groups: BookTaskGroup[], taskId?: Id) =>
  groups.some(({ items }) => items.some(({ id }) => String(id) === String(taskId)))

/** The groups with how far a video has just been watched, which the platform hears at the same time. */
function noteWatched(groups: BookTaskGroup[], { taskId, resourceId }: { taskId?: Id; resourceId?: Id }) {
  const { getVideoId, getCurrentVideoInfo } = useVideoProgress()
  const { percent = 0 } = getCurrentVideoInfo(getVideoId(resourceId, taskId)) ?? {}
  return groups.map(group => ({
    ...group,
    items: group.items.map(item => {
      if (!taskId || String(item.id) !== String(taskId)) return item
      const known = item.videoCompletePercent ?? 0
      return { ...item, videoCompletePercent: Math.max(known, Math.trunc(100 * percent)) }
    }),
  }))
}

/**
 * A book's tasks and resources of some kinds (joined by commas) for a side panel: by article, narrowed by its filter
 * bar, and up to date with what is completed meanwhile.
 */
export function useBookTaskList(bookId: Id, taskType: string) {
  const store = useGlobalStore()
  const focusStore = useFocusStore()
  const { isAuthor } = useViewer()
  const from = isAuthor || isBookTeacher() ? 'prepare' : 'read'

  const list = shallowRef<BookTaskGroup[]>([])
  const loading = ref(true)
  /** Why the list couldn't be had, else "". */
  const failure = ref('')
  let latestLoad = 0
  /** What is shown once more stays until there is something newer. */
  async function getBookTask(isAgain = false) {
    const load = ++latestLoad
    loading.value = !isAgain
    const { roomId } = store
    const query = { bookId, from, taskType, ...(!isAuthor && roomId && { roomId }) } as const
    const { groups, failure: reason } = await getBookTasksList(query)
    if (load !== latestLoad) return
    loading.value = false
    if (!isAgain) failure.value = reason
    if (groups) list.value = groups
  }
  onMounted(() => getBookTask())
  const renewList = () => getBookTask(list.value.length > 0)
  useWhenShownAgain(renewList) // deadlines may have moved

  const filter = shallowRef<TaskFilter>({})
  const taskArr = computed(() =>
    filterTasks(filter.value, list.value)
      .filter(({ items }) => items.length)
      .map(group => ({ ...group, articleName: getItemArticlePath(group, store.bookInfo.contents) })),
  )

  const applyReport = useReportedTasks()
  useBusEvent('taskCompletedEvent', event => {
    // who runs an exam's page to its end has handed in
    const isHandedIn =
      taskType === 'exam' && event.completed === undefined && hasTask(list.value, event.taskId)
    if (isHandedIn) bus.emit('taskCompletedEvent', { taskId: event.taskId, completed: true })
    else list.value = list.value.map(group => ({ ...group, items: applyReport(group.items, event) }))
  })
  useBusEvent('stopTimerEvent', timer => {
    if (timer.type === 'video' && !checkStudentLearningEnded())
      list.value = noteWatched(list.value, timer.params)
  })
  useBusEvent('taskFetched', task => (list.value = renewTask(list.value, task)))
  useBusEvent('tasksSetEvent', renewList)
  useBusEvent('taskTimeEvent', event => event.taskType === taskType && getBookTask())

  watch(
    () => store.roomId,
    roomId => {
      if (roomId && focusStore.roomEndedMap[roomId] === undefined)
        void focusStore.checkSemesterEnded({ roomId })
    },
    { immediate: true },
  )

  return {
    loading,
    failure,
    taskArr,
    /** The book has something, but nothing that passes the filter. */
    hasHidden: computed(() => !taskArr.value.length && list.value.length > 0),
    changeHandler: (chosen: TaskFilter) => (filter.value = chosen),
    getBookTask: () => getBookTask(),
  }
}
