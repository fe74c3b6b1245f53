/*
 * Runs `useTaskScroll` in a real browser, because framing a range and scrolling to a block depend
 * on layout, iframes and scroll positions. `write` plays the reader that opens an article: it
 * fills the text element and then marks the article as ready, which lets pending wishes go ahead.
 * The wish and the frame live in the module and not in a component, so each test ends with
 * `detachFrame`. Positions are compared with 160, the distance in pixels that is kept from the
 * window's top.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { useContentReady } from '@/service/book/contentReady'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { holdPlace } from '@/ui/holdPlace'
import { getPageTop } from '@/ui/pagePosition'
import { onServer } from '../../tests/setup/onServer'
import { useTaskScroll } from './useTaskScroll'

const { markTextTask, scrollToBlockId, detachFrame } = useTaskScroll()
const READING = 123150
const task = { id: READING, articleId: 1231, blockId: 'first', endBlockId: 'item' }

/**
 * Written just as a browser serialises it, so that `innerHTML` can later be compared with this
 * text.
 */
const block = (id: string, tag = 'p', content = id) => `<${tag} data-block-id="${id}">${content}</${tag}>`
const article = [
  block('before'),
  block('first'),
  block('simulation', 'div', '<iframe srcdoc="running"></iframe>'),
  block('list', 'ul', block('item', 'li') + block('other', 'li')),
  block('after'),
].join('\n')

const getText = () => document.getElementById('text-wrap')!
const getFrame = () => document.querySelector('.wrapper-div')
/**
 * Looks at direct children only, and drops those without a block id, such as the button's wrapper.
 */
const listBlocks = (element: Element) =>
  [...element.children].map(child => (child as HTMLElement).dataset.blockId).filter(Boolean)

function write(html: string, articleId = 1231) {
  // The text goes in before the article is called ready, since whoever waits for it looks for
  // blocks there at once.
  getText().innerHTML = html
  useGlobalStore().setArticleInfo({ id: articleId })
  useContentReady().updateArticleReady(true)
  useContentReady().updateCardsReady(true)
}
beforeEach(async () => {
  mount({ render: () => h('div', { id: 'text-wrap' }) }, { attachTo: document.body })
  write(article)
  await onServer(server => server.signIn('lin'))
})
afterEach(detachFrame)

test('a reading task frames what it asks to read, as far as the list that its last block stands in', async () => {
  const simulation = getText().querySelector('iframe')!
  // Waits for the first load to show its content, so that the listener below is meant for later
  // ones only. A browser loads an iframe again when it is removed and reinserted, which would
  // restart a running simulation.
  await vi.waitFor(() => expect(simulation.contentDocument?.body.textContent).toBe('running'))
  const reloaded = vi.fn()
  simulation.addEventListener('load', reloaded)

  markTextTask(task)
  // The last block asked for is 'item', but a frame can't end inside a list, so all of 'list'
  // comes along.
  await vi.waitFor(() => expect(listBlocks(getFrame()!)).toEqual(['first', 'simulation', 'list']))
  detachFrame()
  expect(listBlocks(getText())).toEqual(['before', 'first', 'simulation', 'list', 'after'])
  expect(reloaded).not.toHaveBeenCalled()
})

test('reading is finished once, and can be tried again after a refusal', async () => {
  const completed = vi.fn()
  bus.on('taskCompletedEvent', completed)
  markTextTask(task)
  // Only the first click is refused: the button becomes usable again, and the second click brings
  // the single event.
  await onServer(server => server.fail('/task/done', 400))
  const button = page.getByRole('button', { name: '完成阅读' })
  await button.click()
  await vi.waitFor(() => expect(document.querySelector('.wrapper-btn .q-btn--actionable')).toBeTruthy())
  expect(completed).not.toHaveBeenCalled()
  await button.click()
  await expect.element(button).not.toBeInTheDocument()
  expect(completed.mock.calls).toEqual([[{ taskId: READING, completed: true }]])
  // The bus outlives the test, and so would this listener.
  bus.off('taskCompletedEvent', completed)
})

test('the frame comes again after the article was written again, and only the latest one', async () => {
  markTextTask(task, true)
  await vi.waitFor(() => expect(getFrame()).toBeTruthy())
  // Rewriting the text throws the frame away with it. Of the two wishes that follow, the second
  // calls off the first.
  write(article)
  markTextTask({ ...task, endBlockId: 'first' }, true)
  markTextTask({ ...task, blockId: 'after', endBlockId: 'after' }, true)
  await vi.waitFor(() => expect(listBlocks(getFrame()!)).toEqual(['after']))
  expect(document.querySelectorAll('.wrapper-div, .wrapper-btn')).toHaveLength(1)
})

test('a range that has changed is left as it is', async () => {
  markTextTask({ ...task, endBlockId: 'gone' })
  await expect.element(page.getByText('阅读内容已变化，需重新设置')).toBeVisible()
  expect(getText().innerHTML).toBe(article)
})

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
const space = '<div style="height: 2000px"></div>'
const getTopOf = (id: string) =>
  Math.round(document.querySelector(`[data-block-id="${id}"]`)!.getBoundingClientRect().top)

test('a task whose card is hidden is found at its block', async () => {
  write(`${space}<div data-task-id="7" style="display: none"></div>${block('first')}${space}`)
  // 'instant' lets the position be read in the next line. The 2000 px below the block are needed
  // as well: without them the page couldn't scroll far enough to bring it up to 160.
  scrollToBlockId({ taskId: 7, blockId: 'first', scrollBehavior: 'instant' })
  expect(getTopOf('first')).toBe(160)
})

test('a block is reached also while formulas on the way there are still to be drawn', async () => {
  write(`<p class="mathjax-pending" style="height: 9000px"></p>${block('first')}${space}`)
  scrollToBlockId({ blockId: 'first' })
  await pause(100)
  // The block moves up by 1000 px during the smooth scroll. Had the scroll kept to the position
  // measured at its start, the block would end near -840.
  getText().querySelector('p')!.style.height = '8000px'
  await pause(1000)
  expect(getTopOf('first')).toBe(160)
})

test('a task of another article is waited for, and its reading range too', async () => {
  const openArticle = vi.fn()
  bus.on('gotoReaderEvent', openArticle)
  // The open article is 1231 and has no such block, so the reader is asked to open 1232. The id is
  // text here and a number in `write`, and both must match.
  scrollToBlockId({ bookId: 12, articleId: '1232', taskId: 8, blockId: 'there' })
  expect(openArticle.mock.lastCall).toMatchObject([
    { name: 'Read', params: { bookId: 12, articleId: '1232', anchor: 'there' } },
  ])
  bus.off('gotoReaderEvent', openArticle)
  write(space + block('there') + space, 1232)
  await vi.waitFor(() => expect(getTopOf('there')).toBe(160), 3000)

  // The other way round: the range belongs to 1231 while 1232 is open, so no frame may appear
  // until 1231 is written again.
  markTextTask(task, true)
  await pause(700)
  expect(getFrame()).toBeNull()
  write(article)
  await vi.waitFor(() => expect(getFrame()).toBeTruthy())
})

test('the card of a task in another article is shown while formulas are still drawn above it', async () => {
  const card = '<div data-task-id="8" style="height: 200px"></div>'
  scrollToBlockId({ bookId: 12, articleId: '1232', taskId: 8, blockId: 'there' })
  write(space + card + block('there') + space, 1232)
  const [above, shown, there] = getText().children as unknown as HTMLElement[]
  // Two wishes compete here, the article's own for the block and the task's for the card above it.
  // The space grows by 1 px a frame, so the card stays at 160 only if its place is corrected again
  // and again.
  holdPlace(getText(), () => getPageTop(there!)) // the article opens at the block
  for (let height = 2000; height < 2100; height++) {
    above!.style.height = `${height}px`
    await new Promise(requestAnimationFrame)
  }
  await pause(50)
  expect(Math.round(shown!.getBoundingClientRect().top)).toBe(160)
})

test('a jump to a paragraph that its author has deleted says so', async () => {
  // This article is already open, yet the missing block still takes the way through the reader,
  // and the warning comes once the article is shown.
  scrollToBlockId({ bookId: 12, articleId: 1231, blockId: 'deleted' })
  await expect.element(page.getByText('当前段落已不存在！')).toBeVisible()
})

test('who reads on while the pictures of an article are still loading isn’t taken back', async () => {
  scrollToBlockId({ bookId: 12, articleId: '1232', blockId: 'there' })
  // Turning the wheel calls off the pending jump, so the page stays at 0 even though the block
  // arrives afterwards.
  dispatchEvent(new WheelEvent('wheel'))
  write(space + block('there') + space, 1232)
  await pause(1000)
  expect(scrollY).toBe(0)
})
