import { reactive, ref } from 'vue'
import type { ApiResponse, Fields, PagedResult } from '../http/apiTypes'
import { takeReason } from '../http/failures'
import { toPage } from '../http/readForms'

type Loader = (request: never) => Promise<ApiResponse>
type Answer<L extends Loader> = Awaited<ReturnType<L>>['data']
type PageOf<A, Field> = Field extends keyof A ? A[Field] : A
type ItemOf<Page> = Page extends PagedResult<infer Item> ? Item : unknown

/**
 * A list that grows page by page. `loader` may be a table of endpoint functions by the request's `type`; `params`
 * go into every request as they are at that moment; `field` names the answer's field that holds the page. Whoever
 * shows the list may take entries out of it; `isListed` tells which of the others no longer belong to it, such as those
 * that have been read since.
 */
export function usePagedList<L extends Loader, Field extends string | undefined = undefined>(
  loader: L | Record<string, L>,
  params: Partial<Parameters<L>[0]> = {},
  field?: Field,
  isListed: (item: ItemOf<PageOf<Answer<L>, Field>>) => boolean = () => true,
) {
  type Item = ItemOf<PageOf<Answer<L>, Field>>
  const page = ref(1)
  const state = reactive({ data: {}, list: [] }) as { data: Partial<Answer<L>>; list: Item[] }
  const loading = ref(false)
  /** Why the last request brought nothing, else "". Asking for the same page again may help. */
  const failure = ref('')
  /** Missing until an answer has told it. */
  const totalCount = ref<number>()
  const isCompleted = ref(false)
  let restarts = 0

  /** Ids of all that has come. What isn't here any more was taken out, and stays out. */
  const known = new Set<unknown>()
  /** How many new entries the last page brought. */
  let added = 0

  const getId = (item: Item) => (Object(item) as { id?: unknown }).id
  function isNew(item: Item) {
    const id = getId(item)
    const isKnown = known.has(id)
    if (id !== undefined) known.add(id)
    return !isKnown
  }

  const getPageSize = () => Number((params as Fields).pageSize ?? 15)
  async function ask(number: number) {
    const request: Fields = { page: number, pageSize: 15, ...params }
    const load = typeof loader === 'function' ? loader : loader[String(request.type)]!
    if (request.type === '课程') {
      delete request.type
      delete request.status
    }
    const answer = await load(request as never).catch(() => undefined)
    return { answer, reason: takeReason(answer) }
  }

  function take(data: unknown, number: number, isRestart: boolean) {
    state.data = Object(data) as Answer<L> // which may have no content
    const result = toPage<Item>(data, field)
    if (isRestart) known.clear()
    const items = result.items.filter(isNew)
    added = items.length
    state.list = isRestart ? items : [...state.list, ...items]
    totalCount.value = Math.max(result.totalCount, state.list.length)
    // where it isn't said, full pages go on; but some lists come whole, whatever page is asked for
    const isFull = (added > 0 || number <= page.value) && result.items.length >= getPageSize()
    isCompleted.value = !result.items.length || !(result.hasNextPage ?? isFull)
    page.value = number
  }

  /** Loads one page; the first starts the list anew. `done` takes true when there is nothing more to ask for. */
  async function fetchData(number = 1, done: (isEnd: boolean) => void = () => {}, isRestart = number === 1) {
    if (isRestart) restarts++
    const restart = restarts
    loading.value = true
    const { answer, reason } = await ask(number)
    if (restart !== restarts) return done(false) // the list has begun anew, perhaps with another filter
    loading.value = false
    failure.value = reason
    if (answer?.status !== 200) return done(true)
    take(answer.data, number, isRestart)
    done(isCompleted.value)
  }

  /** Loads what follows. Where entries have left the list, the server's later ones have moved up to earlier pages. */
  async function fetchNext() {
    if (!state.list.length) return fetchData()
    const restart = restarts
    let number = Math.floor(state.list.filter(isListed).length / getPageSize())
    do {
      number++
      added = 0
      await fetchData(number, undefined, false)
      // a page that is here already
    } while (!added && !isCompleted.value && !failure.value && restart === restarts)
  }

  /** Asks again for all that is shown: what has come or gone elsewhere shows, and nothing moves away. */
  async function renew(): Promise<void> {
    if (!state.list.length) return fetchData()
    const restart = restarts
    const shown = JSON.stringify(state.list)
    const pages: unknown[] = []
    for (let count = 0, isMore = true; isMore && count < state.list.length;) {
      const { answer, reason } = await ask(pages.length + 1)
      if (reason || restart !== restarts) return
      const { items, hasNextPage } = toPage(answer?.data, field)
      pages.push(answer?.data)
      count += items.length
      isMore = items.length > 0 && hasNextPage !== false
    }
    // the answers may be older than what the user has read or deleted meanwhile
    if (JSON.stringify(state.list) !== shown) return renew()
    pages.forEach((data, index) => take(data, index + 1, !index))
  }

  /** Empties the list and forgets what is on its way: it begins anew with what `params` hold now. */
  function reset() {
    restarts++
    state.list = []
    totalCount.value = undefined
    loading.value = isCompleted.value = false
    failure.value = ''
  }

  return { page, state, loading, failure, totalCount, isCompleted, fetchData, fetchNext, renew, reset }
}

/** Any list that grows page by page. */
export type PagedList = Pick<
  ReturnType<typeof usePagedList>,
  'loading' | 'failure' | 'isCompleted' | 'fetchNext' | 'renew'
> & { state: { list: unknown[] } }
