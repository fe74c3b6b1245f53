import { nextTick, onMounted, ref } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import type { usePagedList } from '@/service/lists/usePagedList'
import { parseJson } from '@/service/web/parseJson'

type Pages = Pick<ReturnType<typeof usePagedList>, 'page' | 'fetchData' | 'reset'>

/**
 * Brings reviewers back to where they were in a queue when they have looked at one of its entries. `place` is what the
 * list was narrowed by. The list may ask for pages of its own once `isReady`.
 */
export function useQueuePlace<Place extends object>(
  storageKey: string,
  detailRoute: string,
  pages: Pages,
  place: Place,
) {
  const isReady = ref(false)
  const kept = parseJson<(Partial<Place> & { pageNum?: number }) | null>(
    sessionStorage.getItem(storageKey),
    null,
  )
  const { pageNum = 1, ...before } = kept ?? {}
  Object.assign(place, before)

  onMounted(async () => {
    for (let page = 1; page <= pageNum; page++) await pages.fetchData(page)
    isReady.value = true
  })
  onBeforeRouteLeave(to => {
    if (to.name !== detailRoute) return sessionStorage.removeItem(storageKey)
    sessionStorage.setItem(storageKey, JSON.stringify({ ...place, pageNum: pages.page.value }))
  })

  /** Begins anew: with another filter, or because the queue has changed. */
  async function restart() {
    pages.reset()
    await nextTick()
    await pages.fetchData()
  }
  return { isReady, restart }
}
