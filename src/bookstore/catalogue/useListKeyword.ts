import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { queryText } from '@/service/web/queryText'

/** Keeps `query.keyword` in step with the address while the book list is shown; other screens leave the list as it is. */
export function useListKeyword(query: { keyword: string }) {
  const route = useRoute()
  watch(
    () => (route.name === 'VizuDive' ? queryText(route.query.keyword) : query.keyword),
    keyword => (query.keyword = keyword),
    { immediate: true },
  )
}
