/*
 * Plays the teacher wang in a real browser, from the work list into the grading drawer, and checks
 * what reaches the test server. The tests get there through openList and then open a sheet with
 * 批阅. What the screen can't show, such as stored marks, progress and grading locks, is read or
 * altered through onServer, whose callbacks take values as arguments. Other teachers appear as
 * calls made in the name of chen or as direct changes to the server's data.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { AnswerSheetRecord } from '@/service/api/paperRecords'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { pickDay } from '../../../tests/setup/pickDay'

// 第一章测验 has one question for the teacher, and two students wait for their points: 28 and 29
const TASK = 121201
/**
 * The exact name matters: without it 提交 would also match 提交并批阅下一份.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const score = page.getByPlaceholder('请输入分数')
/**
 * Drops the question ids and keeps just the marks, so a sheet without points gives an empty array.
 * The sheets come in the order in which the server stores them.
 */
const readMarks = () =>
  onServer(
    ({ db }, taskId) =>
      db.sheets
        .filter(one => one.taskId === taskId && [28, 29].includes(one.userId))
        .map(({ userId, marks }) => ({ userId, marks: Object.values(marks) })),
    TASK,
  )
/**
 * Works only while both students still wait, since the button is found by its count. The app is
 * returned for a test that has to unmount it.
 */
async function openList() {
  const { app } = await openScreen('/prepare/12/work', { as: 'wang', width: 1000 })
  await page
    .getByRole('article')
    .filter({ hasText: '第一章测验' })
    .getByRole('button', { name: '2人待批' })
    .click()
  await expect.element(button('批阅').first()).toBeVisible()
  return app
}

test('points go to the student on the screen, however slow the next sheet is', async () => {
  await openList()
  await button('批阅').first().click()
  await expect.element(page.getByRole('heading', { name: '唐知远' })).toBeVisible()
  await button('提交').click()
  await expect.element(page.getByText('剩余1道题未打分，请给所有题目打分')).toBeVisible()
  await score.fill('99')
  await expect.element(score).toHaveValue('50') // the question has no more
  await score.fill('41.5')

  // Has to be in place before the click that asks for the sheet of student 29. It keeps that
  // answer back until release() is called.
  const release = await hold('/exam/result?resultId=121201029&taskId=121201')
  await button('提交并批阅下一份').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Student 28 has the points by now and the sheet of 29 is still on its way. A button left here
  // could send points to the wrong one of them.
  await expect.element(button('提交')).not.toBeInTheDocument()
  await release()
  await expect.element(page.getByRole('heading', { name: '韩雨薇' })).toBeVisible()
  await expect.element(score).toHaveValue('')
  await expect.element(score).toHaveFocus()
  ;(button('关闭').last().element() as HTMLElement).focus()
  await userEvent.tab({ shift: true })
  expect(document.activeElement?.closest('.task-drawer')).toBeTruthy() // not in the list behind
  // The 41.5 went to student 28, although the next sheet was already asked for, and 29 has nothing
  // yet.
  expect(await readMarks()).toEqual([
    { userId: 28, marks: [expect.objectContaining({ score: 41.5 })] },
    { userId: 29, marks: [] },
  ])

  await score.fill('30')
  await button('关闭').last().click()
  await button('继续批阅').click()
  dispatchEvent(new Event('pagehide'))
  // The copy must be taken after pagehide and before 离开, so that it holds what a page ending at
  // that moment leaves behind. Putting it back later undoes the effect of leaving on purpose.
  const left = { ...localStorage }
  await button('关闭').last().click()
  await button('离开').click()
  await expect.element(score).not.toBeInTheDocument()
  Object.assign(localStorage, left) // as when the tablet ends the page
  // Needs no first() any more: student 28 is graded, so a single button is left.
  await button('批阅').click()
  await expect.element(score).toHaveValue('30')
  await button('提交并批阅下一份').click()
  await expect.element(page.getByText('提交成功，已是最后一位学生')).toBeVisible()
  await expect.element(page.getByText('暂无数据～')).toBeVisible()
})

test('points that weren’t sent are there again when the drawer was taken away without a question, also in a shuffled paper', async () => {
  // Adds a copy of the first question, with the id 99, to the last group of each sheet that the
  // server sends. Place 1 puts it behind the original, place 0 in front of it.
  const addQuestion = (place: number) =>
    onServer(
      (server, place) =>
        server.speakOtherwise((path, answer) => {
          if (path.toLowerCase() !== '/exam/result') return answer
          // The clone keeps the added question out of the object that the server handed over.
          const sheet = structuredClone(answer) as AnswerSheetRecord
          const { questions = [] } = sheet.paper!.questionGroups!.at(-1)!
          questions.splice(place, 0, { ...questions[0]!, questionId: 99, title: { html: '第二问' } })
          return sheet
        }),
      place,
    )
  await addQuestion(1)
  const app = await openList()
  await button('批阅').first().click()
  await score.first().fill('41.5')
  app.unmount() // as when the screen in front of the class closes it
  await addQuestion(0)
  await openList()
  await button('批阅').first().click()
  // The 41.5 was written in the first field, but its question now comes last. A draft kept by
  // position would show it in the wrong field.
  await expect.element(score.last()).toHaveValue('41.5')
  await expect.element(score.first()).toHaveValue('')
})

test('overdue work goes back once, with more time, also when the answer to that got lost', async () => {
  await onServer(({ db }, taskId) => {
    // A deadline in the past is what makes the form ask for a new one below.
    for (const one of db.publications) if (one.taskId === taskId) one.endTime = '2000-01-01T18:00:00'
  }, TASK)
  await openList()
  await button('批阅').first().click()
  await button('打回重做').click()
  await page.getByLabelText('打回理由').fill('请补上理由 & 例子')
  await button('关闭').last().click()
  await button('继续填写').click()
  // This first try only brings up the demand for a deadline; nothing has been sent back yet.
  await button('确定').click()
  await expect.element(page.getByText('当前作业已过期，打回需重新设置新截止时间')).toBeVisible()
  await page.getByRole('dialog').last().getByRole('textbox').last().click()
  const tomorrow = dayjs().add(1, 'day')
  await pickDay(tomorrow)
  // The last 确定 belongs to the date picker, which lies over the form. The next one without last()
  // is the form's own.
  await button('确定').last().click()
  await onServer(server => server.fail('/exam/reject', 0))
  await button('确定').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await button('确定').click()
  await expect.element(page.getByText('打回成功')).toBeVisible()
  const progress = await onServer(
    ({ db }, taskId) => db.progress.find(one => one.taskId === taskId && one.userId === 28),
    TASK,
  )
  const endTime = expect.stringContaining(tomorrow.format('YYYY-MM-DD'))
  // 确定 was pressed twice after the deadline was set, yet the count is 1. The reason must arrive
  // with its & unchanged.
  expect(progress).toMatchObject({ review: 'reject', rejectedCount: 1, reason: '请补上理由 & 例子', endTime })
})

test('a sheet that another teacher grades closes again, and is free when that one has left', async () => {
  await openList()
  const sheet = { taskId: TASK, paperResultId: 121201028 }
  // Sends the same sheet as chen, either to take it or to give it back, depending on the path.
  const ask = (path: string) =>
    onServer(
      (server, path, sheet) => server.callAs('chen', 'POST', path, { ...sheet, mode: 'reviewing' }),
      path,
      sheet,
    )
  await ask('/exam/enterOperation')
  await button('批阅').first().click()
  await expect.element(page.getByText('当前作业正在被其他教师批阅')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()

  await ask('/exam/releaseOperation')
  await button('批阅').first().click()
  await expect.element(button('提交')).toBeVisible()
  // Counts the locks of all teachers, so 1 means that wang has the sheet and chen's lock is gone.
  // It is polled because the drawer takes and returns its lock without the test waiting for it.
  const countLocks = () => onServer(({ db }) => db.gradingLocks.length)
  await expect.poll(countLocks).toBe(1)
  expect(await ask('/exam/enterOperation')).toMatchObject({ entered: false })

  dispatchEvent(new Event('pagehide'))
  await expect.poll(countLocks).toBe(0)
  dispatchEvent(new Event('pageshow')) // after the browser's Back
  await expect.poll(countLocks).toBe(1)
  await button('关闭').last().click()
  await expect.poll(countLocks).toBe(0)
})

/**
 * The keys complete the test's title. Each one changes the sheet of student 28 in another way: a
 * new answer without marks, a rejection, or a mark of 44.
 */
const colleagues = {
  async 'had it done again'() {
    await onServer(({ db }) => {
      const sheet = db.sheets.find(({ id }) => id === 121201028)!
      Object.assign(sheet, { marks: {}, finishTime: '2099-12-24T20:00:00' })
      sheet.answers.at(-1)!.answer = '重做后的答案'
    })
  },
  async 'sent it back'() {
    await onServer(server =>
      server.callAs('chen', 'POST', '/exam/reject', {
        ...{ taskId: 121201, paperResultId: 121201028, reason: '请重做' },
        endTime: '2099-01-01T00:00:00',
      }),
    )
  },
  async 'graded it'() {
    await onServer(({ db }) => {
      const sheet = db.sheets.find(({ id }) => id === 121201028)!
      sheet.marks[sheet.answers.at(-1)!.questionId] = { score: 44, comment: '' }
    })
  },
}
// `seen` and `points` are what the drawer shows after the question was cancelled: the colleague's
// state, not the 20 typed before.
test.each([
  { change: 'had it done again', act: '提交', seen: '重做后的答案', points: '' },
  { change: 'sent it back', act: '提交', seen: '唐知远', points: '' },
  { change: 'graded it', act: '打回重做', seen: '唐知远', points: '44' },
] as const)('once a colleague has $change, $act asks first', async ({ change, act, seen, points }) => {
  await openList()
  await button('批阅').first().click()
  await score.fill('20')
  await onServer(({ db }) => void (db.gradingLocks = [])) // the laptop has slept
  await colleagues[change]()
  // Read after the colleague's change, so that the comparison at the end shows whether wang's own
  // action wrote anything.
  const before = await readMarks()
  await button(act).click()
  // 打回重做 opens a form first, while 提交 acts at once.
  if (act === '打回重做') await button('确定').click()
  await expect.element(page.getByText('这份答卷已在别处批阅、打回或重做')).toBeVisible()
  await button('取消').last().click()
  await expect.element(page.getByText(seen).last()).toBeVisible()
  await expect.element(score).toHaveValue(points)
  expect(await readMarks()).toEqual(before)
})
