/*
 * Mounts the catalogue on a router in memory and follows what clicks lead to: an event on the bus
 * that asks for the reader, scrolling within an open text, or the sign-in dialog. Each test
 * chooses the user and, if it needs one, the open article through show. The mocks are shared by
 * the tests and cleared before each.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { beginPage } from '../../tests/setup/beginPage'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { ContentsHeading } from '@/service/api/books'
import { buildContentsTree } from '@/service/book/contents'
import { openLoginDialog } from '@/sign-in/openLoginDialog'
import { bus, type GotoReaderPayload } from '@/service/state/bus'
import { useUserStore } from '@/service/state/userStore'
import CatalogueTab from './CatalogueTab.vue'

vi.mock(import('@/sign-in/openLoginDialog'), () => ({ openLoginDialog: vi.fn() }))

const heading = (id: string, text: string, version = 1): ContentsHeading => ({
  id,
  text,
  version,
  tagName: 'H2',
})
/**
 * The chapter of rank 2 is given first, so the order 前言, 第一章 can't come from the order of the
 * input.
 */
const contents = buildContentsTree([
  {
    id: 2,
    name: '第一章',
    rank: 2,
    structure: [heading('a', 'H<sub>2</sub>O与<i>i</i>'), heading('b', '<i onclick="x">斜</i>体', 2)],
  },
  { id: 1, name: '前言', rank: 1, structure: [heading('c', '致谢')] },
])

const opened = vi.fn<(payload: GotoReaderPayload) => void>()
// The bus outlives a single test, so the listener is taken off again when the test ends.
beforeEach(() => {
  vi.clearAllMocks()
  bus.on('gotoReaderEvent', opened)
  onTestFinished(() => bus.off('gotoReaderEvent', opened))
})

/** The catalogue as the page of book 7 in the store shows it. */
async function show(userId: number, articleId = '') {
  beginPage()
  useUserStore().keepUserInfo({ id: userId })
  const routes = [{ path: '/details/:bookId/:articleId?', component: CatalogueTab }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  // The query is there to be found again in the event, which has to pass it on to the reader.
  await router.push(`/details/7/${articleId}?from=home`)
  const props = { contents, auto: true, isReader: false }
  return mount(CatalogueTab, { props, attachTo: document.body, global: { plugins: [router] } })
}

test('a book’s page shows its chapters in order, and their headings as they were written', async () => {
  const tab = await show(5)
  expect(tab.findAll('.name').map(name => name.text())).toEqual(['前言', '第一章'])
  expect(tab.findAll('.fold')).toHaveLength(1) // a single heading isn't worth a list
  await page.getByRole('button', { name: '展开' }).click()
  // Under version 1 the subscript stays an element while the i tags are shown as text. Under
  // version 2 the i element stays, but its onclick is gone.
  expect(tab.findAll('li').map(entry => entry.find('span').element.innerHTML)).toEqual([
    'H<sub>2</sub>O与&lt;i&gt;i&lt;/i&gt;',
    '<i>斜</i>体',
  ])

  await page.getByRole('button', { name: '斜体' }).click()
  await expect
    .poll(() => opened.mock.lastCall?.[0].params)
    .toEqual({ bookId: '7', articleId: 2, anchor: 'b' })
  await page.getByRole('button', { name: '前言' }).click()
  // The book's id is text, as it comes from the address, while the article's id is the number from
  // the contents. A chapter itself has no anchor.
  expect(opened.mock.lastCall![0]).toEqual({
    name: 'Read',
    params: { bookId: '7', articleId: 1, anchor: undefined },
    query: { from: 'home' },
  })
})

test('a heading of the open text is reached also while formulas on the way there are still to be drawn', async () => {
  await show(5, '2')
  const text = document.createElement('div')
  text.id = 'text-wrap'
  // The heading starts out below 9000 px of undrawn formulas. The 2000 px after it leave room to
  // scroll it up to its place near the window's top.
  text.innerHTML =
    '<p class="mathjax-pending" style="height: 9000px"></p><h2 id="b">斜体</h2><p style="height: 2000px"></p>'
  document.body.append(text)
  onTestFinished(() => text.remove())
  const getTop = () => Math.round(text.querySelector('h2')!.getBoundingClientRect().top)

  await page.getByRole('button', { name: '斜体' }).click()
  await expect.poll(() => window.scrollY).toBeGreaterThan(0)
  // Takes 1000 px away above the heading once scrolling has begun, as drawn formulas may. A target
  // worked out only at the click would now miss; the heading must still end 80 px below the
  // window's top.
  text.querySelector('p')!.style.height = '8000px'
  await expect.poll(getTop).toBe(80)
})

test('visitors are asked to sign in', async () => {
  await show(0)
  await page.getByRole('button', { name: '第一章' }).click()
  await page.getByRole('button', { name: '斜体' }).click()
  // One call for the chapter and one for the heading: each click asks on its own, and neither
  // reaches the reader.
  expect(openLoginDialog).toHaveBeenCalledTimes(2)
  expect(opened).not.toHaveBeenCalled()
})
