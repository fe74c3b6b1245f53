/*
 * Drives the toolbar for selected text with a real mouse in a real browser, against a simulated
 * platform whose stored notes can be read and whose calls can be made to fail or wait. Most tests
 * open an article, drag over words, press a button, and then compare the marks in the text with
 * the notes on the server. Both are polled, because they change at different moments. Each test
 * depends on the sign-in and book data that beforeEach prepares.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { getBookContents } from '@/service/api/books'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../../../tests/setup/onServer'
import { selectText } from '../../../../tests/setup/selectText'
import Article from '../../Article.vue'
import { useContentReady } from '@/service/book/contentReady'
import CreateNote from '../../CreateNote.vue'
import { loadTextParts } from '../../textParts'

// Has to be done before an article is mounted: useTextParts takes the parts that are loaded at
// that moment.
await loadTextParts()

const globalStore = useGlobalStore()
const { articleReady, cardsReady } = useContentReady()
/**
 * Without an article id nothing is rendered, so setting it to undefined unmounts the article and
 * the note dialog.
 */
const Page = ({ articleId }: { articleId?: number }) =>
  articleId && [h(Article, { bookId: 12, articleId }), h(CreateNote)]
Page.props = ['articleId']

/**
 * Looked up at each call, because reopening the article replaces the element.
 */
const getText = () => document.getElementById('text-wrap')!
/**
 * A mark that crosses other elements consists of several pieces; joined, they read as the marked
 * words again.
 */
const readMarks = () => Array.from(getText().querySelectorAll('i'), mark => mark.textContent).join('')
const findMark = (words: string) =>
  page.elementLocator(selectText(getText(), words).startContainer.parentElement!)
const button = (name: string) => page.getByRole('button', { name, exact: true })
const whenReady = () =>
  expect.poll(() => articleReady.value && cardsReady.value, { timeout: 5000 }).toBe(true)

/** Lin's notes and underlines in an article. */
const readNotes = (articleId: number) =>
  onServer(
    ({ db }, id) =>
      db.notes
        .filter(note => note.userId === 5 && note.articleId === id)
        .map(({ text, body, color, lineType }) => [text, body || `${color} ${lineType}`].join(': ')),
    articleId,
  )
/** The platform refuses the next of these calls, and says so. */
const refuse = (call: string) => onServer((server, call) => server.fail(call, 500, call), call)

/** Drags the mouse over words of one paragraph. */
async function drag(from: string, to = from) {
  // This range only serves to find out where the words are; the mouse then makes the selection
  // that is tested.
  const range = selectText(getText(), from, to)
  const { commonAncestorContainer: node } = range
  const paragraph = (node instanceof Element ? node : node.parentElement!).closest('p')!
  const box = paragraph.getBoundingClientRect()
  const rects = [...range.getClientRects()]
  // Words that wrap have a rectangle for each line: the drag goes from the start of the first to
  // the end of the last.
  const [first, last] = [rects[0]!, rects.at(-1)!]
  // Positions count from the paragraph's corner. One pixel inwards keeps the pointer on the first
  // and last characters.
  await userEvent.dragAndDrop(paragraph, paragraph, {
    sourcePosition: { x: first.left + 1 - box.left, y: first.top + first.height / 2 - box.top },
    targetPosition: { x: last.right - 1 - box.left, y: last.top + last.height / 2 - box.top },
  })
}

async function open(articleId: number) {
  const routes = [{ path: '/:articleId', name: 'ReaderRead', component: Article }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push(`/${articleId}`)
  const host = mount(Page, {
    props: { articleId },
    attachTo: document.body,
    global: { plugins: [router], directives: { dialogDrag: {} } },
  })
  onTestFinished(async () => {
    // Unmounting lets the article do its leaving work while the test's server state still exists.
    await host.setProps({ articleId: undefined })
    await new Promise(resolve => setTimeout(resolve, 100)) // the last report arrives before the platform forgets
  })
  await whenReady()
  return async function reopen() {
    // Setting the same id again would change nothing, so the article has to go first.
    await host.setProps({ articleId: undefined })
    await host.setProps({ articleId })
    await whenReady()
  }
}

// The order matters: the user's data can be fetched only after signing in.
beforeEach(async () => {
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
  globalStore.setBookInfo((await getBookContents(12)).data)
  globalStore.setRoomId(201)
  sessionStorage.clear()
})

test('an underline is made, restyled, found again at the next visit, and removed', async () => {
  const reopen = await open(1233)
  await drag('估小了', '又浪费')
  await button('高亮').click()
  await button('粉色').click()
  await button('波浪线').click()
  await expect
    .poll(() => readNotes(1233))
    .toEqual(['估小了要扩容，估大了又浪费: pink-color-highlight wavy-line-highlight'])

  // From here on the marks come from the server, which shows that the style was really stored.
  await reopen()
  await expect.poll(readMarks).toBe('估小了要扩容，估大了又浪费')
  await findMark('估小了').click()
  await expect.element(button('粉色')).toHaveAttribute('aria-pressed', 'true')
  await button('取消高亮').click()
  await expect.poll(() => readNotes(1233)).toEqual([])
  expect(readMarks()).toBe('')
})

test('an underline whose answers get lost is stored once, and gone after the next try', async () => {
  await open(1233)
  await onServer(server => server.fail('/note/create', 0))
  // The first try stores the note but its answer is lost, so no mark appears. The second shows the
  // mark and must not store another note.
  for (const shown of ['', '估小了要扩容，估大了又浪费']) {
    await drag('估小了', '又浪费')
    await button('高亮').click()
    await expect.poll(() => readNotes(1233)).toHaveLength(1)
    await expect.poll(readMarks).toBe(shown)
  }

  await onServer(server => {
    const { id } = server.db.notes.at(-1)!
    // The path names the id, so only the removal of this note loses its answer.
    server.fail(`/note/delete?id=${id}`, 0)
  })
  await findMark('估小了').click()
  await button('取消高亮').click()
  await expect.poll(() => readNotes(1233)).toEqual([])
  await expect.poll(readMarks).toBe('估小了要扩容，估大了又浪费') // nobody knows yet
  // The note is already gone from the server. This try must still remove the mark, and without the
  // message that the content doesn't exist.
  await findMark('估小了').click()
  await button('取消高亮').click()
  await expect.poll(readMarks).toBe('')
  await expect.element(page.getByText('内容不存在或已删除')).not.toBeInTheDocument()
})

test('what is marked before the earlier marks have come stays beside them', async () => {
  // The function that lets the held answer go is kept on the server object, because a later
  // onServer call has to find it there.
  await onServer(server => void Object.assign(server, { release: server.hold('/article/highlights') }))
  await open(1231)
  await drag('把一摞书')
  await button('高亮').click()
  await expect.poll(() => readNotes(1231)).toHaveLength(5)
  await onServer(server => (server as never as { release(): void }).release())
  // The late marks must be added to the new one, not replace it.
  await expect.poll(readMarks).toContain('最后入栈的元素总是最先出栈')
  expect(readMarks()).toContain('把一摞书')
})

test('an underlined term still explains itself', async () => {
  await open(1233)
  await drag('一块记录', '。调用')
  await button('高亮').click()
  await button('蓝色').click()
  // The underline reaches beyond the term, so a tap on the term explains it, while a tap on the
  // other words opens the toolbar.
  await findMark('栈帧').click()
  await expect.element(page.getByText('返回地址的内存块')).toBeVisible()
  await expect.element(button('取消高亮')).not.toBeInTheDocument()
  await findMark('一块记录').click()
  await expect.element(button('取消高亮')).toBeVisible()
})

test('a triple click in front of a task card chooses one paragraph', async () => {
  await open(1231)
  // A triple click can extend a selection to the start of the next block, here the card. The
  // stored text must be that of the paragraph alone.
  const paragraph = getText().querySelector('p:has(+ .card-mount-point)')!
  await userEvent.tripleClick(paragraph)
  await button('高亮').click()
  await expect
    .poll(() => readNotes(1231))
    .toContain(`${paragraph.textContent}: yellow-color-highlight bg-line-highlight`)
})

test('what is selected in a card is left to the card', async () => {
  await open(1231)
  const card = getText().querySelector('.task-component')!
  // 400 characters exceed the limit of 300: if the toolbar judged this selection, it would show
  // its warning.
  card.append('答'.repeat(400))
  getSelection()!.selectAllChildren(card)
  await new Promise(resolve => setTimeout(resolve, 300)) // a selection in the text would be judged by now
  expect(String(getSelection())).toContain('答答答')
  await expect.element(page.getByText('选中的文字不超过300字！')).not.toBeInTheDocument()
})

test('a note stands on the words that were selected for it', async () => {
  await open(1233)
  await drag('估小了', '扩容')
  await button('写笔记').click()
  // While the note is being written its words are already marked, although nothing is stored;
  // cancelling takes the mark away.
  await expect.poll(readMarks).toBe('估小了要扩容')
  await button('取消').click()
  await expect.poll(readMarks).toBe('')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument() // it still gives the focus back

  await drag('内存泄漏')
  await button('写笔记').click()
  await page.getByPlaceholder('请写下你的笔记').fill('容量倍增就好')
  await button('添加笔记').click()
  await expect.poll(() => readNotes(1233)).toEqual(['内存泄漏: 容量倍增就好'])
  await findMark('内存泄漏').click()
  await button('修改笔记').click()
  await expect.element(page.getByPlaceholder('请写下你的笔记')).toHaveValue('容量倍增就好')
})

test('the toolbar stands beside the selected words, within the window', async () => {
  await open(1233)
  const measure = () => {
    const toolbar = document.getElementById('toolbar')!.getBoundingClientRect()
    const chosen = getSelection()!.getRangeAt(0).getBoundingClientRect()
    // Only the side on which the toolbar stands gives a positive distance; if it overlaps the
    // words, neither does.
    return { toolbar, chosen, distance: Math.max(chosen.top - toolbar.bottom, toolbar.top - chosen.bottom) }
  }
  for (const words of ['顺序栈要', '便不存在了', '栈帧入栈', '告终']) {
    await drag(words)
    await expect.element(button('高亮')).toBeVisible()
    const { toolbar, distance } = measure()
    expect(distance).toBeGreaterThan(0)
    expect(Math.min(toolbar.left, toolbar.top)).toBeGreaterThan(0)
    expect([toolbar.right < innerWidth, toolbar.bottom < innerHeight]).toEqual([true, true])
    getSelection()!.removeAllRanges()
  }

  await drag('栈帧入栈')
  await expect.element(button('高亮')).toBeVisible()
  const { distance } = measure()
  // Pushes the words down without a scroll or a new selection, so the toolbar has to notice the
  // changed layout by itself.
  getText().querySelector('p')!.style.height = '200px' // as by a picture that comes late
  await expect.poll(() => measure().distance).toBeCloseTo(distance)
})

test('up to 300 characters can be chosen, and go on with their formulas as TeX', async () => {
  await open(1233)
  const long = document.createElement('p')
  // One character, then 299, a formula whose visible text is a single character, and two more at
  // the end.
  long.innerHTML = `前${'长'.repeat(299)}<span class="math-tex"><mjx-math data-latex="\\frac{1}{2}">½</mjx-math></span>后后`
  long.dataset.blockId = 'long'
  getText().append(long)
  // Starts behind the first character. 299 and the formula make 300, so 300 ends at offset 0 of
  // the last text and 301 at offset 1.
  const select = (length: number) =>
    getSelection()!.setBaseAndExtent(long.firstChild!, 1, long.lastChild!, length - 300)
  const selectedText = `${'长'.repeat(299)}\\(\\frac{1}{2}\\)`

  select(301)
  await expect.element(page.getByText('选中的文字不超过300字！')).toBeVisible()
  expect(getSelection()!.isCollapsed).toBe(true)

  select(300)
  await expect.element(button('复制')).toBeVisible()
  const copied = new DataTransfer()
  // An event with its own DataTransfer shows what the copy handler writes, without touching the
  // system's clipboard.
  long.dispatchEvent(new ClipboardEvent('copy', { clipboardData: copied, bubbles: true }))
  expect(copied.getData('text/plain')).toBe(selectedText)
  expect(copied.getData('text/html')).toContain(
    '长<span class="math-tex math-inline">\\(\\frac{1}{2}\\)</span>',
  )
  // Has to listen before the click, or the event would be over. The context is the whole
  // paragraph, with the formula as TeX too.
  const asked = new Promise(resolve => bus.once('openReaderLookupAi', resolve))
  await button('AI解释').click()
  expect(await asked).toEqual({ selectedText, context: `前${selectedText}后后` })
  await expect.element(button('AI解释')).not.toBeInTheDocument()
})

test('what the platform refuses leaves the marks as they were', async () => {
  await open(1231)
  await expect.poll(readMarks).toContain('线性表。')
  // Taken only after the stored marks have arrived; otherwise their arrival would look like a
  // change.
  const [marks, notes] = [readMarks(), await readNotes(1231)]
  // The refused call's name is also the error message, so seeing it proves that this very call
  // failed before marks and notes are compared.
  const expectNoChange = async (refused: string) => {
    await expect.element(page.getByText(refused)).toBeVisible()
    await expect.poll(readMarks).toBe(marks)
    expect(await readNotes(1231)).toEqual(notes)
  }
  await refuse('/note/create')
  await drag('线性表。', '那一端')
  await button('高亮').click()
  await expectNoChange('/note/create')

  await refuse('/note/changestyle')
  await findMark('线性表。').click()
  await button('蓝色').click()
  await expectNoChange('/note/changestyle')
  // The toolbar is still open and must show the old colour again. The removal below uses it
  // without another tap on the mark.
  await expect.element(button('黄色')).toHaveAttribute('aria-pressed', 'true')

  await refuse('/note/delete')
  await button('取消高亮').click()
  await expectNoChange('/note/delete')

  // These words overlap the old line, so the new one covers both. One is added and one removed,
  // which leaves the number of notes unchanged.
  await drag('线性表。', '那一端')
  await button('高亮').click()
  await expect
    .poll(() => readNotes(1231))
    .toContain(
      '栈是只允许在一端进行插入和删除的线性表。允许操作的那一端: yellow-color-highlight bg-line-highlight',
    )
  await expect.poll(() => readNotes(1231)).toHaveLength(notes.length) // the old line goes once the new one is stored
})
