/*
 * Checks `usePagedList` against small loaders that play the server, most of them cutting pages out
 * of the forty numbers in `forty`. The early tests ask for pages by number through `fetchData`;
 * the later ones let `fetchNext` work out the page from what is still listed, and let `renew` ask
 * again for what is shown. Several change `params`, the server's entries or the shown list between
 * or during requests, as the order of these steps decides which answers count.
 */
import { expect, test, vi } from 'vitest'
import type { ApiResponse, Fields, PagedResult } from '../http/apiTypes'
import { usePagedList } from './usePagedList'

const page = (numbers: number[], totalCount: number, hasNextPage: boolean) =>
  ({
    status: 200,
    data: { books: { items: numbers, hasNextPage, totalCount, totalPages: 1 } },
  }) as ApiResponse<{ books: PagedResult<number> }>
const forty = Array.from({ length: 40 }, (_, index) => index)
const getBooks = async (query: { page: number; pageSize: number }) => {
  // Page 3 of 15 ends at 45: the slice holds the last ten numbers, and as 40 < 45 is false, no
  // next page is announced.
  const end = query.page * query.pageSize
  return page(forty.slice(end - query.pageSize, end), 40, end < 40)
}

test('a list of 40 grows page by page and says when it is complete', async () => {
  const { state, page, totalCount, isCompleted, loading, fetchData } = usePagedList(getBooks, {}, 'books')
  const done = vi.fn()
  // Not awaited yet, because `loading` is set before the request's first pause and has to be seen
  // while the answer is on its way.
  const first = fetchData(1, done)
  expect(loading.value).toBe(true)
  await first
  expect([state.list.length, totalCount.value, isCompleted.value, loading.value]).toEqual([
    15,
    40,
    false,
    false,
  ])
  await fetchData(2, done)
  await fetchData(3, done)
  expect(state.list).toEqual(forty)
  expect([page.value, isCompleted.value]).toEqual([3, true])
  expect(done.mock.calls).toEqual([[false], [false], [true]])
})

test.each([null, '', {}, { books: null }, { books: { hasNextPage: true } }])(
  'an answer that holds no page (%o) ends the list',
  async data => {
    const loader = vi.fn<(query: object) => Promise<ReturnType<typeof page>>>()
    loader.mockResolvedValue({ status: 200, data } as unknown as Awaited<ReturnType<typeof page>>)
    const { state, isCompleted, fetchData } = usePagedList(loader, {}, 'books')
    const done = vi.fn()
    // An answer with status 200 but no entries completes the list, even where it claims a next
    // page; otherwise a scroller would ask for ever.
    await fetchData(1, done)
    expect([state.list, isCompleted.value, done.mock.calls]).toEqual([[], true, [[true]]])
  },
)

// Neither answer has `hasNextPage` or a total. Page by page, 15 and 15 are full and the third
// page's 10 are fewer than 15, which ends the list after 3 calls. Whole, the first 40 look like a
// full page; the second call asks for page floor(40 / 15) + 1 = 3, brings nothing new and ends it.
test.each<[what: string, answer: (query: { page: number; pageSize: number }) => number[], calls: number]>([
  ['page by page', ({ page, pageSize }) => forty.slice((page - 1) * pageSize, page * pageSize), 3],
  ['whole, whatever is asked for', () => forty, 2],
])('a list ends where it is complete, though nobody says so: it comes %s', async (_what, answer, calls) => {
  const loader = vi.fn(async (query: { page: number; pageSize: number }) => {
    const items = answer(query).map(id => ({ id }))
    return { status: 200, data: { items } } as ApiResponse<PagedResult<{ id: number }>>
  })
  const { state, totalCount, isCompleted, fetchNext } = usePagedList(loader)
  // Five rounds at most, so a list that never completes fails the test instead of hanging it.
  for (let asked = 0; asked < 5 && !isCompleted.value; asked++) await fetchNext()
  expect(state.list.map(({ id }) => id)).toEqual(forty)
  expect([totalCount.value, loader.mock.calls.length]).toEqual([40, calls])
})

test('after a change of the filter, late answers for the old one are dropped', async () => {
  const answers: ((answer: ReturnType<typeof page>) => void)[] = []
  const loader = vi.fn<(query: { type?: string }) => Promise<ReturnType<typeof page>>>(
    () => new Promise(resolve => answers.push(resolve)),
  )
  const params = { type: 'old' }
  const { state, loading, fetchData } = usePagedList(loader, params, 'books')
  const old = fetchData(1)
  // `params` is copied into each request when it is made, so changing the object in place affects
  // the second call and not the first.
  params.type = 'new'
  const now = fetchData(1)
  // The second start raised the count of restarts, so this answer is dropped before it can touch
  // the list or `loading`, which now belongs to the newer request.
  answers[0]!(page([1], 1, false))
  await old
  expect([state.list, loading.value]).toEqual([[], true])
  answers[1]!(page([2], 1, false))
  await now
  expect([state.list, loading.value]).toEqual([[2], false])
  expect(loader.mock.calls).toMatchObject([[{ type: 'old' }], [{ type: 'new' }]])
})

test('a failed page leaves the list as it is, stops the scrolling and can be asked for again', async () => {
  const loader = vi.fn(getBooks)
  const { state, loading, failure, fetchData } = usePagedList(loader, { pageSize: 20 }, 'books')
  await fetchData()
  const refusal = { status: 500, data: '人数已满' } as never
  for (const [answer, reason] of [
    [Promise.reject(new Error('Network Error')), '网络不通，请稍后再试'],
    [refusal, '人数已满'],
  ] as const) {
    const done = vi.fn()
    // Only the next call fails; after that the loader is `getBooks` again, which lets the last
    // request for page 2 succeed.
    loader.mockImplementationOnce(async () => answer)
    await fetchData(2, done)
    expect([state.list.length, loading.value, failure.value]).toEqual([20, false, reason])
    // `done` gets true although the list isn't complete: this keeps a scroller from repeating the
    // failing request by itself.
    expect(done).toHaveBeenCalledExactlyOnceWith(true)
  }
  await fetchData(2)
  expect([state.list.length, failure.value]).toEqual([40, ''])
})

test('a table of loaders is read by type; course notices have neither type nor status', async () => {
  const empty = { items: [], hasNextPage: false, totalCount: 0, totalPages: 0 }
  const answer = { status: 200, data: empty } as unknown as ApiResponse<PagedResult<string>>
  const loader = () => vi.fn<(query: Fields) => Promise<typeof answer>>(async () => answer)
  const loaders = { 课程: loader(), 系统: loader() }
  const params = { type: '课程', status: '未读' }
  const { fetchData } = usePagedList(loaders, params)
  await fetchData()
  // `type` and `status` were deleted from the request's copy, not from `params`, so the status is
  // still there for the second request.
  params.type = '系统'
  await fetchData()
  expect(loaders.课程).toHaveBeenCalledExactlyOnceWith({ page: 1, pageSize: 15 })
  expect(loaders.系统).toHaveBeenCalledExactlyOnceWith({
    page: 1,
    pageSize: 15,
    type: '系统',
    status: '未读',
  })
})

test('however many entries leave the list or come to it, every one of the server is shown exactly once', async () => {
  let marks = forty.map(id => ({ id, isRead: false }))
  const loader = vi.fn(async ({ page, pageSize }: { page: number; pageSize: number }) => {
    const left = marks.filter(({ isRead }) => !isRead)
    // Copies, as from a real server: a change to a shown entry must not change the server's entry
    // too.
    const items = left.slice((page - 1) * pageSize, page * pageSize).map(mark => ({ ...mark }))
    const data = { items, hasNextPage: page * pageSize < left.length, totalCount: left.length, totalPages: 0 }
    return { status: 200, data } as ApiResponse<PagedResult<{ id: number; isRead: boolean }>>
  })
  const { state, isCompleted, fetchNext, renew } = usePagedList(
    loader,
    { pageSize: 10 },
    undefined,
    one => !one.isRead,
  )
  const remove = (ids: number[]) => {
    marks = marks.filter(({ id }) => !ids.includes(id))
    state.list = state.list.filter(({ id }) => !ids.includes(id))
  }
  const read = (id: number) => [...marks, ...state.list].forEach(one => (one.isRead ||= one.id === id))

  await fetchNext()
  remove([0, 3, 5])
  await fetchNext() // the first page again: it has three new ones
  // Nine of the ten shown entries still count now, so floor(9 / 10) = 0 leads to page 1 once more,
  // where 13 has moved up.
  read(7) // stays in sight
  await fetchNext()
  // This answer, 14 to 23, is cut before 1 and 2 go. Eighteen entries count afterwards, so page 2
  // is asked again and yields 24 and 25, which had moved up; going straight to page 3 would skip
  // them.
  const waiting = fetchNext()
  remove([1, 2]) // while the next page is on its way
  await waiting
  while (!isCompleted.value) await fetchNext()
  expect(state.list.map(({ id }) => id)).toEqual(forty.filter(id => ![0, 1, 2, 3, 5].includes(id)))
  expect(loader.mock.calls.length).toBeLessThan(9)

  for (const count of [2, 12, 40]) {
    // Multiplying by the count gives each round ids of its own: 200 and 201, then 1200 to 1211,
    // then 4000 to 4039.
    marks.splice(1, 0, ...forty.slice(0, count).map(id => ({ id: id + 100 * count, isRead: false }))) // the first is pinned
    await renew()
    while (!isCompleted.value) await fetchNext()
    // Checks that no unread entry is missing, whatever the order.
    expect(state.list).toEqual(expect.arrayContaining(marks.filter(({ isRead }) => !isRead)))
  }
  marks = marks.slice(3, 9) // the others were taken away elsewhere
  await renew()
  expect(state.list).toEqual(marks)
})

test.each([true, false])(
  'what was taken away elsewhere leaves a renewed list, and takes nothing else along (platform tells of a next page: %s)',
  async tells => {
    let marks = forty.map(id => ({ id }))
    const loader = async ({ page }: { page: number; pageSize: number }) => {
      const items = marks.slice((page - 1) * 10, page * 10) // never more, whatever is asked for
      // Spreading `false` adds nothing, so `hasNextPage` is then absent, not false.
      const data = { items, ...(tells && { hasNextPage: page * 10 < marks.length }) }
      return { status: 200, data } as ApiResponse<PagedResult<{ id: number }>>
    }
    const { state, isCompleted, fetchNext, renew } = usePagedList(loader, { pageSize: 10 })
    await fetchNext()
    await fetchNext()
    marks = marks.filter(({ id }) => ![5, 12].includes(id))
    await renew()
    while (!isCompleted.value) await fetchNext()
    expect(state.list).toEqual(marks)
    marks = marks.slice(3, 9)
    // Six entries are left where more were shown. `renew` stops at page 1 if told that no page
    // follows, else at the empty page 2.
    await renew()
    expect(state.list).toEqual(marks)
  },
)

test('who often comes back to a list, and has read all of it, still gets what follows', async () => {
  const pages: number[] = []
  const loader = async ({ page, pageSize }: { page: number; pageSize: number }) => {
    pages.push(page)
    const items = forty.slice((page - 1) * pageSize, page * pageSize).map(id => ({ id, isRead: false }))
    const data = { items, hasNextPage: page < 4, totalCount: 40, totalPages: 4 }
    return { status: 200, data } as ApiResponse<PagedResult<{ id: number; isRead: boolean }>>
  }
  const { state, fetchNext, renew } = usePagedList(loader, { pageSize: 10 }, undefined, one => !one.isRead)
  await fetchNext()
  await renew()
  state.list.forEach(one => (one.isRead = true))
  // None of the ten shown entries counts any more, so page 1 is asked first and brings nothing
  // new. The loop then goes on to page 2, whose ten make twenty.
  await fetchNext()
  expect([Math.min(...pages), state.list.length]).toEqual([1, 20])
})

test('what the user reads and deletes while a list renews itself stays read and deleted', async () => {
  const marks = forty.map(id => ({ id, isRead: false }))
  const work = vi.fn<() => void>()
  const { state, fetchNext, renew } = usePagedList(async () => {
    const items = marks.map(mark => ({ ...mark }))
    // `work` runs after the entries were copied, so the answer is older than what the user does in
    // it. `renew` sees that the list has changed meanwhile and asks again; taking the first answer
    // would bring entry 1 back and show entry 0 as unread.
    await Promise.resolve().then(work)
    return { status: 200, data: { items, hasNextPage: false } } as ApiResponse<PagedResult<(typeof marks)[0]>>
  })
  await fetchNext()
  work.mockImplementationOnce(() => {
    state.list[0]!.isRead = marks[0]!.isRead = true
    state.list = state.list.filter(({ id }) => id !== 1)
    marks.splice(1, 1)
  })
  await renew()
  expect(state.list).toEqual(marks)
})
