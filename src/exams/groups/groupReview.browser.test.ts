/*
 * Opens the group review dialog over an empty screen and checks how a teacher grades groups, sends
 * their work back or just reads it. The task is fetched as the app would fetch it and handed to
 * openGroupReview, and the outcome is compared with the group's answer in the test server's
 * activities. Dialogs lie on top of one another here, so the helpers look into the last one. Lost
 * answers, other wordings and a colleague's work are arranged on the server before the click that
 * meets them.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { getTeamTask } from '@/service/api/teamTasks'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { pickDay } from '../../../tests/setup/pickDay'
import { openGroupReview } from '../openGroupReview'

// one group of 分组画出栈与队列的应用 waits for its points, one is graded, one has its work back
const TASK = 505
/**
 * Looked up anew at each use, so the same call follows whatever lies on top. Two 关闭 in a row close
 * first the group's work and then the list.
 */
const dialog = () => page.getByRole('dialog').last()
const button = (name: string | RegExp) => dialog().getByRole('button', { name, exact: true })
/**
 * Gives the stored answer of 第二小组, with its state, score, comment and reason, and not what the
 * screen shows.
 */
const findGroup = (task = TASK) =>
  onServer(
    ({ db }, id) =>
      db.activities.find(one => one.id === id)!.groups!.find(({ name }) => name === '第二小组')!.answer,
    task,
  )

/**
 * The id is set after the spread, so it is the requested one, whatever the answer contains.
 */
async function open(mode: 'review' | 'view', id = TASK) {
  await openScreen({ render: () => null }, { as: 'wang', width: 1000 })
  const { data } = await getTeamTask(id)
  openGroupReview({ ...data, id }, mode)
}

test('a group gets one score for all, and the next group comes up while there is one', async () => {
  await onServer((server, id) => {
    const { groups } = server.db.activities.find(one => one.id === id)!
    for (const { answer } of groups!) answer!.state = '待批阅'
    // The server keeps its own word for the state, but every answer says pending instead. The
    // screen has to take both words for a group that waits.
    server.speakOtherwise((_path, answer) =>
      JSON.parse(JSON.stringify(answer).replaceAll('待批阅', 'pending')),
    )
  }, TASK)
  await open('review')
  // Starts at the second row. The way leads from 第二小组 to 第三小组 and ends there, without turning back
  // to the first row.
  await button('批阅').nth(1).click()
  await expect.element(page.getByLabelText('分数')).toHaveFocus()
  await button('提交').click()
  await expect.element(page.getByText('请输入分数')).toBeVisible()
  await page.getByLabelText('分数').fill('1000')
  // The field limits the points to 100 while they are typed, so 1000 becomes 100.
  await expect.element(page.getByLabelText('分数')).toHaveValue('100')
  await page.getByLabelText('分数').fill('88.5')
  await page.getByPlaceholder('请输入评语').fill('思路清楚')
  // The first try ends in a network error. Pressing the button again must still store the grade
  // and go on to the next group.
  await onServer(server => server.fail('/teaching/teamtask/check', 0))
  await button('提交并批阅下一份').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await button('提交并批阅下一份').click()
  await expect.element(page.getByRole('heading', { name: '第三小组' })).toBeVisible()
  expect(await findGroup()).toMatchObject({ state: '已批阅', score: 88.5, comment: '思路清楚' })
  await page.getByLabelText('分数').fill('60')
  await button('提交并批阅下一份').click()
  await expect.element(page.getByText('已经是最后一份了')).toBeVisible()
  await page.getByRole('tab', { name: /已批阅/ }).click()
  await expect.element(page.getByRole('row').filter({ hasText: '88.5分' })).toBeVisible()
  await button('关闭').click()
})

test('groups of the same name are told apart by their classes', async () => {
  await open('review', 509)
  await page.getByRole('tab', { name: /未完成/ }).click()
  // The name of the row has to contain the class as well, since 第一小组 alone could be either group.
  await expect.element(page.getByRole('row', { name: /第一小组 软件工程2班/ })).toBeVisible()
})

test('a group’s paper gets points and one comment, also when an answer got lost', async () => {
  // This task has no fixed number here, so it is found by its name.
  const id = await onServer(({ db }) => db.activities.find(({ name }) => name === '分组练习：栈与队列')!.id)
  await open('review', id)
  await button('批阅').click()
  const scores = page.getByPlaceholder('请输入分数')
  await expect.element(scores.first()).toBeVisible()
  // all() takes the fields that are there at that moment and doesn't wait, hence the check for the
  // first one above.
  for (const score of scores.all()) await score.fill('5')
  await page.getByPlaceholder('老师评价').fill('分工清楚')
  await onServer(server => server.fail('/teaching/teamtask/check', 0))
  await button('提交').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(page.getByText('暂无数据～')).toBeVisible()
  expect(await findGroup(id)).toMatchObject({ state: '已批阅', comment: '分工清楚' })
  await button('关闭').click()
})

test('a group’s paper opens as such, also when the result doesn’t name it', async () => {
  const id = await onServer(server => {
    // Only the result loses its paperId; the other answers pass unchanged. The dialog must then
    // learn from elsewhere that this is a paper.
    server.speakOtherwise((path, answer) =>
      path === '/teaching/teamtask/result' ? { ...(answer as object), paperId: null } : answer,
    )
    return server.db.activities.find(({ name }) => name === '分组练习：栈与队列')!.id
  })
  await open('view', id)
  await button('查看').first().click()
  await expect.element(dialog().getByText('【我的答案】').first()).toBeVisible()
  await button('关闭').click()
  await button('关闭').click()
})

test('points for an answer that the group has replaced meanwhile aren’t given to the new one', async () => {
  await open('review')
  await button('批阅').click()
  await page.getByLabelText('分数').fill('60')
  await onServer(({ db }, id) => {
    const { groups } = db.activities.find(one => one.id === id)!
    // judgeGroup tells answers apart by the time they were handed in, so the time has to change
    // and not just the text. The text later proves that the new answer is on the screen.
    Object.assign(groups!.find(({ answer }) => answer?.state === '待批阅')!.answer!, {
      ...{ submitTime: '2099-12-24T20:00:00', content: '重做后的答案' },
    })
  }, TASK)
  await button('提交').click()
  await expect.element(page.getByText('该小组已重新提交')).toBeVisible()
  // Cancelling keeps the 60 in the form, which is why closing it asks once more before the group
  // can be opened again.
  await button('取消').click()
  await button('关闭').click()
  await button('离开').click()
  await button('批阅').click()
  await expect.element(page.getByText('重做后的答案')).toBeVisible()
  await page.getByLabelText('分数').fill('90')
  await button('提交').click()
  await expect.element(page.getByText('批阅提交成功')).toBeVisible()
  expect(await findGroup()).toMatchObject({ state: '已批阅', score: 90 })
  await button('关闭').click()
})

test('a group that a colleague has graded meanwhile waits no longer once it was opened', async () => {
  await open('review')
  // The list must have loaded before the colleague grades. Otherwise it would show the group as
  // graded from the start, and the test would prove nothing.
  await expect.element(button('批阅')).toBeVisible()
  const { id: groupId } = await onServer(
    ({ db }, id) =>
      db.activities.find(one => one.id === id)!.groups!.find(({ answer }) => answer?.state === '待批阅')!,
    TASK,
  )
  await onServer((server, grade) => server.callAs('chen', 'POST', '/teaching/teamtask/check', grade), {
    teachingActivityId: TASK,
    groupId,
    score: 80,
    comment: '',
  })
  await button('批阅').click()
  await expect.element(page.getByText('分数：80分')).toBeVisible()
  await button('关闭').click()
  // Opening the group was enough to take it off the list of those that wait.
  await expect.element(page.getByText('暂无数据～')).toBeVisible()
  await button('关闭').click()
})

test('a group’s overdue work goes back with a reason and a new deadline only', async () => {
  await open('review')
  await button('批阅').click()
  await button('打回重做').click()
  // Blanks alone don't count as a reason.
  await dialog().getByPlaceholder('请输入打回原因').fill('  ')
  await button('确定').click()
  await expect.element(page.getByText('请输入打回原因')).toBeVisible()
  await dialog().getByPlaceholder('请输入打回原因').fill('请补上图')
  await button('确定').click()
  await expect.element(page.getByText('当前作业已过期，打回需重新设置新截止时间')).toBeVisible()
  await dialog().getByRole('textbox').last().click()
  const tomorrow = dayjs().add(1, 'day')
  await pickDay(tomorrow)
  // Confirms the date picker; the same call in the next line then finds the form below it.
  await button('确定').click()
  await button('确定').click()
  await expect.element(page.getByText('已打回重做')).toBeVisible()
  const endTime = expect.stringContaining(tomorrow.format('YYYY-MM-DD'))
  // Just the day is compared, as the time of day depends on the picker.
  expect(await findGroup()).toMatchObject({ state: '待重做', reason: '请补上图', endTime })
  await button('关闭').click()
})

test('who only reads has nothing to grade', async () => {
  await open('view')
  await button('查看').first().click()
  // Waits for the content first, as a dialog that is still empty would have no 提交 either.
  await expect.element(dialog().getByText('任务要求：')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  await button('关闭').click()
  await button('关闭').click()
})
