import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import type { TaskDetails } from '@/service/api/taskRecords'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useContentReady } from '@/service/book/contentReady'
import { mountTaskCards, unmountAllTaskCards, updateTaskCardStatus } from './taskCards'

const place = { bookId: 12, articleId: 1232 }
let text: HTMLElement

const card = (id: number) => `<span class="ebook-card" data-ebook-resourceid="${id}">文件</span>`
const html =
  '<p data-block-id="a">第一段</p>' +
  `<p data-block-id="b">${card(5)}</p>` +
  `<div class="table-p"><table><tbody><tr><td data-block-id="c">${card(6)}</td><td data-block-id="d">${card(7)}</td></tr></tbody></table></div>` +
  '<p data-block-id="e">末段</p>'

const resource = (resourceid: number, blockId: string, more: TaskDetails = {}): TaskDetails => ({
  name: `资源${resourceid}`,
  blockId,
  fromType: 'fromBook',
  attributes: { type: 'file', resourceid },
  ...more,
})
const task = (id: number, blockId: string): TaskDetails => ({
  id,
  name: `任务${id}`,
  blockId,
  taskType: 'post',
})

/** The text's parts in their order: a block's id, or a card's name. */
const readOrder = () =>
  Array.from(text.querySelectorAll<HTMLElement>('.name, p[data-block-id], table'), element =>
    element.matches('.name') ? element.textContent : (element.dataset.blockId ?? 'table'),
  )

beforeEach(() => {
  unmountAllTaskCards()
  text = mount({ render: () => h('div') }, { attachTo: document.body }).element
  text.innerHTML = html
})

test('cards stand by their blocks or instead of the text’s own, and give the text back as it was', async () => {
  await mountTaskCards(
    text,
    [
      task(1, 'e'),
      resource(5, 'b'),
      task(2, 'a'),
      task(3, 'a'),
      resource(6, 'c'), // a table keeps its own card
      resource(7, 'd', { attributes: { type: 'video', resourceid: 7 } }), // and its videos have no other
      task(4, 'gone'),
      resource(8, 'a', { attributes: { type: 'gallery' } }),
      { name: '没有位置' },
      { name: '链接', blockId: 'e', fromType: 'fromBook', attributes: { type: 'reading' } },
    ],
    place,
  )
  expect(readOrder()).toEqual([
    '任务2',
    '任务3',
    'a',
    'b',
    '资源5',
    '资源6',
    'table',
    '任务1',
    'e',
    '链接',
    '任务4',
  ])
  expect(text.querySelectorAll('.ebook-card')).toHaveLength(2)
  unmountAllTaskCards()
  expect(text.innerHTML).toBe(html)
})

test('a changed list changes the cards in place, and a published resource shows as its task', async () => {
  await mountTaskCards(text, [resource(5, 'b'), task(1, 'a'), task(2, 'a')], place)
  const first = text.querySelector('[data-task-id="1"] .task-component')
  await mountTaskCards(
    text,
    [
      resource(5, 'b', { id: 9, name: '已发布', taskType: 'file' }),
      resource(5, 'b', { attributes: { type: 'file', resourceid: '5' } }),
      resource(5, 'b', { makeupExamId: 3, name: '补考', taskType: 'exam' }),
      { ...task(1, 'a'), name: '改名' },
    ],
    place,
  )
  expect(readOrder()).toEqual(['改名', 'a', 'b', '已发布', '补考', 'table', 'e'])
  expect(text.querySelector('[data-task-id="1"] .task-component')).toBe(first)
  unmountAllTaskCards()
  expect(text.innerHTML).toBe(html)
})

test('many cards appear bit by bit, and those of an article that was left never do', async () => {
  const tasks = Array.from({ length: 12 }, (_, index) => task(index + 1, 'a'))
  const onProgress = vi.fn()
  const onComplete = vi.fn()
  bus.on('taskCardMountProgress', onProgress)
  bus.on('taskCardMountComplete', onComplete)
  const { cardsReady, resetReady } = useContentReady()
  for (const list of [tasks, []]) {
    const left = mountTaskCards(text, list, place)
    unmountAllTaskCards()
    resetReady()
    await left
    expect([readOrder(), cardsReady.value]).toEqual([['a', 'b', 'table', 'e'], false])
  }
  expect(onComplete).not.toHaveBeenCalled()

  await mountTaskCards(text, tasks, place)
  expect(cardsReady.value).toBe(true)
  expect(onProgress.mock.calls.map(([{ progress }]) => progress)).toEqual([41, 83, 100])
  expect(onComplete.mock.calls).toEqual([[{ total: 12, succeeded: 12 }]])
})

test('a card shows that its task is completed, unless the class has ended', async () => {
  await mountTaskCards(text, [task(1, 'a')], place)
  const isDone = () => text.querySelector('[aria-label="已完成"]') !== null
  useFocusStore().setIsSemesterEnded(true)
  updateTaskCardStatus(1, true)
  await expect.poll(isDone).toBe(false)
  useFocusStore().setIsSemesterEnded(false)
  updateTaskCardStatus(1, true)
  await expect.poll(isDone).toBe(true)
})
