/*
 * Drives the teacher's task screen in a real browser against a simulated server, and checks both
 * what the page shows and what the server's publications hold. Each test calls open, which loads
 * the screen and its task list, then taps switches found by their accessible names. Server data is
 * read or changed through onServer, often behind the page's back, to play a colleague, a failure
 * or a slow answer. Where a switch was tapped before, tests wait for aria-busy to be false, since
 * a tap on a busy switch is ignored.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { hold, onServer } from '../../../../tests/setup/onServer'
import { openScreen } from '../../../../tests/setup/openScreen'
import { pickDay } from '../../../../tests/setup/pickDay'
import TeachTask from '../../TeachTask.vue'

/** Opens the list with the tasks of 5.2, of which none is published. */
async function open(as = 'wang', query = '', roomId = 201) {
  useFocusStore().$reset() // a list that the test before has asked for may still come
  await openScreen(TeachTask, { as, roomId, at: `/prepare/12/read/1252${query}` })
  // Waits for the list itself, so that a test starts with the tasks in the store and not just with
  // the screen mounted.
  await useFocusStore().getTaskListOfBook({ bookId: 12, roomId, from: 'prepare' })
}
const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click()
/**
 * The name need not be complete: '5.2' finds the switch of the chapter whose accessible name
 * contains 发布5.2.
 */
const getSwitch = (name: string) => page.getByRole('checkbox', { name: `发布${name}` })
const see = (words: string) => expect.element(page.getByText(words).last()).toBeVisible()
/**
 * Counts whatever has a publishTime, even one in the future, so scheduled tasks are listed as
 * well. Withdrawn ones drop out because their publishTime is null.
 */
const listPublished = () =>
  onServer(({ db }) =>
    db.publications
      .filter(({ taskId, publishTime }) => String(taskId).startsWith('1252') && publishTime)
      .map(({ taskId }) => taskId)
      .sort(),
  )

/**
 * Fields are counted within the dialog: 0 is the start, 1 the end, and 2 the publishing time once
 * timed publishing is ticked. Days are relative to today, so the times don't run out as the
 * calendar moves on.
 */
async function setTime(field: number, daysAhead: number) {
  await page.getByRole('dialog').getByRole('textbox').nth(field).click()
  await pickDay(dayjs().add(daysAhead, 'day'))
  await press('确定')
  // The next click could land on the picker while it is still open, so its button has to be gone
  // first.
  await expect.element(page.getByRole('button', { name: '确定' })).not.toBeInTheDocument()
}

test('a chapter is published once its exam has times, without the paper that is no longer there', async () => {
  await open()
  await getSwitch('5.2').click()
  await see('排序方法自评问卷')
  await see('如继续，会剔除失效任务，发布其余剩余任务。')
  await press('继续发布')
  // Only the start is set. An exam needs an end as well, so findFault counts it as open: 1 task in
  // the form, 1 without its times.
  await setTime(0, 1)
  await press('完成')
  await see('总任务有1个，剩余1个任务未设置时间！')

  // what was left unsaved is nowhere to be found
  await press('取消')
  await press('离开')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(await listPublished()).toEqual([])
  await getSwitch('5.2').click()
  await press('继续发布')
  // The start picked before leaving must not come back: the form is built anew from the task,
  // which was never saved.
  await expect.element(page.getByRole('dialog').getByRole('textbox').first()).toHaveValue('')

  await setTime(0, 1)
  await setTime(1, 2)
  await press('完成')
  await see('发布成功！')
  ;(getSwitch('第二次小测').element() as HTMLElement).click() // at once: the second of two quick taps
  // 125251 is missing because checkPapers drops the invalid paper from what is sent. The quick tap
  // on the exam has withdrawn nothing, as its id is still busy.
  expect(await listPublished()).toEqual([125201, 125202, 125250, 125252])
  // One task of the chapter stays unpublished, hence neither true nor false.
  await expect.element(getSwitch('5.2')).toHaveAttribute('aria-checked', 'mixed')
  // Publishing keeps the switch busy for half a second after its success message. A tap before
  // that would be swallowed and the withdrawal below would never start.
  await expect.element(getSwitch('第二次小测')).toHaveAttribute('aria-busy', 'false')
  await expect.element(getSwitch('第二次小测')).toHaveAttribute('aria-checked', 'true')
  await getSwitch('第二次小测').click()
  await see('取消发布！')
  const kept = await onServer(({ db }) => db.publications.find(({ taskId }) => taskId === 125252))
  // Withdrawing clears the publishing time but leaves the exam's own times, so they needn't be set
  // again.
  expect(kept).toMatchObject({ publishTime: null, startTime: expect.any(String) })
}, 60_000) // the first one loads the whole reader, too

test('an exam that gets a time of its own for that isn’t published at once', async () => {
  await open()
  await getSwitch('第二次小测').click()
  await setTime(0, 2)
  await setTime(1, 3)
  await page.getByText('定时发布').click()
  // Reloads the list while the dialog is open. What has been entered in the form has to survive
  // that.
  await useFocusStore().getTaskListOfBook() // as when one has looked into another app
  await setTime(2, 1)
  // The next request for the list fails. send doesn't look at the outcome of its reload and works
  // with the tasks the store already has.
  await onServer(server => server.fail('/task/listofbook', 500)) // the look alone keeps nobody from it
  await press('完成')
  await see('设置成功')
  await expect.element(page.getByTitle('定时发布')).toBeVisible()
  const findExam = () => onServer(({ db }) => db.publications.find(({ taskId }) => taskId === 125252))
  const kept = await findExam()
  expect(kept).toMatchObject({ isTimed: true })

  // toggle sorts out the scheduled exam before anything is sent, so the chapter is published
  // around it.
  await getSwitch('5.2').click() // leaves it to its time
  await press('继续发布')
  await see('发布成功！')
  await expect.element(page.getByTitle('定时发布')).toBeVisible()
  // Compares the whole record, so even a rewritten publishing time would be noticed.
  expect(await findExam()).toEqual(kept)
})

test('scheduled tasks wait for their time, whatever becomes of the others in their chapter', async () => {
  const [OLD, LATER] = ['2000-01-01T08:00:00', '2099-01-01T08:00:00']
  await onServer(
    ({ db }, publishTime, scheduledFor) => {
      // Four tasks wait for 2099, and 125201 below has been out since 2000. That makes one task in
      // the chapter which a tap can act on.
      for (const taskId of [125202, 125250, 125251, 125252])
        db.publications.push({ taskId, roomId: 201, isTimed: true, publishTime: scheduledFor })
      db.publications.push({ taskId: 125201, roomId: 201, publishTime })
    },
    OLD,
    LATER,
  )
  const countScheduled = () =>
    onServer(({ db }, time) => db.publications.filter(one => one.publishTime === time).length, LATER)
  await open()
  // Scheduled tasks don't make the chapter mixed: its switch follows the one task that isn't
  // waiting for a time.
  await expect.element(getSwitch('5.2')).toHaveAttribute('aria-checked', 'true')
  await getSwitch('5.2').click()
  await see('取消发布！')
  await expect.element(getSwitch('5.2')).toHaveAttribute('aria-checked', 'false')
  // All four keep their time. 125201 is gone from the list, so the withdrawal reached it alone.
  expect([await countScheduled(), await listPublished()]).toEqual([4, [125202, 125250, 125251, 125252]])

  await onServer(({ db }, publishTime) => {
    // Now the fifth is scheduled too, on the server only; the page learns of it from the reload
    // below.
    Object.assign(
      db.publications.find(({ taskId }) => taskId === 125201)!,
      { isTimed: true, publishTime },
    )
  }, LATER)
  await expect.element(getSwitch('5.2')).toHaveAttribute('aria-busy', 'false')
  await useFocusStore().getTaskListOfBook()
  await getSwitch('5.2').click()
  // With nothing left that is due, toggle stops at a message and sends nothing.
  await see('这些任务已设为定时发布，到时会自动发布')
  expect(await countScheduled()).toBe(5)
})

test('what a colleague has scheduled meanwhile keeps its time', async () => {
  await open()
  // The page must have drawn the task as unscheduled before the colleague acts, or it would know
  // of the schedule from the start.
  await expect.element(getSwitch('快速排序的一次划分')).toBeVisible()
  const later = { taskId: 125201, roomId: 201, isTimed: true, publishTime: '2099-01-01T08:00:00' }
  await onServer(({ db }, publication) => void db.publications.push(publication), later)
  await getSwitch('快速排序的一次划分').click()
  await expect.element(page.getByTitle('定时发布')).toBeVisible()
  // The last record is still the colleague's, unchanged: send reloaded the list, found the task
  // scheduled and left it out.
  expect(await onServer(({ db }) => db.publications.at(-1))).toEqual(later)
})

test('publishing that takes long never reaches another class', async () => {
  await open()
  // Holds back the answer that checkPapers waits for, which leaves time to change the class in
  // between.
  const release = await hold('/task/hasScore')
  await getSwitch('第五章测验').click()
  useGlobalStore().setRoomId(202) // one has gone back, and opened it
  await release()
  // Once the switch is free, the whole attempt is over, so an empty list below means that nothing
  // was sent and not that it is still to come.
  await expect.element(getSwitch('第五章测验')).toHaveAttribute('aria-busy', 'false')
  expect(await listPublished()).toEqual([])
})

test('a paper without points is asked about, in whichever form the ids come', async () => {
  // Rewrites each numeric id in the list as text, "id":5 becoming "id":"5". checkPapers compares
  // ids as strings; otherwise no check would match its paper and the question would not appear.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/task/listofbook'
        ? (JSON.parse(JSON.stringify(answer).replace(/"id":(\d+)/g, '"id":"$1"')) as unknown)
        : answer,
    ),
  )
  await open()
  await getSwitch('排序方法自评问卷').click()
  await see('未设置分数的试卷如下：')
  await press('取消')
})

test('a task’s settings open as they are now, and undo nothing that is changed elsewhere meanwhile', async () => {
  await open()
  await expect.element(getSwitch('快速排序的一次划分')).toBeVisible()
  // Changes the server after the page has its list, so the form can show these times only if
  // opening it loads the list again.
  await onServer(({ db }) => {
    const times = { startTime: '2099-05-10T16:00:00', endTime: '2099-05-10T18:00:00' }
    db.publications.push({ taskId: 125252, roomId: 201, publishTime: null, ...times })
  })
  // Other cards may have a button of the same name, so the search is kept within this exam's card.
  const card = page.elementLocator(page.getByText('第二次小测').element().closest('.teach-card')!)
  await onServer(server => server.fail('/task/listofbook', 500))
  await card.getByRole('button', { name: '待设置' }).click()
  await see('服务器忙') // the old ones would take the place of the new
  await card.getByRole('button', { name: '待设置' }).click()
  const end = page.getByRole('dialog').getByRole('textbox').nth(1)
  await expect.element(end).toHaveValue('2099/05/10 18:00:00')

  const findKept = () => onServer(({ db }) => db.publications.find(({ taskId }) => taskId === 125252))
  // The open form still holds isShuffle as false. Saving another setting must not write that old
  // value back.
  await onServer(({ db }) => {
    Object.assign(
      db.publications.find(({ taskId }) => taskId === 125252)!,
      { isShuffle: true },
    )
  })
  await page.getByText('不允许在答题框内粘贴答案').click()
  await press('完成')
  await expect.poll(findKept).toMatchObject({ isShuffle: true, disablePaste: true })
})

test('assistants publish if they have the right to', async () => {
  await open('chen', '?from=assistant')
  useGlobalStore().setAssistantPermissions([])
  // Without the right, toggle stops before any request. The same tap goes through once the
  // permission is in the store, without a reload.
  await getSwitch('快速排序的一次划分').click()
  await see('您没有操作权限')
  useGlobalStore().setAssistantPermissions(['PublishTask'])
  await getSwitch('快速排序的一次划分').click()
  await see('发布成功！')
  await expect.poll(listPublished).toEqual([125201])
})

test('nothing changes any more for a class that has ended', async () => {
  // Room 200 has ended. Both ways in, the switch and the settings button, are stopped by the same
  // guard, each with its own wording.
  await open('wang', '', 200)
  await getSwitch('快速排序的一次划分').click()
  await see('班级已结课，无法发布任务')
  await press('待设置')
  await see('班级已结课，无法设置任务')
  expect(await listPublished()).toEqual([])
})

test('after a lost answer the teacher reads and sees what has really happened', async () => {
  await open()
  // The server refuses, so the reload finds the task unpublished and the switch stays off.
  await onServer(server => server.fail('/task/publishbytask', 500))
  await getSwitch('快速排序的一次划分').click()
  await expect.element(getSwitch('快速排序的一次划分')).toHaveAttribute('aria-busy', 'false')
  await expect.element(getSwitch('快速排序的一次划分')).toHaveAttribute('aria-checked', 'false')

  // Here the answer is lost although the server has published. send reloads the list, sees the
  // wanted state and reports success instead of an error.
  await onServer(server => server.fail('/task/publishbytask', 0))
  await getSwitch('快速排序的一次划分').click()
  await see('发布成功！')
  await expect.element(getSwitch('快速排序的一次划分')).toHaveAttribute('aria-checked', 'true')
})

test('what a book’s author publishes counts for the book, and for no class that is there already', async () => {
  const listRooms = () =>
    onServer(({ db }) =>
      db.publications.flatMap(one => (one.taskId === 122150 ? (one.roomId ?? '教材') : [])),
    )
  // Rooms that had this task before are kept for comparison: the author's tap must add one entry
  // without a room and touch none of the others.
  const before = await listRooms()
  useFocusStore().$reset()
  await openScreen(TeachTask, { as: 'zhou', at: '/prepare/12/read/1221?isAuthor=true' })
  await useFocusStore().getTaskListOfBook({ bookId: 12, from: 'prepare' })
  const publishing = getSwitch('为什么从零开始数数')
  await expect.element(publishing).not.toBeChecked()
  await publishing.click()
  await expect.element(publishing).toBeChecked()
  expect(await listRooms()).toEqual([...before, '教材'])
})
