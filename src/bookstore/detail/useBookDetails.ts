import { ref, shallowReactive, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { getBookDetailsById } from '@/service/api/bookstore'
import { takeReason } from '@/service/http/failures'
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
  /** Why it can't, else "". */
  const failure = ref('')
  const tries = ref(0)
  const book = shallowRef(normalizeBook({}))

  async function load(bookId: string, isWanted: () => boolean) {
    if (String(book.value.id) === bookId) {
      // somebody has signed in or out: the page stays, but nothing may act on the former user's marks
      Object.assign(book.value, { isFav: undefined, isVote: undefined, applyStatus: undefined })
    } else {
      loading.value = true
      failure.value = ''
      book.value = normalizeBook({})
    }

    const answer = await getBookDetailsById(bookId).catch(() => undefined)
    const reason = takeReason(answer)
    if (!isWanted()) return
    if (answer?.status !== 200) {
      if (loading.value) failure.value = reason
      return // a page that is shown already stays
    }
    const { bookState, isApplied, applyStatus, isAssistant, name } = answer.data
    store.setBookStatus({ bookState, isApplied, applyStatus, isAssistant })
    book.value = shallowReactive(normalizeBook(answer.data))
    loading.value = false
    if (name) document.title = `${name}-${APP_NAME}`
  }
  watch(
    [() => route.params.bookId, () => user.userInfo.id, tries],
    ([bookId], _previous, onCleanup) => {
      let isWanted = true
      onCleanup(() => (isWanted = false))
      if (!bookId) return
      load(String(bookId), () => isWanted).catch(error => {
        reportError(error)
        failure.value = '教材数据有误，暂时无法显示'
      })
    },
    { immediate: true },
  )
  return { loading, failure, book, retry: () => void tries.value++ }
}
