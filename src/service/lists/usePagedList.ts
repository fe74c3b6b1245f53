import { reactive, ref } from 'vue'
import type { ApiResponse, Fields, PagedResult } from '../http/apiTypes'

type Loader = (request: never) => Promise<ApiResponse>
type Answer<L extends Loader> = Awaited<ReturnType<L>>['data']
type PageOf<A, Field> = Field extends keyof A ? A[Field] : A
type ItemOf<Page> = Page extends PagedResult<infer Item> ? Item : unknown

/**
 * A list that grows page by page. `loader` may be a table of endpoint functions by the request's `type`; `params`
 * go into every request as they are at that moment; `field` names the answer's field that holds the page.
 */
export function usePagedList<L extends Loader, Field extends string | undefined = undefined>(
  loader: L | Record<string, L>,
  params: Partial<Parameters<L>[0]> = {},
  field?: Field,
) {
  type Item = ItemOf<PageOf<Answer<L>, Field>>
  const page = ref(1)
  const state = reactive({ data: {}, list: [] }) as { data: Partial<Answer<L>>; list: Item[] }
  const loading = ref(false)
  /** The last request brought nothing; asking for the same page again may help. */
  const hasFailed = ref(false)
  const totalCount = ref(0)
  const isCompleted = ref(false)
  let restarts = 0

  /** Loads one page; the first starts the list anew. `done` takes true when there is nothing more to ask for. */
  async function fetchData(number = 1, done: (isEnd: boolean) => void = () => {}) {
    if (number === 1) restarts++
    const restart = restarts
    const request: Fields = { page: number, pageSize: 15, ...params }
    const load = typeof loader === 'function' ? loader : loader[String(request.type)]!
    if (request.type === '课程') {
      delete request.type
      delete request.status
    }

    loading.value = true
    const answer = await load(request as never).catch(() => undefined)
    if (restart !== restarts) return done(false) // the list has begun anew, perhaps with another filter
    loading.value = false
    hasFailed.value = answer?.status !== 200
    if (answer?.status !== 200) return done(true)

    page.value = number
    state.data = answer.data as Answer<L>
    const result = (field ? (answer.data as Fields)[field] : answer.data) as PagedResult<Item>
    if (number === 1 || !result.items.length) totalCount.value = result.totalCount
    isCompleted.value = !result.hasNextPage
    state.list = number === 1 ? result.items : [...state.list, ...result.items]
    done(!result.hasNextPage)
  }

  /** Empties the list and forgets what is on its way: it begins anew with what `params` hold now. */
  function reset() {
    restarts++
    state.list = []
    totalCount.value = 0
    loading.value = hasFailed.value = isCompleted.value = false
  }

  return { page, state, loading, hasFailed, totalCount, isCompleted, fetchData, reset }
}

/** Any list that grows page by page. */
export type PagedList = Pick<
  ReturnType<typeof usePagedList>,
  'page' | 'loading' | 'hasFailed' | 'isCompleted' | 'fetchData'
> & { state: { list: unknown[] } }
