/*
 * Checks what the global store holds after its setters have run and what a newly created store
 * reads back from localStorage. A second start() within a test plays the part of a page reload,
 * since it replaces Pinia but leaves the storage alone. Further tests cover the open book with its
 * demo mode, the marks of an article and the password rule.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import type { NoteRecord } from '../api/articles'
import type { BookInfoRecord } from '../api/books'
import { useGlobalStore } from './globalStore'

/** Starts the application anew, with what the last visit has stored. */
function start() {
  // With the old Pinia useGlobalStore would return the existing store, and the stored fields
  // wouldn't be read again.
  setActivePinia(createPinia())
  return useGlobalStore()
}
type Store = ReturnType<typeof start>
beforeEach(() => localStorage.clear())

// The last two columns differ where clearing a field removes its entry: the errata count is 0 at
// once, but null after the next start.
test.each<[string, (store: Store) => void, keyof Store, now: unknown, next: unknown]>([
  ['a class', store => store.setRoomId(201), 'roomId', 201, 201],
  ['no class', store => store.setRoomId(null), 'roomId', null, null],
  ['a counter', store => store.setNotificitionCount(3), 'notificationCount', 3, 3],
  ['no counter', store => store.setNotificitionErrataCount(null), 'errataCount', 0, null],
  ['the font size', store => store.setArticleFontSize(18), 'articleFontSize', 18, 18],
  ['the preparation mode', store => store.setReaderMode(true), 'isPrepareMode', true, true],
  ['no reader mode', store => store.setReaderMode(''), 'isPrepareMode', '', false],
  [
    'a college',
    store => store.setTenantItem({ identifier: 'art' }),
    'tenantItem',
    { identifier: 'art' },
    { identifier: 'art' },
  ],
  ['no college', store => store.setTenantItem(null), 'tenantItem', {}, {}],
  [
    'rights',
    store => store.setAssistantPermissions(['ViewReport']),
    'assistantPermissions',
    ['ViewReport'],
    ['ViewReport'],
  ],
  ['no rights', store => store.setAssistantPermissions(null), 'assistantPermissions', [], []],
  ['nobody to assist', store => store.setAssistantUserId(''), 'assistantUserId', null, null],
])('%s, now and at the next start', (_, act, field, now, next) => {
  const store = start()
  // Gives two fields a stored value first, so that the rows which clear them show that the old
  // entry is gone, not just that none was written.
  store.setNotificitionErrataCount(7)
  store.setAssistantUserId(7)
  act(store)
  expect(store[field]).toEqual(now)
  expect(start()[field]).toEqual(next)
})

test('what is stored but cannot be read counts as nothing', () => {
  // One broken text serves for both ways of reading: the JSON fields fall back to their defaults,
  // while the numbers become NaN and then null, which for the font size ends in 16.
  for (const key of ['bookInfo', 'tenantInfo', 'assistantPermissions', 'articleFontSize', 'roomId'])
    localStorage.setItem(key, '{"id":')
  const { bookInfo, tenantInfo, assistantPermissions, articleFontSize, roomId } = start()
  expect([bookInfo, tenantInfo, assistantPermissions, articleFontSize, roomId]).toEqual([
    {},
    {},
    [],
    16,
    null,
  ])
})

test('the highlight engine is held as it is, and observers hear of it', () => {
  const store = start()
  const seen = vi.fn()
  watch(() => store.highlighter, seen, { flush: 'sync' })
  const engine = { remove: vi.fn() }
  store.setHighLighter(engine)
  // Compares by identity: the engine must come back as the same object, not as a reactive proxy
  // around it.
  expect(seen.mock.lastCall?.[0]).toBe(engine)
})

/**
 * The child is listed before its parent, so the tree can't be right by mere order of arrival.
 */
const book: BookInfoRecord = {
  id: 12,
  name: '数据结构',
  author: '王老师',
  demoRoleType: 'student',
  contents: [
    { id: 2, name: '栈', parentId: 1, structure: [{ id: 'b2', tagName: 'H2', text: '入栈' }] },
    { id: 1, name: '线性表', structure: [{ id: 'b1', tagName: 'H2', text: '概述' }] },
  ],
}

test('the open book can be given more fields, also after a restart', () => {
  start().setBookInfo(book)
  const store = start()
  // The spread passes on the same contents array. setBookInfo recognises it by identity and keeps
  // it, where otherwise it would build a tree out of one already built.
  store.setBookInfo({ ...store.bookInfo, coverUrl: 'cover.svg' })
  expect(store.bookInfo.coverUrl).toBe('cover.svg')
  // A single chapter is left at the top, with its own heading before that of its child.
  expect(store.bookInfo.contents?.map(({ structure }) => structure.map(({ text }) => text))).toEqual([
    ['概述', '入栈'],
  ])
})

test('a book that is too large to store opens, and the next start does not show the one before', () => {
  const store = start()
  // Puts a small book into the storage, which the failed write below must not leave behind.
  store.setBookInfo({ id: 11, name: '线性代数' })
  const storage = localStorage
  const setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  // Only writing fails; removal still reaches the real storage, so that the old entry can be
  // deleted.
  vi.stubGlobal('localStorage', { setItem, removeItem: (key: string) => storage.removeItem(key) })
  store.setBookInfo(book)
  // Has to precede the next start(), which calls getItem, and the stub has none.
  vi.unstubAllGlobals()
  expect([store.bookInfo.name, start().bookInfo]).toEqual(['数据结构', {}])
})

test('a book is in demo mode while its record says so, and never after a restart', () => {
  const store = start()
  store.setBookInfo(book)
  // The record's demoRoleType has added '12' already; adding first removes the same id, so it
  // stays in the list once.
  store.addDemoBookId('12')
  // A record without an id leaves the list alone: closing the book doesn't end its demo mode.
  store.setBookInfo({})
  expect(store.demoBookIds).toEqual(['12'])
  store.setBookInfo({ ...book, demoRoleType: '' })
  expect(store.demoBookIds).toEqual([])
  store.addDemoBookId(12)
  // The list is never read from the storage, so a new store begins without any.
  expect(start().demoBookIds).toEqual([])
})

test('the marks of the open article follow what the user does', () => {
  const store = start()
  const remove = vi.fn()
  store.setHighLighter({ remove })
  const mark = (id: number, body: string) => ({ id, body, location: { id: `h${id}` } }) as NoteRecord
  store.setMineHighlights([mark(1, '旧')])
  store.addMineHighlights(mark(2, ''))
  // The location arrives as JSON text here and is parsed, since removal needs location.id to tell
  // the engine which mark to drop.
  store.updateMineHighlights({ type: 'note', data: { ...mark(1, '新'), location: '{"id":"h1"}' } })
  expect(store.mineHighlights).toEqual([{ ...mark(1, '新'), type: 'note' }, mark(2, '')])
  // The string '1' finds the record with the number 1, and the engine gets the location's id, h1.
  store.removeMineHighlights('1')
  expect(remove).toHaveBeenCalledExactlyOnceWith('h1')
  // Ids that aren't in the list change nothing: no second call to the engine, and an update adds
  // no record.
  store.removeMineHighlights(9)
  store.updateMineHighlights({ type: 'note', data: mark(9, '') })
  expect(store.mineHighlights).toEqual([mark(2, '')])
})

// The last two rows mark the upper limit: 3 + 61 = 64 characters pass, 3 + 62 = 65 don't. 'Ab1!'
// has all three kinds but is too short, and a space or a Chinese character rules a password out
// even if the rest would do.
test.each([
  ['Abc123!x', true],
  ['abc1234`', true],
  ['abc_1234', true],
  ['12345678!', false],
  ['abcdefgh!', false],
  ['abcd1234', false],
  ['Ab1!', false],
  ['abc123! x', false],
  ['密码abc123!', false],
  [`a1!${'a'.repeat(61)}`, true],
  [`a1!${'a'.repeat(62)}`, false],
])('the password %s is allowed: %s', (password, isAllowed) => {
  expect(start().regex.test(password)).toBe(isAllowed)
})
