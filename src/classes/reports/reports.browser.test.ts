/*
 * Reads the study reports in a browser: a teacher's for a class, beside the book and on a phone,
 * and a student's own. The tests follow what has to outlast a change of view, such as the sort
 * order's effect, the scroll position, the class and the mode. They look for it in the page, in
 * the route and in what is kept in the history. Most waits are polls, because a click returns
 * before the route or the figures have changed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { readKept } from '@/service/nav/keepInHistory'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const tab = (name: string) => page.getByRole('tab', { name })
const button = (name: string) => page.getByRole('button', { name, exact: true })
const row = (name: string | RegExp) => page.getByRole('row', { name })

test('beside the book a teacher sorts students, opens one, and comes back to the class', async () => {
  const { router } = await openScreen('/prepare/12/roomreport?semesterId=51', { as: 'wang', width: 1440 })
  await expect.element(row(/林小满/)).toHaveTextContent('20260005')
  const first = () => document.querySelector('tbody .no')?.textContent
  await button('学号').click()
  // As text 998 would come after 20260005, as a number it comes before; the second click turns the
  // order round.
  await expect.poll(first).toBe('998')
  await button('学号').click()
  await expect.poll(first).not.toBe('998')

  await expect.element(row(/林小满/)).toBeVisible()
  row(/林小满/)
    .element()
    .scrollIntoView()
  const place = scrollY
  // Without this, a list that merely starts at the top again would pass for one that has kept its
  // place.
  expect(place).toBeGreaterThan(0)
  await row(/林小满/)
    .getByRole('button', { name: '按章节' })
    .click()
  await expect.element(row(/第一章/).first()).toBeVisible()
  // The chapter figures are loaded once before this. The next request for them hangs while the
  // tabs change back to tasks, so its late answer must not replace the task figures.
  const release = await hold('/room/studentreport/bychapter')
  await tab('任务模式').click()
  await tab('章节模式').click()
  await tab('任务模式').click()
  await release()
  await expect.element(row(/教材内容/)).toBeVisible()
  await button('返回班级报告').click()
  await expect.element(row(/周晓晴/)).toBeVisible()
  await expect.poll(() => scrollY).toBe(place)

  await tab('按任务查看').click()
  await expect.poll(() => router.currentRoute.value.params.active).toBe('task')
  await page.getByRole('button', { name: /^讨论 2个/ }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/任务列表.*讨论/)
  const listed = page.getByRole('dialog').getByRole('button', { name: '查看' })
  await expect.element(listed.first()).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '讨论', exact: true }).click()
  await page.getByText('作业', { exact: true }).last().click()
  await expect.element(listed.first()).toBeVisible()
})

test('a class of the same name is known by its semester, and opens in that', async () => {
  // Room 200 gets a name that another class already has. The name of its semester is handed back,
  // since that is what tells the two apart in the list.
  const semester = await onServer(({ db }) => {
    db.rooms.find(({ id }) => id === 200)!.name = '软件工程1班'
    return db.semesters.find(({ id }) => id === 50)!.name
  })
  const { router } = await openScreen('/prepare/12/roomreport?semesterId=51', { as: 'wang', width: 1440 })
  await button('切换班级').click()
  // Unlike button above this isn't exact, because the semester's name is only a part of the label.
  const item = (name: string) => page.getByRole('button', { name })
  // A name that occurs once stands alone, without a semester.
  await expect.element(item('软件工程2班')).toHaveTextContent(/^软件工程2班$/)
  await item(semester).click()
  // The chosen class is kept in the history entry, while the semester goes into the address and
  // changes from 51 to 50.
  await expect.poll(() => readKept('roomId')).toBe(200)
  expect(router.currentRoute.value.query.semesterId).toBe('50')
})

test('on a phone a class opens with its tasks, and finds its students', async () => {
  const { router } = await openScreen('/room/roomreport/201?bookId=12', { as: 'wang' })
  await expect.element(page.getByText('总任务数')).toBeVisible()
  await tab('按学生查看').click()
  await page.getByLabelText('输入学号或姓名搜索').fill('晓晴')
  // A part of the name is enough: "晓晴" leaves the one row of 周晓晴.
  await expect.poll(() => document.querySelectorAll('tbody tr').length).toBe(1)
  await button('按任务').click()
  // Values in a query are strings, hence '21'; further entries of the query may stay.
  await expect
    .poll(() => router.currentRoute.value.query)
    .toMatchObject({ studentId: '21', activeTab: 'task' })
})

test('a shadow tells that some figures lie under the last column', async () => {
  await openScreen('/room/roomreport/201?bookId=12&tab=student', { as: 'wang', width: 1000 })
  await expect.element(row(/林小满/)).toBeVisible()
  // The shadow is drawn by a pseudo-element, which has no node to look for; its computed content
  // is "none" when it isn't drawn. At 1000 pixels the columns don't fit, at 1100 they do.
  const hasShadow = () => getComputedStyle(document.querySelector('td.act')!, '::before').content !== 'none'
  await expect.poll(hasShadow).toBe(true)
  await page.viewport(1100, 900)
  await expect.poll(hasShadow).toBe(false)
})

test('a student’s own report keeps its mode in the address', async () => {
  const { router } = await openScreen('/reader/12/bookreport', { as: 'lin', width: 1440 })
  await tab('章节模式').click()
  await expect.poll(() => router.currentRoute.value.params.active).toBe('chapter')
  await row(/3\.2/).first().getByRole('button', { name: '查看' }).click()
  const getPath = () => router.currentRoute.value.path
  await expect.poll(getPath, { timeout: 20_000 }).toMatch('/reader/12/read/1232') // the text's code has to load
})
