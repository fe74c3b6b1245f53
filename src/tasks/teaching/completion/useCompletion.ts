import { Notify } from 'quasar'
import { computed, ref, shallowRef, watch } from 'vue'
import { getResourceSummary } from '@/service/api/books'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskSummary, type TaskCompletionSummary } from '@/service/api/tasks'
import type { Id } from '@/service/http/apiTypes'
import { useAnswer } from '@/service/http/useAnswer'
import { sortBySchoolNo, type SortOrder } from '@/service/lists/sortBySchoolNo'
import { listFilters, type View } from './views'

/** The students of a class by what they have done of a task: one list for each state. */
export function useCompletion(task: TaskDetails, view: View, roomId: Id) {
  const { id, isMakeup, originalTaskId, attributes, resourceId = attributes?.resourceid } = task
  const taskId = isMakeup ? originalTaskId : id
  const filters = listFilters(view, task)
  const filterName = ref(filters[0]!.name)
  const keyword = ref('')
  const order = ref<SortOrder>('')

  const {
    data: summary,
    reason,
    load,
    refresh,
  } = useAnswer(() => {
    const { query } = filters.find(({ name }) => name === filterName.value)!
    const asked = { roomId, keyword: keyword.value }
    if (!taskId) return getResourceSummary({ ...asked, resourceId, isCompleted: query.isCompleted ?? true })
    return getTaskSummary({
      ...asked,
      scoreType: isMakeup ? 'makeup' : 'original',
      taskId,
      ...query,
      ...(order.value && { sortBy: 'SchoolNo', sortOrder: order.value }),
    })
  })
  watch([filterName, keyword], load, { immediate: true })
  watch(reason, text => text && Notify.create({ type: 'warning', message: '获取列表失败！' }))

  /** What is known of the whole class, also while another list is on its way. */
  const counts = shallowRef<Partial<TaskCompletionSummary>>({})
  watch(summary, latest => latest && (counts.value = latest))
  /** Resources come in one order only, and tasks in the old one until they are there anew. */
  const students = computed(() => summary.value && sortBySchoolNo(summary.value.items, order.value))
  function sort(next: SortOrder) {
    order.value = next
    void refresh()
  }

  return { filters, filterName, keyword, counts, students, order, sort, reason, load, refresh }
}
