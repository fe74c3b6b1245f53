import { beforeEach, expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import { createBookmark, getBookmarkList } from '../api/articles'
import { onlyOnce } from './onlyOnce'

const draft = { articleId: 1231, text: '栈', startBlockId: 'lifo', percent: 10 }
const listStored = () => server.db.bookmarks.map(({ startBlockId }) => startBlockId)
const makeCreate = () =>
  onlyOnce({
    write: createBookmark,
    look: () => getBookmarkList(12),
    find: (bookmarks, { startBlockId }) => bookmarks.find(one => one.startBlockId === startBlockId),
    getKey: ({ startBlockId }) => startBlockId,
  })
beforeEach(() => {
  server.signIn('sun')
  server.db.bookmarks = []
})

test.each([
  { loss: 'whose answer got lost', status: 0, isDone: true },
  { loss: 'that a gateway gave up', status: 500, isDone: false },
] as const)('a write $loss ends up done once', async ({ status, isDone }) => {
  const create = makeCreate()
  server.fail('/bookmark/create', status)
  await create(draft).catch(() => {})
  expect(listStored()).toEqual(isDone ? ['lifo'] : [])
  await create({ ...draft, startBlockId: 'top' }) // something else
  expect((await create(draft)).data).toMatchObject({ startBlockId: 'lifo', articleName: expect.any(String) })
  expect(listStored().sort()).toEqual(['lifo', 'top'])
  await create(draft) // on purpose
  expect(listStored()).toHaveLength(3)
})

test('while nobody knows whether it was done, it is not done again', async () => {
  const create = makeCreate()
  server.fail('/bookmark/create', 0)
  server.fail('/bookmark/list', 0)
  server.fail('/bookmark/list', 500)
  await expect(create(draft)).rejects.toThrow('Network Error')
  await expect(create(draft)).rejects.toThrow('Network Error')
  expect((await create(draft)).status).toBe(500)
  expect((await create(draft)).status).toBe(200)
  expect(listStored()).toEqual(['lifo'])
})
