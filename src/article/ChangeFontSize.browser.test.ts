/*
 * Checks the choice of a font size: how it reaches the text, what is stored, and how it relates to
 * a size the book brings along. `Reader` puts a text and the panel together with
 * `useArticleFontSize`, and the tests change the size through the store or the buttons and read it
 * back from the computed style. The choice lives in local storage, so the tests that depend on it
 * care for its starting state.
 */
import { mount } from '@vue/test-utils'
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, nextTick } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useContentReady } from '@/service/book/contentReady'
import { useGlobalStore } from '@/service/state/globalStore'
import './content/article.css'
import ChangeFontSize from './ChangeFontSize.vue'
import { useArticleFontSize } from './useArticleFontSize'

const Reader = defineComponent({
  // The composable runs once in the setup; the comma expression then returns the render function.
  setup: () => (
    useArticleFontSize(),
    () => [
      h('div', { id: 'text-wrap', class: 'editor-content-body' }, '正文'),
      h(ChangeFontSize, { isShowFont: true }),
    ]
  ),
})

function open() {
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: Reader }] })
  mount(Reader, { attachTo: document.body, global: { plugins: [router] } })
}
const readSize = () => getComputedStyle(page.getByText('正文').element()).fontSize

test('the text follows the size that is chosen, which stays for the next visit', async () => {
  open()
  const store = useGlobalStore()
  expect([readSize(), localStorage.articleFontSize]).toEqual(['16px', undefined])

  // From 23 the first tap reaches 24, and the second is refused with the message.
  store.setArticleFontSize(23)
  for (let taps = 0; taps < 2; taps++) await userEvent.click(page.getByRole('button', { name: '大一号' }))
  await expect.element(page.getByText('已达到最大值，不能再大了！')).toBeVisible()
  expect([readSize(), localStorage.articleFontSize]).toEqual(['24px', '24'])

  await userEvent.click(page.getByRole('radio', { name: '深' }))
  expect(store.resetPageStyle.activeTheme).toBe('dark')
})

test('in a book with a size of its own, the first choice starts from there; a choice holds for every book', async () => {
  const root = document.documentElement.style
  const { updateArticleReady } = useContentReady()
  // Readiness goes off and on with a tick after each change, so watchers see both. The book's size
  // is set in between, as it must be there when the article is announced.
  const openBook = async (size: string) => {
    updateArticleReady(false)
    await nextTick()
    root.setProperty('--cl-paragraph-font-size', size)
    updateArticleReady(true)
    await nextTick()
  }
  onTestFinished(() => {
    updateArticleReady(false)
    root.removeProperty('--cl-paragraph-font-size')
  })
  localStorage.clear()
  root.removeProperty('--style1-text-fontSize')
  open()
  const slider = page.getByRole('slider')

  await openBook('20px')
  await expect.element(slider).toHaveAttribute('aria-valuenow', '20')
  await openBook('18px')
  // The first choice counts from the book's 18 px and gives 19; three steps down then lead to 16.
  // From there on the 20 px of the next book no longer matter.
  await userEvent.click(page.getByRole('button', { name: '大一号' }))
  await expect.poll(readSize).toBe('19px')
  for (let taps = 0; taps < 3; taps++) await userEvent.click(page.getByRole('button', { name: '小一号' }))
  await expect.poll(readSize).toBe('16px')
  await openBook('20px')
  expect([readSize(), localStorage.articleFontSize]).toEqual(['16px', '16'])
})

test('another size of words doesn’t move the lines that are being read', async () => {
  const text = Array.from({ length: 60 }, (_, n) => h('p', { 'data-block-id': n }, `${n}${'字'.repeat(60)}`))
  const style = 'overflow-anchor: none' // not every browser helps
  const Article = () => h('div', { id: 'text-wrap', class: 'editor-content-body', style }, text)
  mount({ setup: useArticleFontSize, render: Article }, { attachTo: document.body })
  const line = document.querySelector('[data-block-id="30"]')!
  // Paragraph 30 is put at the top edge. The smaller letters shorten the 30 paragraphs above it,
  // so the page has to be scrolled along for the line to stay within half a pixel.
  line.scrollIntoView()
  useGlobalStore().setArticleFontSize(14)
  await expect.poll(() => getComputedStyle(line).fontSize).toBe('14px')
  expect(line.getBoundingClientRect().top).toBeCloseTo(0, 0)
})
