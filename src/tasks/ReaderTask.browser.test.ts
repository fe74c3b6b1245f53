/*
 * Drives the book's reading pages in a browser, signed in as one student, to check that the
 * article, the task lists and the task dialog agree. The tests prepare or change the server's
 * records through onServer and then tap in the page or look away from it. What the page learns
 * from the server arrives late, so most marks are polled instead of being read once.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { lookAway } from '../../tests/setup/lookAway'
import { onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'

test.each([1440, 390])('one tap begins a reading task of another article, at %i px', async width => {
  const reading = 123150
  // Drops the progress of every user on this task, so that its card offers 去完成 and not 查阅.
  await onServer(
    ({ db }, id) => void (db.progress = db.progress.filter(({ taskId }) => taskId !== id)),
    reading,
  )
  await openScreen('/reader/12/read/1222', { as: 'lin', width })
  // At 390 px the list has to be brought up first; at 1440 px its entries can be tapped at once.
  if (width === 390) await page.getByRole('button', { name: '导航' }).click()
  await page.getByText('栈的定义与基本操作').click()
  const name = page.getByText('阅读：后进先出')
  await expect.element(name).toBeVisible()
  // Many cards may carry a 去完成, so the tap is confined to the card around the name.
  const card = page.elementLocator(name.element().closest('.blockIdCard')!)
  await card.getByRole('button', { name: '去完成' }).click()
  await expect.element(page.getByRole('button', { name: '完成阅读' }), { timeout: 5000 }).toBeVisible()
})

test('what was done on another device shows in the text and in the lists when the task is opened or the page is seen again', async () => {
  // Gives the tick's label for every place that shows the name, in the text and in the lists. A
  // single place that lags behind makes the comparison fail.
  const readMarks = (name: string) =>
    [...document.querySelectorAll('.task-component, .blockIdCard')]
      .filter(card => card.textContent.includes(name))
      .map(card => card.querySelector('.tick')!.ariaLabel)
  const FILE = '链表画图三步法'
  await openScreen('/reader/12/read/1222', { as: 'lin', width: 1440 })
  await expect.poll(() => readMarks(FILE)).toEqual(['未完成', '未完成', '未完成'])
  await onServer(server => server.callAs('lin', 'POST', '/task/done?taskId=122251'))
  const card = page.elementLocator(page.getByText(FILE).first().element().closest('.blockIdCard')!)
  await card.getByRole('button', { name: '去完成' }).click()
  await expect.poll(() => readMarks(FILE)).toEqual(['已完成', '已完成', '已完成'])
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()

  const POST = '点名册该用顺序表还是单链表？'
  // Read once, without polling: the marks must still be open before the other device replies, or
  // the change below would prove nothing.
  expect(readMarks(POST)).toEqual(['未完成', '未完成', '未完成'])
  await onServer(server => {
    const reply = { postId: 1, roomId: 201, body: '平板上写的', images: [], isPrimary: true }
    return server.callAs('lin', 'POST', '/reply/create', reply)
  })
  // Nothing is tapped after this, so coming back to the page has to be enough to renew the marks.
  await lookAway(61)
  await expect.poll(() => readMarks(POST)).toEqual(['已完成', '已完成', '已完成'])
})

test('a make-up exam of the list leads to its own card in the text, not to that of the exam that it repeats', async () => {
  await onServer(({ db }) => {
    // Only a record that matches both the exam and the user goes; other students' results stay.
    db.progress = db.progress.filter(one => one.taskId !== 121251 || one.userId !== 5) // who has missed it
  })
  await openScreen('/reader/12/read/1212', { as: 'lin', width: 1440 })
  const findMarked = (selector: string) =>
    [...document.querySelectorAll(`${selector} .name`)].map(({ textContent }) => textContent)
  const NAME = '第一次小测（补考）'
  await expect.poll(() => findMarked('.task-component')).toContain(NAME)
  await page.getByRole('button', { name: NAME }).first().click()
  // Compared as a whole list, so selecting the repeated exam's card as well would fail.
  await expect.poll(() => findMarked('.selected-task')).toEqual([NAME])
  await expect.poll(() => findMarked('.chosen')).toContain(NAME)
})
