import { onActivated, onMounted, watch } from 'vue'
import { onBeforeRouteLeave, useRoute } from 'vue-router'
import { queryText } from '@/service/web/queryText'

/**
 * Ties a list to the kept-alive page that shows it: it follows the searched words while it is shown, begins anew with
 * each change of its query, and is where it was when the user comes back.
 */
export function useKeptList(query: { keyword: string }, books: { reset: () => void }) {
  const route = useRoute()
  const isShown = () => route.name === 'VizuDive'
  const top = { left: 0, top: 0 }
  let place = top

  watch(
    () => (isShown() ? queryText(route.query.keyword) : query.keyword),
    keyword => (query.keyword = keyword),
    { immediate: true },
  )
  watch(query, () => {
    books.reset()
    place = top
    if (isShown()) window.scrollTo(top)
  })

  // once the next screen is there, a short one would have moved the page already
  onBeforeRouteLeave(() => {
    place = { left: window.scrollX, top: window.scrollY }
  })
  const showPlace = () => window.scrollTo(place)
  onMounted(showPlace) // a list that takes another one's place in the page isn't activated
  onActivated(showPlace)
}
