import { beforeEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { createBookmark, deleteNoteById, getArticleHighlights, getBookmarkList } from '../api/articles'
import { createRoom, getRoomListBySemester, updateRoom } from '../api/rooms'
import { deleteOnce } from './deleteOnce'
import { keepFirst, onlyOnce } from './onlyOnce'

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

test('what nobody is signed in for any more stays, though a visitor finds nothing there', async () => {
  server.signIn('lin')
  const note = server.db.notes.find(({ userId }) => userId === 5)!
  const remove = deleteOnce({
    write: () => deleteNoteById(note.id),
    look: () => getArticleHighlights({ id: note.articleId }),
    isGone: records => !records.some(({ id }) => id === note.id),
  })
  server.fail('/note/delete', 500)
  expect((await remove()).status).toBe(500)
  server.db.sessions = {}
  expect((await remove()).status).toBe(401)
  server.signIn('lin')
  expect((await remove()).status).toBe(200)
  expect(server.db.notes).not.toContain(note)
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

test('what was changed after a lost answer is sent, until it has arrived, and makes nothing new', async () => {
  server.signIn('wang')
  const term = { bookId: 12, semesterId: 51 }
  const create = onlyOnce({
    write: (name: string) => createRoom({ ...term, name, isdemo: false }),
    look: () => getRoomListBySemester(term),
    find: (rooms, name) => rooms.find(room => room.name === name),
    correct: async (room, name) => ({ ...(await updateRoom({ id: room.id, name })), data: room }),
  })
  const listNew = () => server.db.rooms.flatMap(({ name }) => (name.startsWith('新') ? name : []))
  server.fail('/room/create', 0)
  await create('新班').catch(() => {})
  server.fail('/room/update', 0)
  await create('新一班').catch(() => {})
  expect(listNew()).toEqual(['新一班'])
  expect((await create('新二班')).status).toBe(200)
  expect(listNew()).toEqual(['新二班'])
  await create('新三班') // on purpose
  expect(listNew()).toEqual(['新二班', '新三班'])
})

test.each([
  { answer: '查看已提交的', status: 200 },
  { answer: '返回', status: 409 },
])('where the first word counts, the user is told, and “$answer” decides', async ({ answer, status }) => {
  const create = onlyOnce({
    write: createBookmark,
    look: () => getBookmarkList(12),
    find: bookmarks => bookmarks[0],
    correct: keepFirst,
  })
  server.fail('/bookmark/create', 0)
  await create(draft).catch(() => {})
  const second = create({ ...draft, text: '队列' })
  const findButton = () => [...document.querySelectorAll('button')].find(one => one.textContent === answer)
  await vi.waitUntil(findButton)
  findButton()!.click()
  expect((await second).status).toBe(status)
  expect(server.db.bookmarks).toMatchObject([{ text: '栈' }])
})
