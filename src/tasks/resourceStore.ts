import { defineStore } from 'pinia'
import { ref } from 'vue'
import { getBookTextResources } from '@/service/api/books'
import type { BookTaskGroup } from '@/service/api/taskRecords'
import { parseGroups } from './parseAttributes'

/** The open article's tasks and resources. */
export const useResourceStore = defineStore('resource', () => {
  /** The tasks and resources of the open article. */
  const bookTextResource = ref<BookTaskGroup[]>([])
  let latestArticle = 0

  /** Empties the list first: the cards of one article must never stand in another. */
  async function getBookTasksAndNonTasks(query: Parameters<typeof getBookTextResources>[0]) {
    const article = ++latestArticle
    bookTextResource.value = []
    const answer = await getBookTextResources(query).catch(() => undefined)
    if (article === latestArticle && answer?.status === 200) bookTextResource.value = parseGroups(answer.data)
  }

  return { bookTextResource, getBookTasksAndNonTasks }
})
