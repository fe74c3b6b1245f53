import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import Notebook from './Notebook.vue'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name })
const card = (words: string) => page.getByRole('article').filter({ hasText: words })
/**
 * Reads the page at once, without waiting. Wrap it in expect.poll wherever the list may still be
 * changing.
 */
const countCards = () => document.querySelectorAll('.note-single').length

const desk = { at: '/reader/12/notebook', width: 1440 }
// The window outlives a test, and the list grows with scrolling, so a position left over could
// load more cards than a test expects.
beforeEach(() => window.scrollTo(0, 0))

test('only the view chosen last is shown; underlines can’t be edited', async () => {
  // The function that lets the held answer go is kept on the server object, because a later
  // callback has to call it.
  await onServer(server => void Object.assign(server, { late: server.hold('/book/notes') }))
  await openScreen(Notebook, { ...desk, as: 'lin' })
  await tab('教师笔记').click()
  await expect.element(card('均摊分析')).toBeVisible()
  // Taken while the held answer is still out. After its release and two quick switches the count
  // must settle here again; notes of another view mixed in would change it.
  const shown = countCards()
  await onServer(server => (server as never as { late(): void }).late())
  await tab('我的笔记').click()
  await tab('教师笔记').click()
  await expect.poll(countCards).toBe(shown)

  await tab('我的笔记').click()
  await expect.element(card('对应 ++top').getByRole('button', { name: '编辑' })).toBeVisible()
  const underline = card('原来的值仍留在数组里')
  // Waiting for this button first proves that the card is drawn, so the missing edit button below
  // means something.
  await expect.element(underline.getByRole('button', { name: '删除' })).toBeVisible()
  await expect.element(underline.getByRole('button', { name: '编辑' })).not.toBeInTheDocument()
})

test('what a class noted on the same words shares a card, and its teacher can hide one of the notes', async () => {
  await openScreen(Notebook, { ...desk, as: 'wang' })
  await tab('班级笔记').click()
  const shared = card('最后入栈的元素总是最先出栈')
  await expect.element(shared.getByText('羽毛球筒')).toBeVisible()
  // While folded, the card shows one note of the group; a click on that note brings out the
  // others.
  await expect.element(shared.getByText('“撤销”按钮')).not.toBeInTheDocument()
  await shared.getByText('羽毛球筒').click()
  await expect.element(shared.getByText('“撤销”按钮')).toBeVisible()

  await shared.getByRole('button', { name: '禁用' }).nth(2).click()
  await button('确认').click()
  await expect.element(page.getByText('禁用成功')).toBeVisible()
  const locked = await onServer(({ db }) => db.notes.filter(note => note.isLocked).map(({ body }) => body))
  expect(locked).toContain('羽毛球筒！最后塞进去的球最先拿出来。')
  await expect.poll(() => shared.getByRole('button', { name: '解锁' }).length).toBe(2) // one was hidden before
})

test('a classmate’s note keeps to its card, whatever look was stored with it', async () => {
  await onServer(({ db }) => db.notes.forEach(note => (note.color = 'fullscreen z-max')))
  await openScreen(Notebook, { ...desk, as: 'wang' })
  await tab('班级笔记').click()
  await card('羽毛球筒').getByText('羽毛球筒').click()
  // This click is the proof: a card that took the stored words as classes and spread over the
  // screen would catch it instead of the tab.
  await tab('教师笔记').click()
  await expect.element(card('均摊分析')).toBeVisible()
})

test('quoted code has the lines and brackets that the reader marked; only formulas are drawn', async () => {
  const code = "if x:\n    sed 's/\\(a*\\)b/'"
  await onServer(({ db }, code) => {
    const note = db.notes.find(({ body }) => body.includes('对应 ++top'))!
    note.text = `${code} \\(n^2\\)`
    // Both fields end in the same formula, once as source and once as drawn. The brackets in the
    // sed command are the same in both, so they are code and must not be drawn.
    note.location = JSON.stringify({ ...JSON.parse(note.location), text: `${code} 𝑛2` })
  }, code)
  await openScreen(Notebook, { ...desk, as: 'lin' })
  await expect.element(card('对应 ++top')).toBeVisible()
  const quote = card('对应 ++top').element().querySelector('blockquote')!
  // innerText follows the layout, so a collapsed line break or lost indentation would show here.
  expect(quote.innerText).toBe(`${code} \\(n^2\\)`)
  expect([...quote.querySelectorAll('.math-tex')].map(formula => formula.textContent)).toEqual(['\\(n^2\\)'])
})

test('“跳转” opens the fold in which the marked words stand, and shows them', async () => {
  await onServer(({ db }) => {
    // Indexes count from 0: sixty paragraphs come first, as 0 to 59, so the marked one is 60.
    // Offsets 0 to 3 span its three characters.
    const place = { blockId: 'fold', parentTagName: 'P', parentIndex: 60, textOffset: 0 }
    const note = db.notes.find(({ body }) => body.includes('对应 ++top'))!
    const location = JSON.stringify({
      startMeta: place,
      endMeta: { ...place, textOffset: 3 },
      text: '四十二',
    })
    Object.assign(note, { startBlockId: 'fold', endBlockId: 'fold', text: '四十二', location })
    const htmlBody = `<div class="content-collapse-container" data-block-id="fold"><div class="cc-label">证明</div>
      <div class="content-collapse" style="display: none">${'<p>先证必要性</p>'.repeat(60)}<p>四十二</p><div class="cc-collapse">收起</div></div></div>`
    db.articleChanges[note.articleId] = { htmlBody }
  })
  await openScreen('/reader/12/notebook', { as: 'lin', width: 1440 })
  await card('对应 ++top').click()
  await button('跳转').click()
  await expect.element(page.getByText('四十二'), { timeout: 5000 }).toBeInViewport()
})

test('in the sheet, the list begins with the open article’s notes', async () => {
  await openScreen(Notebook, { as: 'lin', at: '/reader/12/read/1232', props: { articleId: '1232' } })
  await expect.element(card('对应 ++top')).toBeVisible()
  expect(countCards()).toBe(3)
  await page.elementLocator(document.querySelector('.chapter-select .q-select')!).click()
  await page.getByRole('option', { name: /第三章/ }).click()
  await expect.poll(countCards).toBeGreaterThan(6)
})

test('the list grows as it is scrolled, and a deleted note leaves no gap in it', async () => {
  await onServer(({ db }) => {
    const [first] = db.notes.filter(({ userId }) => userId === 5)
    // With 15 cards to a load, 32 notes need three loads, the last of them a short one.
    db.notes = Array.from({ length: 32 }, (_, index) => ({
      ...first!,
      id: index + 1,
      body: `第${index + 1}条笔记`,
    }))
  })
  await openScreen(Notebook, { ...desk, width: 390, as: 'lin' })
  await expect.poll(countCards).toBe(15)
  await card('第1条笔记').getByRole('button', { name: '删除' }).click()
  await button('确认').click()
  await expect.element(card('第1条笔记')).not.toBeInTheDocument()
  expect(countCards()).toBe(14) // the rest waits until it is wanted

  const scrollDown = () => window.scrollTo(0, document.documentElement.scrollHeight)
  await expect.poll(() => (scrollDown(), countCards())).toBe(31)
  // Note 16 is the one at risk. Once note 1 is gone, the server's list runs from 2 to 32, and
  // skipping 15 entries would begin at 17.
  await expect.element(card('第16条笔记')).toBeInTheDocument()
  await expect.element(page.getByText('没有更多数据了～')).toBeVisible()

  await onServer(server => server.fail('/note/delete'))
  await card('第32条笔记').getByRole('button', { name: '删除' }).click()
  await button('确认').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  // The server refused, so the card has to stay: 32 notes less the one deleted earlier.
  expect(countCards()).toBe(31)
})
