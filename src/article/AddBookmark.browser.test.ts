/*
 * Checks bookmarks in a real browser: the button that sets and removes them, the flags beside the
 * text, the list, and the store they share. `beforeEach` signs lin in and loads book 12 and its
 * bookmarks; a test then mounts a small text through `open`, brings up a whole reader screen, or
 * calls the store directly. Through `onServer` the tests change what the platform holds or make
 * its calls fail, and then compare the platform, the store and the page. The stores are
 * module-wide, so they are loaded anew before each test.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { getBookContents } from '@/service/api/books'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import AddBookmark from './AddBookmark.vue'
import BookMark from './BookMark.vue'
import BookmarkFlags from './view/BookmarkFlags.vue'
import { useBookmarkStore } from './bookmarkStore'
import { useContentReady } from '@/service/book/contentReady'
import { deleteNoteOnce } from './notes/deleteNoteOnce'
import { scrollToBlock } from './scroll/scrollToBlock'

const store = useGlobalStore()
const bookmarkStore = useBookmarkStore()
const { articleReady, updateArticleReady } = useContentReady()
const button = (name: string) => page.getByRole('button', { name })
const listTexts = () => bookmarkStore.bookmarks.map(({ text }) => text)

/**
 * At 60% of the window's height a block is tall enough that scrolling to one moves its neighbour
 * out of the reading position.
 */
const block = (id: string, content: string, className = '') =>
  `<p data-block-id="${id}" class="${className}" style="height: 60vh">${content}</p>`

/**
 * Mounts the text, the bookmark button and the list side by side, without the article component.
 * That is why readiness is announced by hand here, and withdrawn after the test so that the next
 * one doesn't begin with a ready article.
 */
async function open(html: string) {
  const place = { bookId: 12, articleId: 1232 }
  const routes = [{ path: '/', name: 'ReaderRead', component: BookMark }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/')
  const text = h('div', { id: 'text-wrap', innerHTML: html })
  const toggle = h(AddBookmark, { ...place, style: 'position: fixed; top: 0; left: 0' })
  mount(
    { render: () => [text, toggle, h(BookMark, place)] },
    { attachTo: document.body, global: { plugins: [router] } },
  )
  updateArticleReady(true)
  onTestFinished(() => updateArticleReady(false))
}

beforeEach(async () => {
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
  store.setBookInfo((await getBookContents(12)).data)
  await bookmarkStore.fetchBookmarks(12)
  window.scrollTo(0, 0)
})

test('a bookmark marks the block that is being read, and a second tap takes it away', async () => {
  // Nine characters repeated five times make 45, of which the bookmark is expected to keep the
  // first 40. The first 栈 is wrapped in a card whose hidden explanation must not get into that
  // text.
  const words = '用表格比较两种栈。'
  const explained =
    '<span class="ebook-card" data-ebook-type="mark"><i hidden>后进先出的线性表</i><b>栈</b></span>'
  await open(
    block('a', '开头') +
      `<div class="table-p" style="height: 60vh"><table data-block-id="b"><td>${words.repeat(5).replace('栈', explained)}</td></table></div>` +
      block('c', '<img alt=""><em>图3-2</em>', 'img-container') +
      block('d', '结尾').repeat(3),
  )
  // Block b is a table inside a wrapper and takes its text from the cell; block c holds a picture,
  // so the placeholder is stored and not its caption.
  for (const [id, text] of [
    ['b', words.repeat(5).slice(0, 40)],
    ['c', '[图片]'],
  ]) {
    document.querySelector(`[data-block-id="${id}"]`)!.scrollIntoView({ behavior: 'instant' })
    await expect.element(button('添加书签')).toBeVisible()
    await button('添加书签').click()
    // The button is rendered before the list, so the first match is the button itself even if the
    // list offers the same action.
    await expect.element(button('删除书签').first()).toHaveAttribute('title')
    expect(await onServer(({ db }) => db.bookmarks.at(-1))).toMatchObject({
      startBlockId: id,
      text,
      articleId: 1232,
    })
  }
  await button('删除书签').first().click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(listTexts).not.toContain('[图片]')
  await expect.element(button('添加书签')).toBeVisible()
})

test.each([390, 1000, 1440])(
  'in a window of %d px the button means the bookmark that was opened',
  async width => {
    await openScreen('/reader/12/read/1231', { as: 'lin', width })
    await expect.poll(() => articleReady.value && bookmarkStore.areKnown).toBe(true)
    const [bookmark] = bookmarkStore.bookmarks
    // Looks at direct children of the text only, and of those lower than 40 px takes the second to
    // the fourth. With such short blocks several are in the window at once, so the button has to
    // pick the one that was scrolled to.
    const blocks = [...document.querySelectorAll<HTMLElement>('#text-wrap > :is(h2, p)')]
    for (const block of blocks.filter(({ offsetHeight }) => offsetHeight < 40).slice(1, 4)) {
      const startBlockId = block.dataset.blockId!
      bookmarkStore.bookmarks = [{ ...bookmark!, articleId: 1231, startBlockId }]
      scrollToBlock(block)
      await expect.element(button('删除书签').first()).toBeVisible()
    }
  },
)

test('flags stand beside their blocks; one whose block is gone or folded has none', async () => {
  // The length is read before each push and grows with it, so the ids differ: a table of 3
  // bookmarks would give 903, 904 and 905.
  await onServer(({ db }) => {
    const [bookmark] = db.bookmarks
    for (const id of ['a', 'folded', 'gone'])
      db.bookmarks.push({ ...bookmark!, id: 900 + db.bookmarks.length, articleId: 1232, startBlockId: id })
  })
  await open(block('a', '第一段') + `<div hidden>${block('folded', '收起的')}</div>`)
  // `beforeEach` fetched the list before the three bookmarks were added, so it has to be fetched
  // again.
  await bookmarkStore.fetchBookmarks(12)
  mount(BookmarkFlags, { props: { articleId: 1232 }, attachTo: document.body })
  const flags = [...document.querySelectorAll<HTMLElement>('.book-mark')]
  const top = document.querySelector<HTMLElement>('[data-block-id="a"]')!.offsetTop
  // Comparing the whole array checks the count as well: one flag, 20 px below the top of block a,
  // and none for the folded or the missing block.
  expect(flags.map(flag => flag.offsetTop)).toEqual([top + 20])
})

test('the list keeps its numbers when it is narrowed, and leads to the blocks', async () => {
  await open(block('a', '新的第一段'))
  const items = () =>
    Array.from(document.querySelectorAll('.bookmark-item .number'), item => item.textContent)
  expect(items()).toEqual(['书签1', '书签2', '书签3'])
  await page.elementLocator(document.querySelector('.chapter-select .q-select')!).click()
  await page.getByRole('option', { name: /第三章/ }).click()
  await expect.poll(items).toEqual(['书签2', '书签3'])

  await page.getByText('书签3').click()
  await expect.element(page.getByText('当前段落已不存在！')).toBeVisible()
  // The listener has to be in place before the click, or the event would be gone by the time
  // anyone waits for it.
  const asked = new Promise(resolve => bus.once('gotoReaderEvent', resolve))
  await page.getByText('书签2').click()
  expect(await asked).toMatchObject({
    name: 'Read',
    params: { bookId: 12, articleId: 1231, anchor: 'orders' },
  })
})

test('the list asks for the bookmarks of its book, and doesn’t call it empty when they can’t be had', async () => {
  // Fills the store with another book's bookmarks first, so the list can't get by with what
  // `beforeEach` loaded and has to ask for book 12 itself.
  await bookmarkStore.fetchBookmarks(11)
  await onServer(server => server.fail('/bookmark/list?bookId=12', 500, '书签暂时无法加载'))
  await open(block('a', '第一段'))
  await expect.element(page.getByText('书签暂时无法加载')).toBeVisible()
  await button('重新加载').click()
  await expect.element(page.getByText('书签3')).toBeVisible()
})

test('the list belongs to the book opened last, and stays as it is when the platform refuses', async () => {
  // Lets something happen between a request for book 12 and its answer: the answer is held,
  // `meanwhile` runs to its end, and only then is the answer released and awaited. The release
  // function is kept on the server object because a separate `onServer` call needs it.
  const fetchSlowly = async (meanwhile: () => Promise<unknown>) => {
    await onServer(server => void Object.assign(server, { late: server.hold('/bookmark/list?bookId=12') }))
    const late = bookmarkStore.fetchBookmarks(12)
    await meanwhile()
    await onServer(server => (server as never as { late(): void }).late())
    await late
  }
  const draft = { articleId: 1232, text: '新的', startBlockId: 'a', percent: 99 }
  expect(listTexts()).toHaveLength(3)
  // Three bookmarks and the draft must make four, although the answer to the earlier request comes
  // in after the draft was added.
  await fetchSlowly(() => bookmarkStore.addBookmark(draft))
  const texts = listTexts()
  expect([texts.length, texts.at(-1)]).toEqual([4, '新的'])
  // Book 11 is asked for last and has no bookmarks, so the late answer for book 12 must not fill
  // the list again.
  await fetchSlowly(() => bookmarkStore.fetchBookmarks(11))
  expect(listTexts()).toEqual([])

  await bookmarkStore.fetchBookmarks(12)
  // One failure is set for each of the three calls below. None of them may throw or change the
  // list.
  await onServer(server =>
    ['list?bookId=12', 'create', 'delete'].forEach(call => server.fail(`/bookmark/${call}`)),
  )
  await bookmarkStore.fetchBookmarks(12)
  await bookmarkStore.deleteBookmark(1)
  await bookmarkStore.addBookmark(draft)
  expect(listTexts()).toEqual(texts)
})

test('what was deleted on another device leaves the lists at a tap too', async () => {
  const [bookmark] = bookmarkStore.bookmarks
  // Values from the test are handed to the callback as arguments after it, here and in the other
  // `onServer` calls, and not captured from the surrounding scope.
  const note = await onServer(({ db }, id) => {
    db.bookmarks = db.bookmarks.filter(one => one.id !== id)
    const note = db.notes.find(({ userId }) => userId === 5)!
    db.notes = db.notes.filter(one => one !== note)
    return note
  }, bookmark!.id)
  // The platform no longer knows this bookmark, yet the store must drop it. The note below is
  // treated alike: its deletion counts as a success and shows no message that it is missing.
  await bookmarkStore.deleteBookmark(bookmark!.id)
  expect(bookmarkStore.bookmarks).not.toContainEqual(bookmark)
  expect(await deleteNoteOnce(note)).toMatchObject({ status: 200 })
  await expect.element(page.getByText('删除成功！')).toBeVisible()
  await expect.element(page.getByText('内容不存在或已删除')).not.toBeInTheDocument()
})
