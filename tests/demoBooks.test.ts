/*
 * Checks through the HTTP API that the seeded books hold together: what their articles refer to
 * exists, the store's search finds the expected titles, and a book opens with the right classes
 * for whoever asks. One server is shared and set back to its seed before each test, so the fixed
 * ids and names hold. Calls are made as a visitor until a test signs somebody in.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { ArticleDetails } from '../src/service/api/articles.ts'
import type { BookInfoRecord } from '../src/service/api/books.ts'
import type { BookDetailRecord, BookListAnswer } from '../src/service/api/bookstore.ts'
import { startStandIn, type StandIn } from '../stand-in/startStandIn.ts'

let server: StandIn
beforeAll(async () => void (server = await startStandIn()))
beforeEach(() => server.reset())
afterAll(() => server.close())

/**
 * `T` is merely asserted, and the status isn't looked at: an error's JSON comes back just like an
 * answer and fails in the checks that follow.
 */
const fetchJson = async <T>(path: string, method = 'GET') =>
  (await (await fetch(`${server.origin}/api-v2${path}`, { method })).json()) as T

test.each([11, 12, 13, 14, 15])('everything that the articles of book %i show is there', async bookId => {
  const { contents } = await fetchJson<BookInfoRecord>(`/book/contents?id=${bookId}`)
  expect(contents.length).toBeGreaterThan(2)
  // A set, so a file shown in several articles is fetched once.
  const addresses = new Set<string>()
  for (const { id, structure } of contents) {
    const { htmlBody } = await fetchJson<ArticleDetails>(`/article/details?id=${id}`)
    const ids = Array.from(htmlBody.matchAll(/ data-block-id="(\w+)"/g), ([, blockId]) => blockId!)
    // Each heading in the table of contents needs a block of the same id in the text; the text may
    // have further blocks.
    expect(ids).toEqual(expect.arrayContaining((structure as { id: string }[]).map(heading => heading.id)))
    const isTwin = (blockId: string) => blockId === 'twin' // the handbook shows what old books may hold
    // Keeps ids that have occurred before: "a", "b", "a" would leave the second "a". Repeated ids
    // would make it unclear which block is meant.
    expect(ids.filter((blockId, n) => ids.indexOf(blockId) !== n && !isTwin(blockId))).toEqual([])
    for (const [, address] of htmlBody.matchAll(/="(http[^"]+\/files\/[^"]+)"/g)) addresses.add(address!)
  }
  // A good file gives an empty list and a bad one its address, so after `flat` the failure names
  // just the bad ones.
  const missing = Array.from(addresses, async address => {
    const answer = await fetch(address)
    // "NaN" in a drawing betrays a coordinate whose calculation failed, though the file itself is
    // delivered.
    const isDrawnWell = !address.endsWith('.svg') || !(await answer.text()).includes('NaN')
    return answer.ok && isDrawnWell ? [] : address
  })
  expect((await Promise.all(missing)).flat()).toEqual([])
})

test.each([
  ['keyword=护理学', ['护理学导论（第三版）']],
  ['keyword=9787630997733', ['数据结构与算法基础']], // a book number without its dashes
  ['categoryId=31', ['信息技术（基础模块）', '图形图像处理']], // a subject with its branches
  ['categoryId=11&pressId=1,2&sort=sales&pageSize=2', ['高等数学（上册）', '线性代数']],
])('the store finds %s', async (query, names) => {
  const { books } = await fetchJson<BookListAnswer>(`/book/list?${query}`)
  // The order counts too, which is how the last row checks sorting by sales and the page size of
  // two.
  expect(books.items.map(book => book.name)).toEqual(names)
})

test('a book opens in the class of its reader, and in a class of its own for who tries it out', async () => {
  const open = (bookId: number) => fetchJson<BookInfoRecord>(`/book/contents?id=${bookId}`)
  expect((await open(12)).roomId).toBeUndefined()
  server.signIn('lin')
  expect(await open(12)).toMatchObject({ teacherId: 7, roomId: 201, teacherRooms: [] })
  server.signIn('wang')
  // The classes have to come in just this order and number; 200, which has ended, stands last.
  expect(await open(12)).toMatchObject({
    teacherId: 7,
    teacherRooms: [201, 202, 204, 205, 206, 200].map(id => ({ id })),
  })

  expect(await fetchJson<BookDetailRecord>('/book/details?id=13')).toMatchObject({ demoRoleType: 'teacher' })
  // The role was on offer before; this call precedes `open(13)`, which then has to show the one
  // demonstration class.
  await fetchJson('/user/ensuresuperrolerecord?bookId=13', 'POST')
  const { demoRoleType, demoTeacherRooms } = await open(13)
  expect({ demoRoleType, demoTeacherRooms }).toMatchObject({
    demoRoleType: 'teacher',
    demoTeacherRooms: [{ name: '演示班' }],
  })
})
