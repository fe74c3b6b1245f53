import { watch } from 'vue'
import { isSimulationEmbedded } from '@/service/book/extendedSettings'
import type { Id } from '@/service/http/apiTypes'
import { useResourceStore } from '@/tasks/resourceStore'
import { mountTaskCards, unmountAllTaskCards } from '../islands/taskCards'
import { embedSimulations } from './opener/embedSimulations'
import type { Visit } from './useArticleLoad'
import { useTaskView } from './useTaskView'

/** The article's tasks and resources, each as a live card at its place in the text. */
export function useArticleCards(place: { bookId: Id; articleId: Id }) {
  const { getTaskQuery } = useTaskView(place)
  const resourceStore = useResourceStore()
  let fetched = Promise.resolve()
  /** The text that has its cards. */
  let shownIn: HTMLElement | undefined

  function fetchCards() {
    const { bookId, articleId } = place
    fetched = resourceStore.getBookTasksAndNonTasks({ bookId, articleId, ...getTaskQuery() })
  }
  function placeCards(text: HTMLElement) {
    const items = resourceStore.bookTextResource.flatMap(group => group.items)
    if (isSimulationEmbedded(place.bookId)) embedSimulations(text, items)
    return mountTaskCards(text, items, place)
  }
  async function showCards(text: HTMLElement, visit: Visit) {
    await fetched
    if (visit.aborted) return
    shownIn = text
    await placeCards(text)
  }
  function removeCards() {
    shownIn = undefined
    unmountAllTaskCards()
  }

  // tasks that are published, changed or withdrawn while the article is open
  watch(
    () => JSON.stringify(resourceStore.bookTextResource),
    () => shownIn && placeCards(shownIn),
  )
  return { fetchCards, showCards, removeCards }
}
