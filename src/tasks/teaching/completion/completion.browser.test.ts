/*
 * Drives the teacher's grading screens in a browser and compares what they show with what the test
 * server has stored. Tests open a screen, change records through `onServer` behind its back, or
 * hold and fail requests, to bring about late answers, conflicts and broken connections. The order
 * of these steps matters: a list has to be on screen before the server's records change, or there
 * would be no outdated state to check.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { hold, onServer } from '../../../../tests/setup/onServer'
import { openScreen } from '../../../../tests/setup/openScreen'
import { pickDay } from '../../../../tests/setup/pickDay'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const row = (name: string) => page.getByRole('row').filter({ hasText: name })
/**
 * Reads the record anew at each call, so that `expect.poll` can wait for a save to arrive.
 */
const findProgress = (studentId: number) =>
  onServer(
    ({ db }, studentId) => db.progress.find(one => one.taskId === 122101 && one.userId === studentId),
    studentId,
  )
async function openPractice() {
  await openScreen('/prepare/12/code', { as: 'wang', width: 1000 })
  const card = page.getByRole('article').filter({ hasText: '实现顺序表的删除操作' })
  await card.getByRole('button', { name: '批阅' }).click()
}

test('programs get their points in the list, the last ones that were typed', async () => {
  await openPractice()
  const score = page.getByLabelText('何子墨的分数')
  // The save of 80 is held until 85.5 has been entered as well. The later entry has to win, both
  // in the record and in the field.
  const release = await hold('/task/setscore?taskId=122101&roomId=201&studentId=24&score=80')
  await score.fill('80')
  await userEvent.keyboard('{Enter}')
  await score.fill('85.5')
  await userEvent.keyboard('{Enter}')
  await release()
  await expect.poll(async () => (await findProgress(24))?.score).toBe(85.5)
  await expect.element(score).toHaveValue('85.5')

  // The request set up to fail carries 100 although 150 is typed: points above the maximum are cut
  // to it before they are sent. After the failure the field returns to 85.5, the last value that
  // was saved.
  await onServer(server => server.fail('/task/setscore?taskId=122101&roomId=201&studentId=24&score=100'))
  await score.fill('150')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await expect.element(score).toHaveValue('85.5')

  // Enter is left out on purpose. The typed points are not saved yet, so reloads have to stay
  // suppressed, and closing the dialog has to save the 90.
  await score.fill('90')
  expect(isNetworkReloadSuppressed()).toBe(true)
  document.querySelector<HTMLElement>('.q-dialog [aria-label="关闭"]')!.click() // as Back does: the field keeps the cursor
  await expect.poll(async () => (await findProgress(24))?.score).toBe(90)
})

const gradeAsColleague = () =>
  onServer(server =>
    server.callAs('chen', 'POST', '/task/setscore?taskId=122101&roomId=201&studentId=24&score=88'),
  )

test('points that a colleague has given are seen before they are replaced', async () => {
  await openPractice()
  const score = page.getByLabelText('何子墨的分数')
  // Waits for the list first, so that it still holds the state from before the colleague's 88. The
  // first 60 is then refused and the field shows 88.
  await expect.element(score).toBeVisible()
  await gradeAsColleague()
  await score.fill('60')
  await userEvent.keyboard('{Enter}')
  await expect.element(score).toHaveValue('88')
  await see('该学生的作业已在别处批阅、打回或重做，请核对后再打分')
  expect((await findProgress(24))?.score).toBe(88)
  // By now the teacher has seen the 88, so the same entry goes through.
  await score.fill('60')
  await userEvent.keyboard('{Enter}')
  await expect.poll(async () => (await findProgress(24))?.score).toBe(60)
})

test('a program that a colleague has graded meanwhile goes back on purpose only', async () => {
  // Takes the deadline away, so that the dialog doesn't ask for a new one, as it does in the next
  // test.
  await onServer(({ db }) => {
    for (const one of db.publications) if (one.taskId === 122101) one.endTime = undefined
  })
  await openPractice()
  await row('何子墨').getByRole('button', { name: '打回' }).click()
  // The colleague grades while the dialog is already open, so the conflict comes to light only on
  // confirming.
  await gradeAsColleague()
  await button('确定').click()
  await see('该学生的作业已在别处批阅、打回或重做，继续提交会替换现有的结果。')
  // Several open dialogs can have a button of this name; the last belongs to the question on top.
  // Cancelling has to leave the 88 and its review state as they are.
  await button('取消').last().click()
  await expect.element(page.getByLabelText('何子墨的分数')).toHaveValue('88')
  expect(await findProgress(24)).toMatchObject({ score: 88, review: 'reviewed' })
})

test('a program goes back once, with a reason and a new deadline', async () => {
  await openPractice()
  await row('何子墨').getByRole('button', { name: '打回' }).click()
  // The `&` and the spaces have to reach the record unchanged, which they would not if the reason
  // were put into a query without escaping.
  await page.getByLabelText('打回原因').fill('第3个用例没有通过 & 请重做')
  await button('确定').click()
  await expect.element(page.getByText('该任务已设置截止时间，打回时请设置新的截止时间')).toBeVisible()
  // Trying to close brings up a choice, and 继续填写 goes back to the form. The reason typed before
  // has to survive this, as the record at the end shows.
  await button('关闭').last().click()
  await button('继续填写').click()
  ;(document.querySelector('.changeable input') as HTMLElement).click()
  const tomorrow = dayjs().add(1, 'day')
  await pickDay(tomorrow)
  await button('确定').last().click()
  // The first try ends as a network failure and the form stays open to be sent again. A
  // `rejectedCount` of 1 shows that the two clicks sent the work back only once.
  await onServer(server => server.fail('/task/reject', 0))
  await button('确定').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await button('确定').click()
  await expect.element(page.getByText('已打回重做，已通知学生')).toBeVisible()
  await expect.element(row('何子墨')).not.toBeInTheDocument()
  expect(await findProgress(24)).toMatchObject({
    reason: '第3个用例没有通过 & 请重做',
    rejectedCount: 1,
    endTime: expect.stringContaining(tomorrow.format('YYYY-MM-DD')),
  })
})

test('the list of one state never shows the students of another', async () => {
  await openPractice()
  await expect.element(row('何子墨')).toBeVisible()
  // Holds the list of 未完成 while the teacher returns to 已完成. Its answer comes when that tab is no
  // longer open and must not replace the rows.
  const release = await hold('/task/summary')
  await page.getByRole('tab', { name: /未完成/ }).click()
  await page.getByRole('tab', { name: /已完成/ }).click()
  await expect.element(row('何子墨')).toBeVisible()
  await release()
  await page.getByPlaceholder('输入学号或姓名搜索').fill('998')
  await expect.element(row('何子墨')).not.toBeInTheDocument()
  await expect.element(row('郑书妍')).toBeVisible()
})

/**
 * The button's text contains the number of students waiting, so this finds it only while two
 * papers are ungraded.
 */
async function openWork() {
  await openScreen('/prepare/12/work', { as: 'wang', width: 1000 })
  const card = page.getByRole('article').filter({ hasText: '第一章测验' })
  await card.getByRole('button', { name: '2人待批' }).click()
}
const see = (words: string) => expect.element(page.getByText(words)).toBeVisible()

test('machines grade the files of a class and mark its papers anew, and say how far they are', async () => {
  // Gives one student a `.dj` file and another a `.zip`, so that there is something to grade and
  // also a reason for the question about other files.
  await onServer(({ db }) => {
    const sheets = db.sheets.filter(({ taskId, userId }) => taskId === 121201 && [28, 29].includes(userId))
    for (const [index, fileExt] of ['.dj', '.zip'].entries())
      sheets[index]!.answers.at(-1)!.files = [{ fileKey: 'x', fileName: '作业', fileExt, fileSize: 1 }]
  })
  await openWork()
  await button('一键批阅').click()
  await see('有学生上传了非dj文件，将只批阅dj文件，是否继续？')
  // A failed answer doesn't tell whether the run has begun. `grade` therefore sets `isGrading` all
  // the same and lets `countFiles` decide, which keeps the button disabled.
  await onServer(server => server.fail('/exam/GradeDj', 0))
  await button('确认').click()
  await see('网络不通，请稍后再试')
  await expect.element(button('批阅中...')).toBeDisabled()
  // Puts the end of the runs in the past. The screen learns of it at its next count, up to 3000 ms
  // later, hence the longer timeout.
  await onServer(({ db }) => db.djRuns.forEach(run => (run.endsAt = 1)))
  await expect.element(button('批阅中...'), { timeout: 5000 }).not.toBeInTheDocument()

  await button('更多').last().click()
  await page.getByText('重批客观题').click()
  await button('确认').click()
  await see('已开始重批')
  await see('进行中')
  // Moves the start back, so that the run counts as finished without a real wait.
  await onServer(({ db }) => void (db.regrades[0]!.startedAt -= 60_000))
  await expect.element(page.getByText('共 7，成功 7，失败 0'), { timeout: 5000 }).toBeVisible()
})

test('work that a colleague has graded meanwhile waits no longer once it was opened', async () => {
  await openWork()
  await expect.element(button('批阅').first()).toBeVisible()
  // The list on screen still offers this work. Opening it fails, and closing that dialog has to
  // refresh the list, which is then empty.
  await onServer(({ db }) => {
    for (const one of db.progress) if (one.review === 'unreview') one.review = 'reviewed'
  })
  await button('批阅').first().click()
  await see('获取失败，请关闭重试')
  await button('关闭').last().click()
  await see('暂无数据～')
})

test('who does work again can get more time', async () => {
  const findReturned = () =>
    onServer(({ db }) => db.progress.find(one => one.taskId === 121201 && one.review === 'reject'))
  // With a deadline long past, confirming it unchanged has to be refused before a new day is
  // picked.
  await onServer(({ db }) => {
    const returned = db.progress.find(one => one.taskId === 121201 && one.review === 'reject')
    returned!.endTime = '2000-01-01T18:00:00'
  })
  await openWork()
  await page.getByRole('tab', { name: /待重做/ }).click()
  await button('延期').click()
  await button('确定').click()
  await see('截止时间必须晚于当前时间')
  await page.getByRole('dialog').last().getByRole('textbox').click()
  // Counted from today, so that the day lies in the future whenever the test runs.
  const tomorrow = dayjs().add(1, 'day')
  await pickDay(tomorrow)
  await button('确定').last().click()
  await button('确定').click()
  await see('修改成功')
  expect((await findReturned())?.endTime).toContain(tomorrow.format('YYYY-MM-DD'))
})

test('pictures that students have handed in are looked at above them, other works downloaded', async () => {
  await openScreen('/prepare/12/code', { as: 'wang', width: 1000 })
  const card = page.getByRole('article').filter({ hasText: '画一棵你的二叉树' })
  await card.getByRole('button', { name: '批阅' }).click()
  await button('查看').first().click()
  const works = page.getByRole('dialog').last()
  await expect.element(works.getByRole('heading', { name: '任务2说明' })).toBeVisible()
  await expect.element(works.getByRole('button', { name: '下载' })).toBeVisible()
  await works.getByRole('button', { name: '查看' }).click()
  // Gives undefined when no picture is open, so one function serves to wait for both opening and
  // closing.
  const getShown = () => document.querySelector<HTMLImageElement>('.viewer-canvas img')?.src
  await expect.poll(getShown).toContain('stack.jpg')
  // Escape has to close the picture alone and leave both dialogs beneath it open.
  await userEvent.keyboard('{Escape}')
  await expect.poll(getShown).toBeUndefined()
  expect(document.querySelectorAll('.q-dialog--modal')).toHaveLength(2) // the others lose this at once when they close
})
