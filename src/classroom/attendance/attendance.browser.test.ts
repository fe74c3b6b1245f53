/*
 * Plays attendance through in a browser, from the teacher's start to the student's check-in, with
 * the other side acted out by calls to the server. Several tests bend the conditions: a slow
 * clock, a lost answer, a record without a start, a time that runs out. The server's data is
 * prepared before the step that reads it, since the order decides what the screen gets to see.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { closeWhatLiesOnTop } from '@/service/nav/useBackToClose'
import AttendanceCheckInDialog from '../AttendanceCheckInDialog.vue'
import ClassRoomCard from '../ClassRoomCard.vue'
import { putClockOn } from '../../../tests/setup/deviceClock'
import { lookAway } from '../../../tests/setup/lookAway'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const address = '/attendance?bookId=12&semesterId=51'

test('a class checks in with the code on the wall; the teacher sees who has, and comes back to the code', async () => {
  const { router } = await openScreen(address, { as: 'wang' })
  // No class is chosen yet, so the first click only brings the request to choose one.
  await button('开始签到').click()
  await expect.element(page.getByText('请选择签到班级')).toBeVisible()
  await page.getByText('软件工程1班', { exact: true }).click()
  await button('开始签到').click()
  await expect.element(page.getByText('当前签到码')).toBeVisible()
  // Five minutes are shown as 05:00 at first and as 04:59 a second later; both must pass.
  await expect.element(page.getByText(/^0[45]:\d\d$/)).toBeVisible()
  // The code may be spaced out for reading, but is handed in without blanks.
  const code = document.querySelector('.code')!.textContent.replace(/\s/g, '')
  await page.viewport(1366, 625) // the wall shows a small laptop
  const getBox = (name: string) => document.querySelector(name)!.getBoundingClientRect()
  // In a low window the code must end above the action bar. Polling gives the layout time to
  // settle after the resize.
  await expect.poll(() => getBox('.code').bottom).toBeLessThan(getBox('.action-bar').top)
  await page.viewport(390, 844)

  const id = Number(router.currentRoute.value.query.id)
  const checkIn = (userName: string) =>
    onServer(
      (server, userName, id, code) =>
        server.callAs(userName, 'POST', '/teaching/attendance/submit', { teachingActivityId: id, code }),
      userName,
      id,
      code,
    )
  expect(await checkIn('lin')).toMatchObject({ status: 'normal' })

  await button('查看签到详情').click()
  await expect.element(button(/已签到\s?1人/)).toBeVisible()
  await button(/已签到\s?1人/).click()
  await page.getByText('林小满').click()
  await page.getByText('请假', { exact: true }).click()
  await button('确定').click()
  await expect.element(page.getByText('修改成功')).toBeVisible()
  await expect.element(page.getByText('请假', { exact: true })).toBeVisible()
  // The second student checks in while the teacher looks away, so the count of 2 shows that the
  // list renews itself without a click.
  await lookAway(61, () => checkIn('student21'))
  await expect.element(button(/已签到\s?2人/)).toBeVisible()
  router.back()
  await expect.element(page.getByText('当前签到码')).toBeVisible()

  // The check-in is ended behind the screen's back. Ending it once more must still lead to the
  // start, not get stuck on a failure.
  await onServer((server, id) => server.callAs('wang', 'POST', `/teaching/attendance/end/${id}`), id)
  await button('结束签到').click()
  await button('结束').click()
  await expect.element(button('开始签到')).toBeVisible() // it was over already
})

test('two students of one name are told apart by their school numbers, also when a status is put right', async () => {
  const id = await onServer(async ({ db, callAs }) => {
    // Only these two accounts share a name, so only they should be shown with a school number.
    for (const account of db.accounts) if ([22, 24].includes(account.id)) account.nickName = '王伟'
    const place = { bookId: 12, semesterId: 51, roomIds: [201] }
    const times = { duration: 300, lateDuration: 60 }
    const made = await callAs('wang', 'POST', '/teaching/attendance/create', { ...place, ...times })
    return Number(made.teachingActivityId)
  })
  await openScreen(`/attendance/detail?bookId=12&semesterId=51&id=${id}`, { as: 'wang' })
  await page.getByText('20260024').click()
  await expect.element(page.getByText('王伟 20260024 / 修改状态')).toBeVisible()
  await expect.element(page.getByText('20260005')).not.toBeInTheDocument() // nobody else is called 林小满
})

test('on a phone whose clock is slow the code changes in time', async () => {
  putClockOn(-10)
  const id = await onServer(async server => {
    const { teachingActivityId } = await server.callAs('wang', 'POST', '/teaching/attendance/create', {
      bookId: 12,
      semesterId: 51,
      roomIds: [201],
      duration: 300,
      lateDuration: 60,
      attendanceMode: 'dynamic',
      attendanceRefreshInterval: 30,
    })
    return Number(teachingActivityId)
  })
  // Holding back the server's time lets the screen open with nothing but the device's clock. The
  // countdowns are checked after the release, when the right time can be known.
  const release = await hold('/app/timestamp')
  await openScreen(`${address}&id=${id}`, { as: 'wang' })
  await expect.element(page.getByText('当前签到码')).toBeVisible()
  await release()
  await expect.element(page.getByText(/^0[45]:\d\d$/)).toBeVisible()
  // The code is renewed every 30 seconds, so its countdown must stay near that. Taken from the
  // slow clock, both countdowns would come out too long.
  await expect.element(page.getByText(/^00:[0-3]\d$/)).toBeVisible()
})

test('a check-in whose record tells no start counts from its start here', async () => {
  await openScreen(address, { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  // Only the list of check-ins is altered; other answers pass unchanged. With no start to count
  // from, 300 seconds from now must give 04:5x shortly after the click.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/teaching/attendance/list'
        ? { items: (answer as { items: object[] }).items.map(one => ({ ...one, startTime: null })) }
        : answer,
    ),
  )
  await button('开始签到').click()
  await expect.element(page.getByText(/^04:5\d$/)).toBeVisible()
})

test('once time is up nobody is asked any more whether it shall end', async () => {
  const id = await onServer(async server => {
    // The time has to be short enough to run out while the question is open, yet long enough to
    // open it.
    const place = { bookId: 12, semesterId: 51, roomIds: [201] }
    const times = { duration: 3, lateDuration: 60 }
    const made = await server.callAs('wang', 'POST', '/teaching/attendance/create', { ...place, ...times })
    return Number(made.teachingActivityId)
  })
  await openScreen(`${address}&id=${id}`, { as: 'wang' })
  await button('结束签到').click()
  // The dialog must be seen first, or the last check would also pass if it had never opened.
  await expect.element(page.getByRole('dialog')).toBeVisible()
  await expect.element(page.getByText('未签到').first()).toBeVisible()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('a start whose answer got lost is found by the next try', async () => {
  const { router } = await openScreen(address, { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await onServer(server => server.fail('/teaching/attendance/create', 0))
  await button('开始签到').click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  // The second click has to reach the code, not the refusal that a running check-in gets in the
  // next test. The id in the address must then be that of the newest activity.
  await button('开始签到').click()
  await expect.element(page.getByText('当前签到码')).toBeVisible()
  expect(Number(router.currentRoute.value.query.id)).toBe(
    await onServer(({ db }) => db.activities.at(-1)!.id),
  )
})

test('a class that is checking in isn’t asked twice; once its time is over it is, though some still come late', async () => {
  await onServer(server =>
    server.callAs('wang', 'POST', '/teaching/attendance/create', {
      bookId: 12,
      semesterId: 51,
      roomIds: [201],
      duration: 300,
      lateDuration: 60,
    }),
  )
  await openScreen(address, { as: 'wang' })
  await page.getByText('软件工程1班', { exact: true }).click()
  await button('开始签到').click()
  await expect.element(page.getByText('以下班级正在签到：软件工程1班，无法重复发起')).toBeVisible()

  // Id and code are read before the second start, while the last activity is still the first
  // check-in. A duration of 0 ends its regular time but leaves the 60 seconds for latecomers, so a
  // new start is allowed and the old code still counts, as late.
  const { id, code } = await onServer(async ({ db, callAs }) => {
    const { id } = db.activities.at(-1)!
    const { code } = await callAs('wang', 'GET', `/teaching/attendance/code?teachingActivityId=${id}`)
    db.activities.at(-1)!.duration = 0
    return { id, code }
  })
  await button('开始签到').click()
  await expect.element(page.getByText('当前签到码')).toBeVisible()
  const checkIn = { teachingActivityId: id, code }
  const late = await onServer(
    (server, body) => server.callAs('lin', 'POST', '/teaching/attendance/submit', body),
    checkIn,
  )
  expect(late).toMatchObject({ status: 'late' })
})

test('a student checks in with the pattern that the teacher has drawn', async () => {
  const id = await onServer(async server => {
    const { teachingActivityId } = await server.callAs('wang', 'POST', '/teaching/attendance/create', {
      bookId: 12,
      semesterId: 51,
      roomIds: [201],
      duration: 300,
      lateDuration: 60,
      gestureCode: '1,2,3,6',
    })
    return Number(teachingActivityId)
  })
  let result: unknown
  const props = {
    modelValue: true,
    teachingActivityId: id,
    onSuccess: (answer: unknown) => (result = answer),
  }
  await openScreen(AttendanceCheckInDialog, { as: 'lin', props })
  const pad = page.getByRole('img', { name: '手势图案' })
  await expect.element(pad).toBeVisible()
  await expect.element(button('提交签到')).toBeDisabled()
  // Positions are shares of the pad's width, also downwards, which takes the pad to be square. In
  // a grid of three the centres lie at about 0.17, 0.5 and 0.83.
  const { left, top, width } = pad.element().getBoundingClientRect()
  const touch = (type: string, x: number, y: number) =>
    pad.element().dispatchEvent(
      new PointerEvent(type, {
        pointerId: 1,
        clientX: left + width * x,
        clientY: top + width * y,
        bubbles: true,
      }),
    )
  pad.element().setPointerCapture = () => {}
  pad.element().hasPointerCapture = () => true
  touch('pointerdown', 0.17, 0.17)
  // The stroke jumps from point 1 to point 3, and point 2 between them has to be counted as well.
  // With the move down to 6 that gives 1,2,3,6, the teacher's pattern.
  touch('pointermove', 0.83, 0.17)
  touch('pointermove', 0.83, 0.5)
  await button('提交签到').click()
  await expect.poll(() => result).toMatchObject({ status: 'normal' })
})

// The server reports Absent in each row, so role and state of the activity must decide the text: a
// student may still check in or has missed it, while the teacher reads that it is running.
test.each([
  ['lin', 'InProgress', '签到方式'],
  ['lin', 'Finished', '您错过了签到'],
  ['wang', 'InProgress', '签到进行中'],
])('whoever counts as absent so far (%s, %s) reads “%s”', async (as, status, text) => {
  await onServer(server => server.answer('/teaching/attendance/getstatus/7', { status: 'Absent' }))
  const item = { id: 7, type: 'attendance', status, name: '签到', startTime: '2000-03-05T08:00:00' }
  await openScreen(ClassRoomCard, { as, props: { activeTab: '活动', item } })
  await button('查看详情').click()
  await expect.element(page.getByRole('dialog').getByText(text)).toBeVisible()
  // Closes the dialog, so that none is left open for the next row.
  closeWhatLiesOnTop()
})
