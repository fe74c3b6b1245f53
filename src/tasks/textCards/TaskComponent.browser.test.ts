import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useUserStore } from '@/service/state/userStore'
import TaskComponent from './TaskComponent.vue'

const item: TaskDetails = { id: 7, name: '反转单链表', taskType: 'code', taskStatus: '待重做' }
const onGotoComplete = vi.fn()

function showCard(record = item) {
  const card = mount(TaskComponent, {
    props: { item: record, taskId: String(record.id), onGotoComplete },
    attachTo: document.body,
  })
  const readState = () => [card.get('button').text(), card.get('[role="img"]').attributes('aria-label')]
  return { card, readState }
}
beforeEach(() => {
  onGotoComplete.mockReset()
  useUserStore().keepUserInfo({ id: 1, userType: 'student' })
})

test('a card follows what is reported about its task, until it gets a new record', async () => {
  const { card, readState } = showCard()
  expect(readState()).toEqual(['待重做', '未完成'])
  const report = async (isCompleted?: boolean) => {
    bus.emit('updateTask:7', isCompleted)
    await card.vm.$nextTick()
    return readState()
  }
  expect(await report()).toEqual(['待重做', '未完成']) // one more run
  expect(await report(true)).toEqual(['查阅', '已完成'])
  expect(await report(false)).toEqual(['待重做', '未完成'])
  await report(true)
  await card.setProps({ item: { ...item } })
  expect(readState()).toEqual(['待重做', '未完成'])
})

test('what a task asks for can be read: a topic without its tags, a program with its signs', () => {
  const readText = (taskType: TaskDetails['taskType'], description: string) =>
    showCard({ ...item, taskType, description }).card.get<HTMLElement>('.text').element
  expect(readText('post', '<p>什么是<b>栈</b>？</p><p>a&lt;b时呢？</p>').textContent).toBe(
    '什么是栈？\na<b时呢？',
  )
  const topic = readText('post', '<p>求 <span class="math-tex">$x^2$</span>，再画图</p>')
  expect(topic.querySelector('.math-tex')?.textContent).toBe('\\(x^2\\)')
  const program = '写上 #include <stdio.h>\n    再用 \\(ab\\)* 找词'
  const asked = readText('code', program)
  expect([asked.innerText, asked.querySelector('.math-tex')]).toEqual([program, null])
})

test('taps reach the host, not the text around the card', async () => {
  const onTextClick = vi.fn()
  document.body.addEventListener('click', onTextClick, { once: true })
  const file = { id: 8, name: '数据.txt', attributes: { type: 'file', ext: '.txt' } } as const
  const { card } = showCard(file)
  for (const button of card.findAll('button')) await button.trigger('click')
  expect(onGotoComplete.mock.calls).toEqual([
    ['', file],
    ['down', file],
  ])
  expect(onTextClick).not.toHaveBeenCalled()
})

test('the card that a list led to is marked, by its task or its resource', async () => {
  const { card } = showCard({ ...item, attributes: { type: 'code', resourceid: 90 } })
  const marks: boolean[] = []
  for (const linkage of ['', 7, '90', 8]) {
    useFocusStore().linkage = linkage
    await card.vm.$nextTick()
    marks.push(card.classes('selected-task'))
  }
  expect(marks).toEqual([false, true, true, false])
})
