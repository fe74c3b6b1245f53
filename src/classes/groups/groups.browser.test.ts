/*
 * Drives the screens for group tasks in a real browser, from writing and starting a task to
 * reminding groups and ending it. Each test opens a screen as a signed-in teacher, acts through
 * visible labels, and uses `onServer` to read or change the test server's data behind the page's
 * back. Navigation is checked by route name, polled because it follows an answer.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

/**
 * Names must match exactly, or a label that merely contains the word would be found as well.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const term = 'bookId=12&semesterId=51'

test('a task is split among groups by chance, and those that are late are reminded', async () => {
  const { router } = await openScreen(`/Groups?${term}`, { as: 'wang' })
  await button('开始').click()
  await expect.element(page.getByText('请至少选择一个班级')).toBeVisible()
  await page.getByText('软件工程1班', { exact: true }).click()
  await page.getByRole('textbox', { name: '时', exact: true }).fill('2')
  await button('开始').click()

  // Twelve groups are one more than the class has students, so the split must be refused before
  // anything starts.
  await page.getByRole('spinbutton', { name: '每班组数' }).fill('12')
  await button('确定').click()
  await expect
    .element(page.getByText('班级 软件工程1班: 分组数不能超过学生数量（学生 11，分组数 12）'))
    .toBeVisible()
  await onServer(({ db }) => db.rooms.find(({ id }) => id === 201)!.studentIds.push(11)) // somebody joins
  // The same number is confirmed again without reopening the form: with twelve students it now
  // gives twelve groups of one.
  await button('确定').click()
  await expect.element(page.getByText('12组1人')).toBeVisible()
  await button('确定').click()

  await expect.poll(() => router.currentRoute.value.name).toBe('GroupTaskDetail')
  // The task was given two hours and has just begun, so slightly less than that is left.
  await expect.element(page.getByText('01时59分')).toBeVisible()
  await button('催交').first().click()
  await expect.element(page.getByText('已向1组发送催交提醒')).toBeVisible()
})

test('a draft comes back as it was left', async () => {
  const { router } = await openScreen(`/Groups?${term}`, { as: 'wang' })
  await page.getByText('作业', { exact: true }).click()
  await page.getByRole('combobox').click()
  await page.getByRole('option', { name: '4.2课后练习' }).click()
  // Typing must search all papers, not just those that fit the one already chosen.
  await userEvent.keyboard('3.2') // finds another one, whatever is chosen
  await page.getByRole('option', { name: '3.2课后练习' }).click()
  await page.getByText('软件工程2班', { exact: true }).click()
  await page.getByRole('textbox', { name: '天', exact: true }).fill('1')
  await button('暂存').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('ActivityRecord')
  // The draft was made last, so the end of the list yields the id for its address.
  const { activities } = await onServer(({ db }) => ({
    activities: db.activities.slice(-1).map(({ id }) => id),
  }))
  await router.push(`/Groups?${term}&editTaskId=${activities[0]}`)
  await expect.element(page.getByText('3.2课后练习')).toBeVisible() // on as many lines as it takes
  await expect.element(page.getByRole('textbox', { name: '天', exact: true })).toHaveValue('1')

  await page.getByText('其他', { exact: true }).click()
  await button('暂存').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('ActivityRecord')
  // Saved as another kind of task, the draft must lose its paper: `toGroupForm` leaves out
  // `paperId` unless the task is work.
  expect(await onServer(({ db }) => db.activities.at(-1)!.paperId)).toBeFalsy()
})

test('a class that was deleted while its task was written doesn’t keep the others from it', async () => {
  const { router } = await openScreen(`/Groups?${term}`, { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await page.getByText('软件工程2班', { exact: true }).click()
  await page.getByRole('textbox', { name: '天', exact: true }).fill('1')
  // Deleted through the server, so the open form still shows the class as chosen.
  await onServer(server => server.callAs('wang', 'POST', '/room/delete?id=202'))
  // This first try isn't expected to succeed; it makes the form drop the deleted class. The second
  // then goes through with the one that is left.
  await button('暂存').click()
  await expect.element(page.getByText('软件工程2班', { exact: true })).not.toBeInTheDocument()
  await button('暂存').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('ActivityRecord')
})

test('a running task can be ended, also where the platform names no classes of it', async () => {
  // Empties the classes in the answer for this task alone; other paths pass through unchanged.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/teaching/teamtask/509' ? { ...(answer as object), rooms: [] } : answer,
    ),
  )
  await openScreen(`/group/detail/509?${term}`, { as: 'wang' })
  await button('结束').click()
  await button('确认').click()
  await expect.element(page.getByText('任务已结束')).toBeVisible()
})

test('nobody seems late only because the answers of the groups could not be loaded', async () => {
  // Set before the screen opens, so that its first request for the summary fails. The page must
  // show the error and offer to load again, and the error must be gone once that has worked.
  await onServer(server => server.fail('/teaching/teamtask/summary/509'))
  await openScreen(`/group/detail/509?${term}`, { as: 'wang' })
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await button('重新加载').click()
  await button('查看详情').first().click()
  await expect.element(page.getByText('用两个栈实现')).toBeVisible()
  await expect.element(page.getByText('服务器忙')).not.toBeInTheDocument()
})

test('whoever has left a task is not taken into its form', async () => {
  const { router } = await openScreen(`/activityrecord?${term}`, { as: 'wang' })
  const id = await onServer(({ db }) => {
    const task = db.activities.find(({ type }) => type === 'teamTask')!
    delete task.startTime // a draft
    return task.id
  })
  // Held before the screen is opened, so its request for the task is still waiting when the
  // teacher leaves.
  const release = await hold(`/teaching/teamtask/${id}`)
  await router.push(`/group/detail/${id}?${term}`)
  await expect.element(page.getByText('分组任务详情')).toBeVisible()
  await router.push(`/activityrecord?${term}`)
  const opened: unknown[] = []
  // Registered after the last wanted navigation, so it records only what the late answer sets off.
  router.beforeEach(({ name }) => void opened.push(name))
  await release()
  await new Promise(resolve => setTimeout(resolve, 300)) // nothing may happen
  expect(opened).toEqual([])
})
