/*
 * Follows a student into a class, once through the phone pages and once while the book is already
 * open at a computer. The first test goes by what the pages show and where they lead. The second
 * enrols the student by a direct call to the server, then looks in its database for the class
 * under which the work was stored.
 */
import { expect, test } from 'vitest'
import { desktop, server, visit } from './setup/visit.ts'

test('a student joins a class by its code, reads its book, and comes back to the book’s page', async () => {
  const page = await visit('/m/index.html#/index', { as: 'sun' })
  await page.getByRole('link', { name: '班级码' }).click()
  await page.getByPlaceholder('请输入班级码').fill('820416')
  await page.getByRole('button', { name: '加入班级' }).click()
  await page.getByLabel('学号').fill('20260412')
  await page.getByRole('button', { name: '确认' }).click()
  await page.waitForURL('**#/personal/mybooks?type=room&sort=addTime')

  await page.goto(`${server.origin}/m/index.html#/vizuDive/details/12`)
  await page.getByRole('heading', { level: 1 }).getByText('数据结构与算法基础').waitFor() // the shelf has such buttons too
  await page.getByRole('button', { name: '去学习' }).click()
  await page.waitForURL('**#/reader/12/read/1210')
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: '任务' }).waitFor() // what the class was set
  await page.keyboard.press('Escape')
  await page.getByRole('navigation').getByRole('button', { name: '返回' }).click()
  await page.waitForURL('**#/vizuDive/details/12')
  await page.getByRole('heading', { name: '数据结构与算法基础' }).waitFor()
})

test('who joins a class by phone, with its book open at the computer, does its homework there, not for practice', async () => {
  // a paper's id may stand in its attributes alone
  server.speakOtherwise((path, answer) =>
    path === '/book/tasks'
      ? (JSON.parse(JSON.stringify(answer).replace(/"resourceId":\d+,/g, '')) as unknown)
      : answer,
  )
  // The book has to be open before the enrolment below, so that the page starts out without a
  // class.
  const page = await visit('/#/reader/12/read/1234', { as: 'sun', device: desktop })
  await page.getByRole('button', { name: '编辑' }).click()
  // Sent past the page, as from a phone, so nothing in the page itself has caused the change.
  await server.callAs('sun', 'POST', '/room/enroll', {
    code: '820416',
    nickName: '孙一鸣',
    schoolNo: '20260412',
  })
  await page.getByRole('textbox', { name: '填写' }).first().fill('0')
  await page.getByRole('button', { name: '提交' }).click()
  // Room 201 on the ticket shows that the answer was counted for the class, though the page was
  // loaded before the student joined.
  await expect.poll(() => server.db.tickets.find(({ userId }) => userId === 11)?.roomId).toBe(201)

  await page.getByRole('banner').getByText('作业').click()
  await page.waitForURL('**#/reader/12/work*') // the text has such a button, too
  await page.getByRole('button', { name: '去做题' }).first().click()
  await page.getByRole('radio').first().click()
  await page.getByRole('button', { name: '暂存' }).click()
  // A sheet that is only put aside for later must carry the class, too.
  await expect.poll(() => server.db.sheets.find(({ userId }) => userId === 11)?.roomId).toBe(201)
})
