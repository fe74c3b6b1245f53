import { computed, ref } from 'vue'
import { getBookContents } from '@/service/api/books'
import { waitForRoomList } from '@/service/book/roomList'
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

  async function loadBook() {
    if (String(store.bookInfo.id) === term.bookId) return true
    const answer = await getBookContents(term.bookId).catch(() => undefined)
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
  return {
    isKnown,
    isLoaded,
    load,
    rooms: computed(() => (isKnown.value ? store.roomList : undefined)),
    /** Of the question bank; a book may have none. */
    courseId: computed(() => (isKnown.value ? store.bookInfo.dmCourseId : undefined)),
  }
}
