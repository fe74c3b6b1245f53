/*
 * Drives the lesson and activity lists in a browser, beside the book and in the teacher's record,
 * against a test server. onServer runs a function on that server to change its data or make a
 * request fail, and openScreen then opens an address as a given user. The order matters: what a
 * screen is to find on opening has to be set before openScreen, and what is to change behind its
 * back only after the first cards show. hold keeps an answer back until the function it returns is
 * called.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { useDialogStore } from '@/service/state/dialogStore'
import { useFocusStore } from '@/service/state/focusStore'
import { lookAway } from '../../../tests/setup/lookAway'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

/**
 * A locator is looked up anew at each use, so a constant made from it can also tell later that the
 * card has changed or gone.
 */
const card = (name: string) => page.getByRole('article').filter({ hasText: name })
const term = 'bookId=12&semesterId=51'

test('a student finds lessons and activities beside the book, and no drafts', async () => {
  await openScreen('/reader/12/classroom', { as: 'lin' })
  await expect.element(card('队列：先来先服务')).toBeVisible()
  await page.getByRole('tab', { name: '活动' }).click()
  await expect.element(card('循环队列能放几个元素')).toBeVisible()
  // Comes after a card that does show: before the list has loaded, a missing draft would prove
  // nothing.
  await expect.element(card('满二叉树的结点数')).not.toBeInTheDocument()
})

test('the day that a student has chosen for the lessons shows above the activities, and can be given up there', async () => {
  await openScreen('/reader/12/classroom', { as: 'lin' })
  await page.getByRole('button', { name: '展开日历' }).click()
  // On the 20th this is the 1st, on the 10th the 28th, and every month has both. The space in the
  // pattern keeps "1" from also finding 10 to 19.
  const day = page.getByRole('button', { name: new Date().getDate() > 15 ? /^1 / : /^28 / }) // far from today
  await day.click()
  await page.getByRole('button', { name: '收起日历' }).click()
  await page.getByRole('tab', { name: '活动' }).click()
  await expect.element(page.getByText('暂无数据～')).toBeVisible()
  // A second click on the chosen day gives it up. The activities come back, and the day's button
  // goes, since with the calendar folded only the choice kept it there.
  await day.click()
  await expect.element(card('循环队列能放几个元素')).toBeVisible()
  await expect.element(day).not.toBeInTheDocument()
})

test('a draft is started and ended from its card, and a group task split by chance', async () => {
  const { router } = await openScreen(`/activityrecord?${term}&selectedType=投票`, { as: 'wang' })
  const draft = card('下次课先讲图还是先讲查找？')
  await onServer(server => {
    const { id } = server.db.activities.find(({ name }) => name.startsWith('下次课先讲图'))!
    server.fail(`/teaching/${id}/publish`, 0)
  })
  await draft.getByRole('button', { name: '发布' }).click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  // The server may have started the activity at the first click, so the second one has to lead on
  // to "结束" instead of ending in another error.
  await draft.getByRole('button', { name: '发布' }).click() // its answer got lost
  await draft.getByRole('button', { name: '结束' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect.element(draft.getByText('已结束')).toBeVisible()

  await page.getByRole('tab', { name: '分组任务' }).click()
  await expect.poll(() => router.currentRoute.value.query.selectedType).toBe('分组任务')
  await card('整理第二章的易错题').getByRole('button', { name: '批阅' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '关闭', exact: true }).click()
})

test('a draft leaves the list also when the answer to its deletion got lost', async () => {
  await openScreen(`/activityrecord?${term}&selectedType=投票`, { as: 'wang' })
  const draft = card('下次课先讲图还是先讲查找？')
  await onServer(server => {
    const { id } = server.db.activities.find(({ name }) => name.startsWith('下次课先讲图'))!
    server.fail(`/teaching/${id}/delete`, 0)
  })
  // In the first round the server deletes the activity but the answer is lost, so the card stays.
  // In the second the server no longer knows the activity, and that refusal has to take the card
  // off the list.
  for (const notice of ['网络不通，请稍后再试', '活动不存在或已删除']) {
    await draft.getByRole('button', { name: '删除' }).click()
    await page.getByRole('button', { name: '确定删除' }).click()
    await expect.element(page.getByText(notice)).toBeVisible()
  }
  await expect.element(draft).not.toBeInTheDocument()
})

test('activities are found by the name of who has started them, whatever the platform calls them', async () => {
  // In both entries teacherName and name differ, and the options are looked for by name: "王建国",
  // not "王老师", and "李老师", not "li_t".
  await onServer(server =>
    server.answer('/teaching/initiatorlist', [
      { teacherName: '王老师', name: '王建国' },
      { teacherName: 'li_t', name: '李老师' },
    ]),
  )
  await openScreen(`/activityrecord?${term}`, { as: 'wang' })
  const draft = card('下次课先讲图还是先讲查找？')
  // "李老师" comes first so that the draft goes and then has to return for "王建国"; the other way
  // round, the unfiltered list would already satisfy the check for the draft.
  for (const name of ['李老师', '王建国']) {
    await page.getByRole('combobox', { name: '发起人' }).click()
    await userEvent.keyboard(name) // finds another one, whoever is chosen
    await page.getByRole('option', { name }).click()
    // The choice becomes part of the box's accessible name; waiting for it makes sure that the
    // choice is taken before the list is checked.
    await expect.element(page.getByRole('combobox', { name: `发起人 ${name}` })).toBeVisible()
    if (name === '李老师') await expect.element(draft).not.toBeInTheDocument()
    else await expect.element(draft).toBeVisible()
  }
})

test('who types a name before the names have come finds it all the same', async () => {
  // Has to be held before the screen opens, or the names could be there before anything is typed.
  const release = await hold('/teaching/initiatorlist')
  await openScreen(`/activityrecord?${term}`, { as: 'wang' })
  await page.getByRole('combobox', { name: '发起人' }).fill('王老师')
  // The empty list shows that the typed name was looked for while there were no names yet; only
  // then may they come.
  await expect.element(page.getByText('暂无数据', { exact: true })).toBeVisible()
  await release()
  await page.getByRole('option', { name: '王老师' }).click()
})

test('the calendar unfolds in sight, however far down the list one is', async () => {
  await openScreen(`/activityrecord?${term}`, { as: 'wang' })
  await expect.element(card('下次课先讲图还是先讲查找？')).toBeVisible()
  window.scrollTo(0, 1500)
  // The browser stops at the end of the page, so 1500 may not be reached; more than 500 is far
  // enough for the test.
  await expect.poll(() => window.scrollY).toBeGreaterThan(500)
  await page.getByRole('button', { name: '展开日历' }).click()
  await expect.element(page.getByRole('button', { name: /^15 / })).toBeInViewport()
})

// A student's list and a teacher's report, both of which show activity 700.
test.each([
  ['lin', '/reader/12/activelist/顺序表/1'],
  ['wang', '/class/report/700?classroomId=1&roomId=201&type=question'],
])(
  'the figure of a question that names an activity stays on the phone’s screen (%s)',
  async (as, address) => {
    await onServer(({ db }) => {
      // Drawn within the address itself, so that no file has to be served. At 1600 pixels it is
      // far wider than the 390 allowed below and would stick out if nothing limited it.
      const drawing =
        "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='1600' height='900'/%3E"
      db.activities.find(({ id }) => id === 700)!.name = `<p>图中有几个结点？</p><img src="${drawing}">`
    })
    await openScreen(address, { as })
    // Until the picture has loaded it may have no width, and its right edge would pass the next
    // check for nothing.
    await expect.poll(() => document.querySelector('.inline-html img')?.clientWidth).toBeGreaterThan(0)
    expect(document.querySelector('.inline-html img')!.getBoundingClientRect().right).toBeLessThan(390)
  },
)

test('activities keep their kind when the list changes, also where the platform calls their ids otherwise', async () => {
  await onServer(server =>
    server.speakOtherwise((path, answer) => {
      // Only this list gets activityId in place of id; other answers pass unchanged.
      if (path !== '/activity/listAvailable') return answer
      const { items } = answer as { items: { id: number }[] }
      return { items: items.map(({ id: activityId, ...item }) => ({ activityId, ...item })) }
    }),
  )
  await openScreen('/reader/12/activelist/顺序表/1', { as: 'lin' })
  const vote = page.getByRole('button', { name: '这一节听懂了吗？' })
  await expect.element(vote).toHaveTextContent('投票题')
  const above = page.getByRole('button', { name: '表头插入要移动多少元素' })
  // With activity 700 gone the vote moves up one place. Its kind has to follow the activity, not
  // the place in the list or an id that isn't there under that name.
  await lookAway(61, () =>
    onServer(({ db }) => void (db.activities = db.activities.filter(({ id }) => id !== 700))),
  )
  await expect.element(above).not.toBeInTheDocument()
  await expect.element(vote).toHaveTextContent('投票题')
})

test('an activity of an ended class that is slow to open doesn’t come above the screen that one has gone on to', async () => {
  await onServer(({ db }) => void (db.rooms.find(({ id }) => id === 201)!.isEnded = true))
  const { router } = await openScreen('/reader/12/activelist/顺序表/1', { as: 'lin' })
  const activity = page.getByRole('button', { name: '表头插入要移动多少元素' })
  // The click must wait until the store knows that the class has ended, as it is the opening of
  // such an activity that is tested.
  await expect.poll(() => useFocusStore().roomEndedMap[201]).toBe(true)
  // Held only now, so that the opening hangs while the route changes, and goes on after "/about"
  // is shown.
  const release = await hold('/semester/isended')
  await activity.click()
  await router.push('/about')
  await release()
  await new Promise(resolve => setTimeout(resolve, 1000)) // it would take a moment to come
  expect(useDialogStore().completeDialog).toBe(false)
})
