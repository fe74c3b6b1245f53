/*
 * Asks for the counts of the book's resources and builds the menu from them, while a book in
 * preparation gets its menu without a request. The answer is held in a shallow ref, and the
 * returned computed picks between the two menus, or nothing while no menu is to be shown.
 */
import { computed, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { getBookResourceCounts } from '@/service/api/books'
import { readViewer } from '@/service/book/useViewer'
import { askUntilTold } from '@/service/http/tryLater'
import { useGlobalStore } from '@/service/state/globalStore'
import { roomIdReady } from '../bookState'
import { buildPrepareMenus, buildReaderMenus, type Menus } from './menus'
import { hasBottomMenu } from '@/service/book/readerTab'
import { useWhenShownAgain } from '@/ui/useWhenShownAgain'

/** The bottom menu of narrow screens. Nothing on pages without one, and before the platform has counted what the book has. */
export function useReaderMenus(bookId: string) {
  const route = useRoute()
  const store = useGlobalStore()
  const readerMenus = shallowRef<Menus>()

  const isPreparing = computed(() => readViewer(route).isPreparing)
  const isShown = computed(() => roomIdReady.value && store.isNarrow && hasBottomMenu(route))

  // Tells whether nothing is left to ask: true also when no counts are needed, false when they
  // didn't come.
  async function fetchMenus() {
    if (!isShown.value || isPreparing.value) return true
    const { roomId } = store
    const answer = await getBookResourceCounts({ bookId, from: 'read', ...(roomId && { roomId }) }).catch(
      () => undefined,
    )
    // A failed request keeps the menus of an earlier answer; only where there are none does a menu
    // built from no counts step in.
    if (answer?.status === 200) readerMenus.value = buildReaderMenus(answer.data)
    else readerMenus.value ??= buildReaderMenus({})
    return answer?.status === 200
  }
  watch(isShown, () => askUntilTold(fetchMenus), { flush: 'post' }) // after the text
  useWhenShownAgain(fetchMenus)

  return computed(() => {
    if (!isShown.value) return undefined
    return isPreparing.value ? buildPrepareMenus(readViewer(route).isAuthor) : readerMenus.value
  })
}
