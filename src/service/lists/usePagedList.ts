import { reactive, ref } from 'vue'
import type { ApiResponse, Fields, PagedResult } from '../http/apiTypes'
import { takeReason } from '../http/failures'
import { toPage } from '../http/readForms'

/** Where more has come, such as in a reviewers' queue overnight, the list begins anew. */
const MOST_NEW_PAGES = 3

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
  /** How many new entries the last page brought, and how many belonged to the list after it. */
  const last = { added: 0, listed: 0 }
  const countListed = () => state.list.filter(isListed).length

  const getId = (item: Item) => (Object(item) as { id?: unknown }).id
  function isNew(item: Item) {
    const id = getId(item)
    const isKnown = known.has(id)
    if (id !== undefined) known.add(id)
    return !isKnown
  }

  async function ask(number: number) {
    const request: Fields = { page: number, pageSize: 15, ...params }
    const load = typeof loader === 'function' ? loader : loader[String(request.type)]!
    if (request.type === '课程') {
      delete request.type
      delete request.status
    }
    const answer = await load(request as never).catch(() => undefined)
    return { answer, pageSize: Number(request.pageSize) }
  }

  /** Loads one page; the first starts the list anew. `done` takes true when there is nothing more to ask for. */
  async function fetchData(number = 1, done: (isEnd: boolean) => void = () => {}, isRestart = number === 1) {
    if (isRestart) restarts++
    const restart = restarts
    const listed = isRestart ? 0 : countListed()
    loading.value = true
    const { answer, pageSize } = await ask(number)
    const reason = takeReason(answer)
    if (restart !== restarts) return done(false) // the list has begun anew, perhaps with another filter
    loading.value = false
    failure.value = reason
    if (answer?.status !== 200) return done(true)

    const isAgain = number <= page.value
    page.value = number
    state.data = Object(answer.data) as Answer<L> // which may have no content
    const result = toPage<Item>(answer.data, field)
    if (isRestart) known.clear()
    const items = result.items.filter(isNew)
    Object.assign(last, { added: items.length, listed: listed + items.length })
    state.list = isRestart ? items : [...state.list, ...items]
    totalCount.value = Math.max(result.totalCount, state.list.length)
    // where it isn't said, full pages go on; but some lists come whole, whatever page is asked for
    const isFull = (items.length > 0 || isAgain) && result.items.length >= pageSize
    isCompleted.value = !result.items.length || !(result.hasNextPage ?? isFull)
    done(isCompleted.value)
  }

  /** Loads what follows. Where entries have left the list, the server's later ones have moved up to earlier pages. */
  async function fetchNext() {
    if (!state.list.length) return fetchData()
    const { pageSize = 15 } = params as { pageSize?: number }
    const lost = Math.max(0, last.listed - countListed())
    const restart = restarts
    let number = Math.max(0, page.value - Math.ceil(lost / pageSize)) // each renewal counts as a loss
    do {
      number++
      last.added = 0
      await fetchData(number, undefined, false)
      // a page that is here already
    } while (!last.added && !isCompleted.value && !failure.value && restart === restarts)
  }

  /**
   * Puts what has come since on top, down to the first page that ends with something known. All else stays, unless the
   * platform has no more than that.
   */
  async function renew() {
    if (!state.list.length) return fetchData()
    const restart = restarts
    const newest: Item[] = []
    const ids = new Set<unknown>()
    let isWhole = false
    let total = 0
    for (let number = 1, isMore = true; isMore; number++) {
      if (number > MOST_NEW_PAGES) return fetchData()
      const { answer, pageSize } = await ask(number)
      if (answer?.status !== 200 || restart !== restarts) return
      const result = toPage<Item>(answer.data, field)
      isWhole = !result.items.length || !(result.hasNextPage ?? result.items.length >= pageSize)
      total = result.totalCount
      const items = result.items.filter(item => !ids.has(getId(item)))
      isMore = items.length > 0 && !known.has(getId(items.at(-1)!))
      newest.push(...items)
      items.forEach(item => ids.add(getId(item)))
    }
    newest.forEach(isNew)
    state.list = isWhole ? newest : [...newest, ...state.list.filter(item => !ids.has(getId(item)))]
    last.listed = Math.max(last.listed, countListed()) + 1 // some may have left it elsewhere: the last page is asked for again
    totalCount.value = Math.max(total, state.list.length)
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
