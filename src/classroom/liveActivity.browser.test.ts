import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import { disconnectHub, initLiveHub } from './liveHub'
import { startStudentTeachingQuiz } from './openActivity'

const button = (name: string) => page.getByRole('button', { name, exact: true })

/** 王老师 begins a quiz or a vote with 林小满's class. */
const begin = (form: object) =>
  onServer(async (server, form) => {
    const { teachingActivityId } = await server.callAs('wang', 'POST', '/teaching', {
      bookId: 12,
      semesterId: 51,
      roomIds: [201],
      isPublish: true,
      ...form,
    })
    return Number(teachingActivityId)
  }, form)
const end = (id: number) => onServer((server, id) => server.callAs('wang', 'POST', `/teaching/${id}/end`), id)

async function enter() {
  await openScreen('/about', { as: 'lin' })
  await initLiveHub()
}
afterEach(disconnectHub)

test('a question reaches the student on any screen, and says at its end what was right', async () => {
  await enter()
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  await expect.element(page.getByText('任务已开始，请及时查看')).toBeVisible()
  await button('去完成').click()
  await expect.element(page.getByText(/^(10:00|09:5\d)$/)).toBeVisible()
  await page.getByRole('radio', { name: 'B.' }).click()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await end(id)
  await expect.element(page.getByText('正确答案：C')).toBeVisible()
  await expect.element(page.getByText('我的选择：B')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('an answer that arrived counts as submitted, even if word of it got lost', async () => {
  await enter()
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  await onServer((server, id) => server.fail(`/teaching/${id}/submit`, 0), id)
  await button('去完成').click()
  await page.getByRole('radio', { name: 'B.' }).click()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('after a gap in the network students hear of activities again, after signing out of none', async () => {
  await enter()
  await onServer(server => server.hubs.connections.forEach(connection => connection.drop()))
  await expect.poll(() => onServer(server => server.hubs.connections.size)).toBe(1)
  await begin({
    type: 'Vote',
    name: '改到哪天？',
    option: [{ content: '周一' }, { content: '周二' }],
    duration: null,
  })
  await button('去完成').click()
  await expect.element(page.getByText('不限时')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await expect.element(page.getByText('不限时')).not.toBeInTheDocument()

  await disconnectHub()
  await expect.poll(() => onServer(server => server.hubs.connections.size)).toBe(0)
})

test('an activity that was long in loading opens nothing above another screen', async () => {
  const { router } = await openScreen('/reader/12/classroom', { as: 'lin' })
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  const release = await hold(`/teaching/${id}/result`)
  const opening = startStudentTeachingQuiz(id)
  await router.push('/about')
  await release()
  expect(await opening).toBe(false)
  expect(await startStudentTeachingQuiz(id)).toBe(true)
})
