import { watch } from 'vue'
import { isSimulationEmbedded } from '@/service/book/extendedSettings'
import type { ArticlePlace, TextStages } from '@/service/book/textPart'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useResourceStore } from '../resourceStore'
import { embedSimulations } from './embedSimulations'
import { mountTaskCards, unmountAllTaskCards } from './taskCards'
import { useItemOpener } from './useItemOpener'
import { useTaskView } from './useTaskView'

/** The article's tasks and resources, each as a live card at its place in the text. */
export default function useTextCards(place: ArticlePlace): Partial<TextStages> {
  const { getTaskQuery } = useTaskView(place)
  const resourceStore = useResourceStore()
  let fetched = Promise.resolve()
  /** The text that has its cards. */
  let shownIn: HTMLElement | undefined

  useItemOpener(place)

  function placeCards(text: HTMLElement) {
    const items = resourceStore.bookTextResource.flatMap(group => group.items)
    if (isSimulationEmbedded(place.bookId)) embedSimulations(text, items)
    return mountTaskCards(text, items, place)
  }
  // tasks that are published, changed or withdrawn while the article is open
  watch(
    () => JSON.stringify(resourceStore.bookTextResource),
    () => shownIn && placeCards(shownIn),
  )

  const getQuery = () => ({ bookId: place.bookId, articleId: place.articleId, ...getTaskQuery() })
  useBusEvent('tasksSetEvent', () => shownIn && resourceStore.refreshItems(getQuery()))

  return {
    onRequest() {
      fetched = resourceStore.getBookTasksAndNonTasks(getQuery())
    },
    async onText(text, visit) {
      await fetched
      if (visit.aborted) return
      shownIn = text
      await placeCards(text)
    },
    onLeave() {
      shownIn = undefined
      unmountAllTaskCards()
    },
  }
}
