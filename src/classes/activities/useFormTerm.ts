import { Notify } from 'quasar'
import { computed, ref } from 'vue'
import { getBookContents } from '@/service/api/books'
import { waitForRoomList } from '@/service/book/roomList'
import { takeReason } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'

/** Whose activity a form is about, as its address says. */
export interface FormTerm {
  bookId: string
  semesterId: string
}

/** The classes and the question bank that a form offers. Another book or semester may have been open before. */
export function useFormTerm(term: FormTerm) {
  const store = useGlobalStore()
  /** Missing while they are on their way. */
  const isKnown = ref<boolean>()
  const isBookOpen = () => String(store.bookInfo.id) === term.bookId
  let bookFailure = ''

  async function loadBook() {
    if (isBookOpen()) return true
    const answer = await getBookContents(term.bookId).catch(() => undefined)
    bookFailure = takeReason(answer)
    if (answer?.status !== 200) return false
    store.setBookInfo(answer.data)
    return true
  }
  async function load() {
    isKnown.value = undefined
    const [hasRooms, hasBook] = await Promise.all([waitForRoomList(term), loadBook()])
    isKnown.value = hasRooms && hasBook
  }
  const isLoaded = load()
  /** Of the question bank; a book may have none. */
  const courseId = computed(() => (isBookOpen() ? store.bookInfo.dmCourseId : undefined))
  return {
    isKnown,
    isLoaded,
    load,
    rooms: computed(() => (isKnown.value ? store.roomList : undefined)),
    courseId,
    /** For a tap on what needs the question bank: the user hears why it isn't there. */
    hasBank() {
      if (courseId.value) return true
      const message = (!isBookOpen() && bookFailure) || '该教材未绑定题库，请绑定题库后操作。'
      Notify.create({ type: 'warning', message })
      return false
    },
  }
}
