import { defineStore } from 'pinia'
import { ref } from 'vue'
import { getBookTextResources } from '@/service/api/books'
import type { BookTaskGroup, TaskDetails } from '@/service/api/taskRecords'
import type { TaskReport } from '@/service/book/applyCompletion'
import { renewTask, useReportedTasks } from './useReportedTasks'

/** The open article's tasks and resources. */
export const useResourceStore = defineStore('resource', () => {
  /** The tasks and resources of the open article. */
  const bookTextResource = ref<BookTaskGroup[]>([])
  const applyReport = useReportedTasks()
  let latestLoad = 0

  /** Brings the open article's list up to date. Resolves with whether that has worked. */
  async function refreshItems(query: Parameters<typeof getBookTextResources>[0]) {
    const load = ++latestLoad
    const answer = await getBookTextResources(query).catch(() => undefined)
    if (load !== latestLoad || answer?.status !== 200) return false
    bookTextResource.value = answer.data
    return true
  }
  /** Empties the list first: the cards of one article must never stand in another. */
  function getBookTasksAndNonTasks(query: Parameters<typeof getBookTextResources>[0]) {
    bookTextResource.value = []
    return refreshItems(query)
  }
  function updateItem(task: TaskDetails) {
    bookTextResource.value = renewTask(bookTextResource.value, task)
  }
  /** Notes what `taskCompletedEvent` has reported: the cards are drawn from these records time and again. */
  function completeItem(report: TaskReport) {
    for (const group of bookTextResource.value) group.items = applyReport(group.items, report)
  }

  return { bookTextResource, refreshItems, updateItem, completeItem, getBookTasksAndNonTasks }
})
