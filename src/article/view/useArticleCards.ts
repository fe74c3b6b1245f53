import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { isTeacherView } from '@/service/book/isTeacherView'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { useResourceStore } from '@/tasks/resourceStore'
import { mountTaskCards, unmountAllTaskCards } from '../islands/taskCards'
import type { Visit } from './useArticleLoad'

/** The article's tasks and resources, each as a live card at its place in the text. */
export function useArticleCards(place: { bookId: Id; articleId: Id }) {
  const globalStore = useGlobalStore()
  const userStore = useUserStore()
  const route = useRoute()
  const resourceStore = useResourceStore()
  let fetched = Promise.resolve()
  /** The text that has its cards. */
  let shownIn: HTMLElement | undefined

  function fetchCards() {
    const { bookId, articleId } = place
    const { roomId, bookInfo } = globalStore
    // a teacher who attends somebody's class, or tries a book out as a student, reads like one
    const isTeacher = isTeacherView({ userStore, bookInfo, routeQuery: route.query, bookId })
    const from = isTeacher && roomId ? 'prepare' : 'read'
    fetched = resourceStore.getBookTasksAndNonTasks({ bookId, articleId, from, ...(roomId && { roomId }) })
  }
  const placeCards = (text: HTMLElement) =>
    mountTaskCards(
      text,
      resourceStore.bookTextResource.flatMap(({ items }) => items),
      place,
    )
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
