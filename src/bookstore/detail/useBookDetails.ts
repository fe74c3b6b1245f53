import { ref, shallowReactive, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { getBookDetailsById } from '@/service/api/bookstore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { APP_NAME } from '@/service/tables/appName'
import { normalizeBook } from './bookRecord'

/** The book that the address names, as it is for whoever is signed in. */
export function useBookDetails() {
  const route = useRoute()
  const user = useUserStore()
  const store = useGlobalStore()
  /** Stays true when the book can't be had. */
  const loading = ref(false)
  const book = shallowRef(normalizeBook({}))

  async function load(bookId: string, isWanted: () => boolean) {
    if (String(book.value.id) === bookId) {
      // somebody has signed in or out: the page stays, but nothing may act on the former user's marks
      Object.assign(book.value, { isFav: undefined, isVote: undefined, applyStatus: undefined })
    } else {
      loading.value = true
      book.value = normalizeBook({})
    }

    const answer = await getBookDetailsById(bookId).catch(() => undefined)
    if (answer?.status !== 200 || !isWanted()) return
    const { bookState, isApplied, applyStatus, isAssistant, name } = answer.data
    store.setBookStatus({ bookState, isApplied, applyStatus, isAssistant })
    book.value = shallowReactive(normalizeBook(answer.data))
    loading.value = false
    if (name) document.title = `${name}-${APP_NAME}`
  }
  watch(
    [() => route.params.bookId, () => user.userInfo.id],
    ([bookId], _previous, onCleanup) => {
      let isWanted = true
      onCleanup(() => (isWanted = false))
      if (bookId) void load(String(bookId), () => isWanted)
    },
    { immediate: true },
  )
  return { loading, book }
}
