/*
 * Opens the whole reader in a browser as the user `lin` and checks what the header, its lists and
 * the window's width do to the address and the text. Loading and routing finish in their own time,
 * so most checks retry until they hold. The two mocks below apply to every test here, which makes
 * both lists arrive late throughout.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openScreen } from '../../../tests/setup/openScreen'

/**
 * Given to checks that wait for a text to load or to be laid out anew.
 */
const patiently = { timeout: 5000 }

// the kit places a menu within half a second of its opening, or not at all
const loadLate = vi.hoisted(() => async <T>(load: () => Promise<T>) => {
  // 700 ms lies past that half second, so a menu has to find its place before its content exists.
  // `vi.hoisted` is needed because `vi.mock` calls run ahead of ordinary declarations.
  await new Promise(resolve => setTimeout(resolve, 700))
  return load()
})
// The factory is handed the real import, so the component stays as it is and only comes later.
vi.mock(import('../navigation/SearchBook.vue'), loadLate)
vi.mock(import('./BookmarkList.vue'), loadLate)

test('the other pages lead back to the article that was open last', async () => {
  const { router } = await openScreen('/reader/12/read', { as: 'lin', width: 1440 })
  const getPath = () => router.currentRoute.value.path
  const openTab = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await expect.element(page.getByRole('heading', { name: '3.2 栈的顺序存储' }), patiently).toBeVisible()
  await page.getByRole('button', { name: '下一节：3.3 栈的链式存储' }).click()
  await expect.poll(getPath).toBe('/reader/12/read/1233')
  await openTab('资源')
  // This address names no article, so the way back to 1233 depends on the one remembered when it
  // was opened.
  await expect.poll(getPath).toBe('/reader/12/resource')
  await openTab('学习')
  await expect.poll(getPath).toBe('/reader/12/read/1233')
})

test('a student finds the lessons of the class behind its name', async () => {
  await openScreen('/reader/12/read/1232', { as: 'lin', width: 1440 })
  await page.getByRole('link', { name: '软件工程1班' }).click()
  await expect.element(page.getByText('队列：先来先服务')).toBeVisible()
})

test('a text without printed pages shows none, also after one that has them', async () => {
  const { router } = await openScreen('/reader/15/read/1511', { as: 'lin', width: 1440 })
  const field = page.getByRole('spinbutton', { name: '纸质书页码' })
  await expect.element(field, patiently).toHaveValue(1)
  // Moves on within the running app; a newly opened screen would have no earlier page number to
  // get rid of.
  await router.push('/reader/15/read/1512')
  await expect.element(field, patiently).toHaveValue(null)
})

test('a list gives way to what was chosen in it, and opens anew where it was left', async () => {
  await openScreen('/reader/12/read/1232', { as: 'lin', width: 1440 })
  const field = page.getByPlaceholder('搜索内容')
  const openSearch = () => page.getByRole('button', { name: '搜索', exact: true }).click()
  const readTop = () => document.querySelector('.results')?.scrollTop
  await expect.element(page.getByRole('heading', { name: '3.2 栈的顺序存储' }), patiently).toBeVisible()
  await openSearch()
  await field.fill('栈')
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => document.querySelectorAll('.results li').length).toBeGreaterThan(20)
  document.querySelector('.results')!.scrollTop = 400
  // Clicks the element itself, since a locator's click may scroll the entry into view first and
  // spoil the 400 expected below.
  document.querySelectorAll<HTMLElement>('.results li button')[12]!.click()
  await expect.element(field).not.toBeInTheDocument()
  await expect.poll(() => document.querySelector('mark[style]')).toBeTruthy()
  await openSearch()
  await expect.element(field).toHaveValue('栈')
  await expect.poll(readTop).toBe(400)
  // Choosing the group of 3.1 rather than a single hit ends the search, so the next opening starts
  // with the history.
  await page.getByRole('button', { name: /^3\.1.*个结果/ }).click()
  await openSearch()
  await expect.element(page.getByRole('heading', { name: '历史记录' })).toBeVisible()

  await userEvent.keyboard('{Escape}')
  await page.getByRole('button', { name: '书签列表' }).click()
  // No space before the 1 and at least one character after it: that keeps the list's entry apart
  // from the flag named "书签 1".
  const bookmark = page.getByRole('button', { name: /^书签1./ })
  await bookmark.click()
  await expect.element(bookmark).not.toBeInTheDocument()
  await page.getByRole('button', { name: '书签 1' }).click() // its flag beside the text
  await expect.element(bookmark).toBeVisible()
})

test('a window that gets narrow leaves the opened book, with the same words in sight', async () => {
  await openScreen('/reader/12/read/1232', { as: 'lin', width: 1440 })
  await page.getByTitle('专注模式').click()
  await page.getByRole('switch', { name: '专注模式' }).click()
  await page.getByRole('button', { name: '下一页' }).click()
  await page.viewport(1000, 1000)
  await expect.element(page.getByRole('heading', { name: '栈满与扩容' }), patiently).toBeInViewport()
  await expect.element(page.getByRole('button', { name: '添加书签' })).toBeVisible()
  // The window itself scrolls now and must stand well down the text, not at its top.
  expect(scrollY).toBeGreaterThan(500)
})
