import { watch } from 'vue'
import { areaPorts } from '@/service/areaPorts'
import { getPaperInteractiveMode, isSimulationEmbedded } from '@/service/book/extendedSettings'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { ArticlePlace, TextStages } from '@/service/book/textPart'
import { tryLater } from '@/service/http/tryLater'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useUserStore } from '@/service/state/userStore'
import { afterFirstScreen } from '@/service/timing/afterFirstScreen'
import { useWhenShownAgain } from '@/ui/useWhenShownAgain'
import { useResourceStore } from '../resourceStore'
import { useAnswerCards } from '../useAnswerCards'
import { embedSimulations } from './embedSimulations'
import { mountTaskCards, unmountAllTaskCards } from './taskCards'
import { useItemOpener } from './useItemOpener'
import { useTaskView } from './useTaskView'

/** Has the code for papers ready when a card is tapped. */
function preloadPaper(items: TaskDetails[]) {
  if (items.some(({ attributes }) => attributes?.type === 'paper'))
    afterFirstScreen(() => areaPorts.taskDialogs.ReaderPaperDialog().catch(() => {})) // the dialog tries again
}

/** The article's tasks and resources, each as a live card at its place in the text. */
export default function useTextCards(place: ArticlePlace): Partial<TextStages> {
  if (place.isRecommended) return {} // one text at a time has cards, and that is the one behind it

  const { getTaskQuery } = useTaskView(place)
  const resourceStore = useResourceStore()
  let fetched = Promise.resolve(false)
  /** The text that has its cards. */
  let shownIn: HTMLElement | undefined

  useItemOpener(place)

  /** Books without cards show their own papers open. Guests can't answer them: they keep the card. */
  function openPapers(items: TaskDetails[]) {
    if (getPaperInteractiveMode(place.bookId) !== 'noCard' || !useUserStore().isAuth) return
    for (const item of items)
      if (!item.taskType && item.fromType === 'fromBook' && item.attributes?.type === 'paper')
        void useAnswerCards().insertAnswerCard(item, { open: true, isNoCard: true })
  }
  async function placeCards(text: HTMLElement) {
    const items = resourceStore.bookTextResource.flatMap(group => group.items)
    if (isSimulationEmbedded(place.bookId)) embedSimulations(text, items)
    await mountTaskCards(text, items, place)
    openPapers(items)
    preloadPaper(items)
  }
  // tasks that are published, changed or withdrawn while the article is open
  watch(
    () => JSON.stringify(resourceStore.bookTextResource),
    () => shownIn && placeCards(shownIn),
  )

  const getQuery = () => ({ bookId: place.bookId, articleId: place.articleId, ...getTaskQuery() })
  const refresh = async () => !shownIn || resourceStore.refreshItems(getQuery())
  useBusEvent('tasksSetEvent', refresh)
  useWhenShownAgain(refresh)
  useBusEvent('taskFetched', resourceStore.updateItem)

  return {
    onRequest() {
      fetched = resourceStore.getBookTasksAndNonTasks(getQuery())
    },
    async onText(text, visit) {
      const isFetched = await fetched
      if (visit.aborted) return
      if (!isFetched) tryLater(async () => visit.aborted || refresh())
      shownIn = text
      await placeCards(text)
    },
    onLeave() {
      shownIn = undefined
      unmountAllTaskCards()
    },
  }
}
