/*
 * Plays roll-calls through the real screen against a test server, and compares what the page shows
 * with what the server has stored. Most cases upset one request on purpose, by losing its answer
 * or by changing the roll-call elsewhere, and expect the screen to end up in the server's state.
 * The newest activity in the server's `db` is its last one, which is how the tests find the
 * roll-call they have just begun.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Reads the page once without waiting, so callers poll it while an answer may still be under way.
 */
const called = () => Array.from(document.querySelectorAll('article b'), name => name.textContent)
/**
 * The picked students by name, in the order in which the server noted them.
 */
const listPicked = () =>
  onServer(({ db }) => {
    const calls = db.activities.at(-1)!.calls ?? []
    return calls.map(({ userId }) => db.accounts.find(({ id }) => id === userId)!.nickName)
  })

test('everybody sees whom the platform has picked, even when its answer got lost', async () => {
  const { router } = await openScreen('/rollcall?bookId=12&semesterId=51', { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await button('开始点名').click()
  await button('随机点名').click()
  await button('暂停').click()
  await expect.poll(() => called().length).toBe(1)
  expect(called()).toEqual(await listPicked())

  // Status 0 loses the answer, not the request: the server still picks somebody, and the screen
  // has to find out whom.
  await onServer(server => {
    const { id } = server.db.activities.at(-1)!
    server.fail(`/teaching/rollcall/start/${id}`, 0)
  })
  await button('随机点名').click()
  await button('暂停').click()
  await expect.poll(() => called().length).toBe(2)
  // The page puts the latest pick first, while the server appends it last.
  expect(called()[0]).toBe((await listPicked()).at(-1))
  expect(router.currentRoute.value.query.viewMode).toBe('detail') // a reload finds it again

  // The first tap only brings an alert. The second must then get to the end although the server
  // has dealt with the first.
  await onServer(server => server.fail(`/teaching/rollcall/end/${server.db.activities.at(-1)!.id}`, 0))
  await button('结束点名').click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  await button('结束点名').click()
  await expect.element(button('重新点名')).toBeVisible()
})

// "ended" calls one student and closes the roll-call; "completed" calls the whole class, which
// leaves nobody to pick, and sends no end.
test.each(['ended', 'completed'])(
  'a roll-call that was %s on another device is over here, too',
  async how => {
    await openScreen('/rollcall?bookId=12&semesterId=51', { as: 'wang' })
    await page.getByText('软件工程1班', { exact: true }).click()
    await button('开始点名').click()
    await expect.element(button('随机点名')).toBeVisible()
    // `how` is handed over as an argument for the function that runs on the server.
    await onServer(async (server, how) => {
      const { id: teachingActivityId } = server.db.activities.at(-1)!
      const { studentIds } = server.db.rooms.find(({ id }) => id === 201)!
      const body = { teachingActivityId, studentIds: how === 'ended' ? [5] : studentIds }
      await server.callAs('wang', 'POST', '/teaching/rollcall/designate', body)
      if (how === 'ended') await server.callAs('wang', 'POST', `/teaching/rollcall/end/${teachingActivityId}`)
    }, how)
    // The screen still believes the roll-call is running and learns otherwise through this attempt
    // to pick.
    await button('随机点名').click()
    await button('暂停').click()
    await expect.element(button('重新点名')).toBeVisible()
    await expect.element(page.getByText('林小满')).toBeVisible()
  },
)

test('a roll-call whose answer got lost isn’t begun twice', async () => {
  // The bound on the ids leaves out activities that the server had from the start, such as 502.
  const listBegun = () =>
    onServer(({ db }) => db.activities.filter(({ id }) => id > 10_000).map(({ roomIds }) => roomIds))
  await openScreen('/rollcall?bookId=12&semesterId=51', { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await onServer(server => server.fail('/teaching/rollcall/createoredit', 0))
  await button('开始点名').click()
  await expect.poll(listBegun).toEqual([[201]])
  await expect.element(page.getByText('网络不通').last()).toBeVisible() // one of the test before may still be there
  await expect.element(button('开始点名')).toHaveClass('q-btn--actionable') // a busy one takes no taps
  await button('开始点名').click()
  await expect.element(button('随机点名')).toBeVisible()
  // Still a single entry: the second tap has taken up the roll-call that the first one created.
  expect(await listBegun()).toEqual([[201]])
})

test('students are called by choice until none is left, and then all over again', async () => {
  // With a class of two, choosing both uses up everybody.
  await onServer(({ db }) => (db.rooms.find(({ id }) => id === 201)!.studentIds = [5, 21]))
  await openScreen('/rollcall?bookId=12&semesterId=51', { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await button('开始点名').click()
  await button('指定点名').click()
  await page.getByRole('dialog').getByText('林小满').click()
  await page.getByRole('dialog').getByText('周晓晴').click()
  // The details can't be had just when the last student is called, yet the end of the roll-call
  // must show.
  await onServer(server => server.fail(`/teaching/rollcall/details/${server.db.activities.at(-1)!.id}`))
  await button('确认').click()
  await expect.element(page.getByText('点名完成！')).toBeVisible()
  await button('重新点名').click()
  await expect.element(page.getByText('重新点名已开始')).toBeVisible()
  await expect.element(button('随机点名')).toBeVisible()
  expect(called()).toEqual([])
})

test('whoever was called by choice is shown, also when the answer got lost; without data nobody was', async () => {
  await openScreen('/rollcall?bookId=12&semesterId=51', { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await button('开始点名').click()
  await button('指定点名').click()
  await page.getByRole('dialog').getByText('林小满').click()
  // Two attempts are prepared: the first gets an answer without data, the second loses its answer
  // after the server has done the work.
  await onServer(server => {
    server.answer('/teaching/rollcall/designate', null)
    server.fail('/teaching/rollcall/designate', 0)
  })
  await button('确认').click()
  await expect.element(page.getByText('指定点名失败：未返回数据')).toBeVisible()
  // Without data the dialog stays open and nobody is marked, so the same choice can be confirmed
  // again.
  expect(called()).toEqual([])
  await button('确认').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(called()).toEqual(['林小满'])
  // The lost answer was made good, so the user isn't bothered with a network error.
  await expect.element(page.getByText('网络不通')).not.toBeInTheDocument()
})

test('a student only reads who was called', async () => {
  await openScreen('/rollcall?viewMode=detail&status=Finished&teachingActivityId=502&bookId=12', {
    as: 'lin',
  })
  // These three come with the server's stored roll-call 502.
  await expect.poll(() => called().length).toBe(3)
  await expect.element(button('重新点名')).not.toBeInTheDocument()
})
