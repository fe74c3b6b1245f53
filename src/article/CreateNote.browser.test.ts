/*
 * Checks the note editor: writing, refusing, giving up and changing a note, and what becomes of
 * the words when an answer or the page itself is lost. `signIn` mounts the editor on a reader or
 * preparation route, and `openEditor` opens it by setting the global store, as a selection or a
 * tap on a note would. The tests then fill the field and press the buttons, and compare three
 * places: the platform's notes, the marks in the store and what the editor shows. The store is
 * shared, so `beforeEach` clears rooms, marks and the highlighter's state.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter, type Router } from 'vue-router'
import type { HighlightSource, NoteRecord } from '@/service/api/articles'
import { getBookContents } from '@/service/api/books'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { settings } from '@/service/settings'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { makePicture } from '../../tests/setup/makePicture'
import { onServer } from '../../tests/setup/onServer'
import CreateNote from './CreateNote.vue'

const store = useGlobalStore()
const field = page.getByPlaceholder('请写下你的笔记')
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Without an id the newest note is read, which is the one a test has just stored.
 */
const readNote = (id?: number) =>
  onServer(({ db }, id) => (id ? db.notes.find(note => note.id === id)! : db.notes.at(-1)!), id)

/**
 * Start and end are the same point. That is enough here, since the editor only stores the passage
 * and no text is searched for it.
 */
const point = { blockId: 'lifo', parentTagName: 'P', parentIndex: -2, textOffset: 0 }
const passage: HighlightSource = { startMeta: point, endMeta: point, text: '栈', id: 'a', extra: 'none' }

let router: Router
/**
 * Signs in on the platform before the user is fetched, and goes to the address before mounting, so
 * the editor finds its user and route from the start.
 */
async function signIn(name: string, address = '/read/1231') {
  await onServer((server, name) => server.signIn(name), name)
  await useUserStore().fetchUserInfo()
  const routes = [
    { path: '/read/:articleId', name: 'ReaderRead', component: CreateNote },
    { path: '/prepare/:articleId', name: 'PrepareRead', component: CreateNote },
  ]
  router = createRouter({ history: createMemoryHistory(), routes })
  await router.push(address)
  mount(CreateNote, {
    attachTo: document.body,
    global: { plugins: [router], directives: { dialogDrag: {} } },
  })
}
/**
 * With a note the editor opens to change it, otherwise to add one to a selected passage.
 * `textOffset` moves the start of that passage, which makes it another selection of the same word.
 */
function openEditor(note?: NoteRecord, textOffset = 0) {
  if (!note) store.setSection({ text: '栈', hs: { ...passage, startMeta: { ...point, textOffset } } })
  store.setIsShowNoteDiscuss({ isShow: true, note_discuss: '笔记' })
  if (note) store.setUpdateNoteInfo(note)
}

beforeEach(() => {
  store.setRoomId(201)
  store.setRoomList([])
  store.setMineHighlights([])
  store.setIsHighlighter(null)
})

test('what was typed outlives a refusal, the network’s return and a press on Back', async () => {
  await signIn('lin')
  openEditor()
  // The empty text and one of four characters get different messages, because the second is only
  // one short of the minimum of five.
  for (const [text, fault] of [
    ['', '请输入内容'],
    ['四个字符', '最少5个字'],
  ] as const) {
    await field.fill(text)
    await button('添加笔记').click()
    await expect.element(page.getByText(fault)).toBeVisible()
  }
  await field.fill('后进先出的表')
  await onServer(server => server.fail('/note/create'))
  await button('添加笔记').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  // The link to another article must be held back while unsaved words are in the field. Once the
  // note is stored, the same link works and reloading is no longer suppressed.
  await router.push('/read/1232')
  expect([router.currentRoute.value.path, isNetworkReloadSuppressed()]).toEqual(['/read/1231', true])
  await expect.element(field).toHaveValue('后进先出的表')

  await button('添加笔记').click()
  await expect
    .poll(() => store.mineHighlights)
    .toMatchObject([{ type: 'note', body: '后进先出的表', location: passage }])
  expect(await readNote()).toMatchObject({
    articleId: 1231,
    startBlockId: 'lifo',
    text: '栈',
    isPublic: true,
    roomIds: [201],
  })
  await router.push('/read/1232')
  expect([router.currentRoute.value.path, isNetworkReloadSuppressed()]).toEqual(['/read/1232', false])
})

test('a note whose answer got lost is stored once, with the words of the last try', async () => {
  await signIn('lin')
  const listNotes = () =>
    onServer(({ db }) => db.notes.filter(one => one.articleId === 1231 && one.userId === 5))
  const { length } = await listNotes()
  openEditor()
  await field.fill('后进先出的表')
  // With status 0 the platform carries the call out but the answer is lost, as the count one line
  // further on shows: the note is there although the editor stays open.
  await onServer(server => server.fail('/note/create', 0))
  await button('添加笔记').click()
  await expect.poll(async () => (await listNotes()).length).toBe(length + 1)
  await expect.element(button('添加笔记')).toBeEnabled()
  await field.fill('后进先出的表，只在一端操作')
  await button('添加笔记').click()
  await expect.element(field).not.toBeInTheDocument()
  // Still one note more than at the start: the second press must change the note already stored
  // and not add a twin.
  expect(await listNotes()).toHaveLength(length + 1)
  expect(await readNote()).toMatchObject({ body: '后进先出的表，只在一端操作' })
  expect(store.mineHighlights).toMatchObject([{ type: 'note', body: '后进先出的表，只在一端操作' }])
})

test('a note whose answer got lost is gone once it is given up, or else stands in the text', async () => {
  await signIn('lin')
  const countNotes = () => onServer(({ db }) => db.notes.length)
  const count = await countNotes()
  // On the first round the note is removed after giving up, so the second begins with the same
  // count. There the removal is refused, and the note that remains has to appear among the marks.
  for (const isRefused of [false, true]) {
    openEditor()
    await field.fill('后进先出的表')
    await onServer((server, isRefused) => {
      server.fail('/note/create', 0)
      if (isRefused) server.fail('/note/delete')
    }, isRefused)
    await button('添加笔记').click()
    await expect.poll(countNotes).toBe(count + 1)
    await expect.element(button('添加笔记')).toBeEnabled()
    await button('取消').click()
    if (isRefused) await expect.poll(() => store.mineHighlights).toMatchObject([{ body: '后进先出的表' }])
    else await expect.poll(countNotes).toBe(count)
  }

  openEditor(store.mineHighlights[0]) // of a change one sees what has become of it
  await field.fill('改过的笔记')
  await onServer(server => server.fail('/note/update', 0))
  await button('修改笔记').click()
  await expect.poll(async () => (await readNote()).body).toBe('改过的笔记')
  await expect.element(button('修改笔记')).toBeEnabled()
  await button('取消').click()
  // Giving up a change whose answer was lost must show what the platform now holds, not the words
  // from before.
  await expect.poll(() => store.mineHighlights).toMatchObject([{ body: '改过的笔记' }])
})

test('a note is given up with its mark, also with the phone on its side; the next one begins empty', async () => {
  await page.viewport(844, 390)
  onTestFinished(() => page.viewport(390, 844))
  await signIn('lin')
  openEditor()
  await field.fill('写了一半')
  await page.getByLabelText('公开（仅班级内）').click()
  await button('取消').click()
  // Giving up tells the highlighter, through its mode, to take the mark away, and empties the
  // selected section.
  expect([store.isHighlighter?.mode, store.getSectionData]).toEqual(['note', {}])
  await expect.element(field).not.toBeInTheDocument()

  openEditor()
  await expect.element(field).toHaveValue('')
  await expect.element(page.getByLabelText('公开（仅班级内）')).toBeChecked()
  await router.push('/read/1232') // nothing has been written that a link could lose
  await expect.element(field).not.toBeInTheDocument()
  expect(router.currentRoute.value.path).toBe('/read/1232')
})

test.each([
  ['a phone has ended the page', () => window.dispatchEvent(new Event('pagehide'))],
  ['the browser has crashed', () => vi.advanceTimersByTime(5000)],
])('what was written comes back with the next note after %s', async (_how, end) => {
  await signIn('lin')
  // Only the interval functions are faked. The crash case can thus let five seconds pass at once,
  // while other timers run as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  openEditor()
  await field.fill('后进先出的表')
  end()
  // Keeps what local storage held when the page ended. Giving up the note then clears the draft,
  // and putting the copy back leaves the state a newly loaded page would find.
  const left = { ...localStorage }
  await button('取消').click()
  await expect.element(field).not.toBeInTheDocument()
  Object.assign(localStorage, left)
  openEditor(undefined, 1) // one selects the words anew
  await expect.element(field).toHaveValue('后进先出的表')

  // A note that was given up on purpose must not come back, unlike one that was cut off.
  await button('取消').click()
  await expect.element(field).not.toBeInTheDocument()
  openEditor()
  await expect.element(field).toHaveValue('')
  await button('取消').click()
})

test('what a note says since another device has changed it isn’t replaced without a question', async () => {
  await signIn('lin')
  const note = await onServer(({ db }) => {
    const own = db.notes.find(({ userId, body }) => userId === 5 && body)!
    // The copy is made before the body changes, so the editor opens with the old words while the
    // platform already holds newer ones.
    const shown = { ...own }
    own.body = '在手机上改过'
    return shown
  })
  store.setMineHighlights([note])
  openEditor(note)
  await field.fill('在电脑上改过')
  await button('修改笔记').click()
  const question = page.getByRole('dialog').filter({ hasText: '这条笔记已在别处修改' })
  await question.getByRole('button', { name: '取消' }).click()
  await expect.element(question).not.toBeInTheDocument()
  // Declining the question leaves the words from the other device in place.
  expect((await readNote(note.id)).body).toBe('在手机上改过')
  // The lost answer comes after the change was stored, so the platform now holds this editor's own
  // words.
  await onServer(server => server.fail('/note/update', 0))
  await button('修改笔记').click()
  await button('继续提交').click()
  await expect.poll(async () => (await readNote(note.id)).body).toBe('在电脑上改过')
  await field.fill('在电脑上又改过')
  await button('修改笔记').click() // no question: these are the words of the try before
  await expect.element(field).not.toBeInTheDocument()
  expect((await readNote(note.id)).body).toBe('在电脑上又改过')
})

test('a changed note keeps its pictures, its look and who may see it', async () => {
  await signIn('lin')
  const note = await onServer(({ db }, address) => {
    const own = db.notes.find(({ userId, body }) => userId === 5 && body)!
    // The pictures come in two forms, a bare key and a full address with a suffix. The first must
    // be sent back unchanged, the second as `video/stack.jpg`, without origin, folder prefix and
    // suffix.
    own.images = ['2026/10/a-long-key-of-the-object-store.png', `${address}/files/video/stack.jpg!screenshow`]
    return Object.assign(own, { isPublic: false, color: 'pink-color-highlight' })
  }, settings.cdnOrigin)
  store.setMineHighlights([note])
  openEditor(note)
  await expect.poll(() => document.querySelectorAll('.image-uploader img')).toHaveLength(2)
  const picture = makePicture('新图.png')
  // The new picture joins the two old ones at the end, so their order is checked too.
  await userEvent.upload(page.getByLabelText('上传图片'), picture)
  await field.fill('改过的笔记')
  await button('修改笔记').click()
  const changed = { body: '改过的笔记', isPublic: false, color: 'pink-color-highlight' }
  await expect.poll(() => store.mineHighlights).toMatchObject([changed])
  expect(await readNote(note.id)).toMatchObject({
    ...changed,
    images: [
      '2026/10/a-long-key-of-the-object-store.png',
      'video/stack.jpg',
      expect.stringMatching(/^uploads\/\d+_新图\.png$/),
    ],
  })
  expect(store.isHighlighter).toBeNull()
})

// The columns are the user, the address, the current class, the classes in the store and the
// classes the note must reach. Wang's second case has 999 in the store, but book 12 supplies 201
// and 202; chen gets the same two from an empty store.
test.each([
  ['lin', '/read/1231', null, [], []],
  ['wang', '/read/1231', 201, [201, 202], [201, 202]],
  ['wang', '/prepare/1231', 201, [999], [201, 202]], // the classes of another book; this one knows its own
  ['chen', '/prepare/1231', 202, [], [201, 202]], // an assistant
])('%s at %s, in class %s, shares a note with %s', async (name, address, roomId, rooms, expected) => {
  await signIn(name, address)
  // The book is set before the editor opens, since on the preparation route its classes decide who
  // receives the note.
  store.setBookInfo((await getBookContents(12)).data)
  store.setRoomId(roomId)
  store.setRoomList(rooms.map(id => ({ id, name: '' })))
  openEditor()
  await field.fill('大家都看看')
  await button('添加笔记').click()
  await expect.poll(async () => (await readNote()).body).toBe('大家都看看')
  expect((await readNote()).roomIds).toEqual(expected)
})
