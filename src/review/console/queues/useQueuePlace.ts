import { nextTick } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import type { usePagedList } from '@/service/lists/usePagedList'
import { parseJson } from '@/service/web/parseJson'

type Pages = Pick<ReturnType<typeof usePagedList>, 'page' | 'failure' | 'fetchData' | 'reset'>

/**
 * Brings reviewers back to where they were in a queue when they have looked at one of its entries. `place` is what the
 * list was narrowed by.
 */
export function useQueuePlace<Place extends object>(
  storageKey: string,
  detailRoute: string,
  pages: Pages,
  place: Place,
) {
  const kept = parseJson<(Partial<Place> & { pageNum?: number }) | null>(
    sessionStorage.getItem(storageKey),
    null,
  )
  const { pageNum = 1, ...before } = kept ?? {}
  Object.assign(place, before)

  let isReturning = true
  /** Page by page. After one that failed the list itself goes on, when it is asked to. */
  async function returnToPage() {
    for (let page = 1; page <= pageNum && isReturning && !pages.failure.value; page++)
      await pages.fetchData(page)
  }
  void returnToPage()
  onBeforeRouteLeave(to => {
    if (to.name !== detailRoute) return sessionStorage.removeItem(storageKey)
    sessionStorage.setItem(storageKey, JSON.stringify({ ...place, pageNum: pages.page.value }))
  })

  /** Begins anew: with another filter, or because the queue has changed. */
  async function restart() {
    isReturning = false
    pages.reset()
    await nextTick()
    await pages.fetchData()
  }
  return { restart }
}
