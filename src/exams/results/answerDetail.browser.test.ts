/*
 * Drives the answer detail screen in a browser while a server set up for the tests answers it.
 * Each test opens the screen through `open` and then checks what is shown or what the callbacks
 * were told. Where a refusal, an odd answer or a colleague's work is needed, `onServer` arranges
 * it before the screen opens or while it is in use.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import AnswerDetail from './AnswerDetail.vue'

const QUIZ = 504
const row = (name: string) => page.getByRole('row').filter({ hasText: name })
/**
 * Exact, since 提交 would otherwise also find the button 提交并批阅下一份.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * `more` is spread last, so a test can add props or replace those given here.
 */
const open = async (detail: object, more = {}) => {
  const onSendAction = vi.fn()
  const props = { detail, onSendAction, ...more }
  const { app } = await openScreen(AnswerDetail, { as: 'wang', width: 1000, props })
  return { app, onSendAction }
}

test('whoever gets their points leaves those that wait, and the screen in class hears of it', async () => {
  const { onSendAction } = await open(
    { teachingActivityId: QUIZ, name: '线性表随堂测验' },
    { isMarking: true },
  )
  await expect.element(page.getByText('批改测验')).toBeVisible()
  await row('林小满').getByRole('button', { name: '批阅' }).click()
  await expect.element(page.getByRole('heading', { name: '林小满' })).toBeVisible()
  await page.getByPlaceholder('请输入分数').fill('20')
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Only the list of those that wait has lost the row: the student turns up again under the other
  // tab.
  await expect.element(row('林小满')).not.toBeInTheDocument()
  expect(onSendAction).toHaveBeenCalledWith('UPDATE_SUMMARY', {})
  await page.getByRole('tab', { name: /已批阅/ }).click()
  // The 20 points just given are added to 50 that the sheet had already: 20 + 50 = 70.
  await expect.element(row('林小满')).toHaveTextContent('70分')
})

test('whoever waits below comes next, also where the platform lists only groups', async () => {
  await onServer(server => server.answer('/teaching/teamtask/grouplist', { items: [] }))
  await open({ teachingActivityId: QUIZ }, { isMarking: true })
  await row('林小满').getByRole('button', { name: '批阅' }).click()
  await page.getByPlaceholder('请输入分数').fill('20')
  // No row is clicked after this, so the next student's heading can only come from this button.
  await button('提交并批阅下一份').click()
  await expect.element(page.getByRole('heading', { name: '吴哲宇' })).toBeVisible()
})

test('points that a colleague has given meanwhile are replaced only after a question', async () => {
  await open({ teachingActivityId: QUIZ }, { isMarking: true })
  await row('林小满').getByRole('button', { name: '批阅' }).click()
  const score = page.getByPlaceholder('请输入分数')
  await score.fill('20')
  // Reads what the server has stored, which the field on the page can't prove.
  const readMarks = () =>
    onServer(({ db }, id) => {
      const { marks } = db.sheets.find(({ activityId, userId }) => activityId === id && userId === 5)!
      return Object.values(marks).map(({ score }) => score)
    }, QUIZ)
  // The colleague's 12 points must arrive after the sheet was opened here. Otherwise the page
  // would know them from the start and have nothing to ask about.
  await onServer(async ({ db, callAs }, id) => {
    const sheet = db.sheets.find(({ activityId, userId }) => activityId === id && userId === 5)!
    const questions = [{ questionId: 1032, score: 12, comment: '' }]
    await callAs('chen', 'POST', '/exam/check', { paperResultId: sheet.id, questions })
  }, QUIZ)
  await button('提交').click()
  await button('取消').click()
  // Cancelling drops the 20 typed here and takes over the colleague's 12. As these are known now,
  // the second submission goes through without a question.
  await expect.element(score).toHaveValue('12')
  expect(await readMarks()).toEqual([12])
  await score.fill('20')
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  expect(await readMarks()).toEqual([20])
})

test('a list that is refused says why, once', async () => {
  await onServer(server => server.fail('/teaching/504/students', 400, '统计服务维护中'))
  await open({ teachingActivityId: QUIZ })
  await expect.element(page.getByText('统计服务维护中')).toBeVisible()
  await button('重新加载').click()
  await expect.element(row('林小满')).toBeVisible()
  // `all()` looks once and doesn't wait, so it has to come after the row is there.
  expect(page.getByText('统计服务维护中').all()).toEqual([])
})

test('a vote shows how each option was chosen', async () => {
  await open({ teachingActivityId: 503, type: 'vote' })
  await expect.element(page.getByText('周四晚上')).toBeVisible()
  await expect.element(page.getByText('完成率')).toBeVisible()
  // Checked after the completion rate is visible: on a page that is still empty it would pass
  // without proving anything.
  await expect.element(page.getByText('正确率')).not.toBeInTheDocument()
})

test('programs are looked up again, here and on the screen in class', async () => {
  const onViewItem = vi.fn()
  const activityId = await onServer(({ db }) => db.activities.find(({ type }) => type === 'code')!.id)
  const { onSendAction } = await open({ activityId, type: 'code' }, { onViewItem })
  await button('刷新').click()
  expect(onSendAction).toHaveBeenCalledWith('UPDATE_REFRESH', { type: 'code' })
  await button('查看').first().click()
  expect(onViewItem).toHaveBeenCalledWith(expect.objectContaining({ type: 'code' }))
})
