import { defineStore } from 'pinia'
import { ref } from 'vue'
import { getBookTextResources } from '@/service/api/books'
import type { BookTaskGroup, TaskDetails } from '@/service/api/taskRecords'
import { parseGroups } from './parseAttributes'

/** The open article's tasks and resources. */
export const useResourceStore = defineStore('resource', () => {
  /** The tasks and resources of the open article. */
  const bookTextResource = ref<BookTaskGroup[]>([])
  let latestLoad = 0

  /** Brings the open article's list up to date. */
  async function refreshItems(query: Parameters<typeof getBookTextResources>[0]) {
    const load = ++latestLoad
    const answer = await getBookTextResources(query).catch(() => undefined)
    if (load === latestLoad && answer?.status === 200) bookTextResource.value = parseGroups(answer.data)
  }
  /** Empties the list first: the cards of one article must never stand in another. */
  function getBookTasksAndNonTasks(query: Parameters<typeof getBookTextResources>[0]) {
    bookTextResource.value = []
    return refreshItems(query)
  }
  /** Takes over what has been learnt of a task since. */
  function updateItem(task: TaskDetails) {
    for (const group of bookTextResource.value)
      group.items = group.items.map(item => (item.id === task.id ? { ...item, ...task } : item))
  }

  return { bookTextResource, refreshItems, updateItem, getBookTasksAndNonTasks }
})
