/*
 * Runs the phone's remote control in a real browser against the tests' server, with helpers in the
 * part of the screen in front of the class. `playLesson` begins a lesson, opens it on the phone,
 * waits until the phone is registered and then says that the slides play. From there `tellPhone`
 * pushes what the screen would send, and `listenAsScreen` gathers what the phone sends back.
 * Callbacks for `onServer` get the test's values as arguments, not by closure.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { useConfirm } from '@/service/forms/useConfirm'
import { closeTopmost } from '@/service/nav/useBackToClose'
import { settings } from '@/service/settings'
import { putClockOn } from '../../../tests/setup/deviceClock'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

beforeEach(() => void (settings.mainSiteOrigin = settings.apiOrigin)) // which the links on slides lead to
const button = (name: string) => page.getByRole('button', { name, exact: true })

/** A lesson that the screen in front of the class is playing. */
const beginLesson = (coursewareId = 1) =>
  onServer(async (server, coursewareId) => {
    const lesson = await server.callAs('wang', 'POST', '/classroom/begin', { coursewareId, roomIds: [201] })
    return Number(lesson.id)
  }, coursewareId)
const tellPhone = (type: string, metadata: object) =>
  onServer(
    ({ hubs }, type, metadata) => {
      // Goes by the end of the group's name and not by the lesson, so a phone of any lesson is
      // meant.
      const isPhone = ({ groups }: { groups: Set<string> }) => [...groups].some(one => one.endsWith(':app'))
      hubs.push(isPhone, 'ReceiveAction', JSON.stringify({ type, metadata }))
    },
    type,
    metadata,
  )
/** Stands in for the screen in front of the class. Returns the way to read what the phone has asked it for. */
async function listenAsScreen(id: number, type: string) {
  await onServer(
    ({ hubs, db }, id, type) => {
      const heard: unknown[] = []
      // Kept on the database object, where the reader returned below finds it in a later call.
      // Listening a second time replaces the list.
      Object.assign(db, { heard })
      const send = (_: string, text: string) => {
        const action = JSON.parse(text) as { type: string; metadata: unknown }
        if (action.type === type) heard.push(action.metadata)
      }
      // Joins the group of this lesson's screen, so that it is sent what the phone sends there;
      // `send` keeps the metadata of the one type asked for.
      const screen = { hub: '/signalr/controlhub', groups: new Set([`${id}:web`]), send, drop: () => {} }
      hubs.connections.add(screen as never)
    },
    id,
    type,
  )
  return () => onServer(({ db }) => (db as never as { heard: unknown[] }).heard)
}
/** What is sent without need comes a little later. */
const rest = () => new Promise(resolve => setTimeout(resolve, 600))
const isRegistered = () =>
  onServer(({ hubs }) =>
    [...hubs.connections].some(({ groups }) => [...groups].some(one => one.endsWith(':app'))),
  )
/** 王老师's phone in a lesson that the screen plays. */
async function playLesson(coursewareId = 1) {
  const id = await beginLesson(coursewareId)
  const { router } = await openScreen(`/classppt/${coursewareId}?state=class&classroomId=${id}`, {
    as: 'wang',
  })
  // A push reaches only connections that exist, so PLAY_PPT would be lost if it were sent before
  // the phone has registered.
  await expect.poll(isRegistered).toBe(true)
  await tellPhone('PLAY_PPT', { play: true })
  return { id, router }
}

test('the phone follows the screen, also after a gap in the network, and runs the activity of a slide', async () => {
  await playLesson()
  await tellPhone('GOTO_SLIDE', { page: 3 })
  const current = () => document.querySelector('.slide.current b')?.textContent
  await expect.poll(current).toBe('3')

  await onServer(({ hubs }) => hubs.connections.forEach(one => one.drop()))
  // The loss has to be seen first; otherwise the next line could pass on the old connection and
  // prove nothing about reconnecting.
  await expect.poll(isRegistered).toBe(false)
  await expect.poll(isRegistered, { timeout: 10_000 }).toBe(true)

  await button('开始').first().click()
  await button('发送').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  const { x, y } = button('结束').element().getBoundingClientRect()
  expect(document.elementFromPoint(x + 20, y + 20)!.closest('button')).toBeNull() // for the second of two taps
  await button('结束').click()
  await expect.element(page.getByText('答题已结束')).toBeVisible()
  await tellPhone('CLOSE_ACTIVITY', {})
  await expect.element(page.getByText('答题已结束')).not.toBeInTheDocument()
})

test('an activity whose answer got lost isn’t started twice, even if nobody can tell at first', async () => {
  const { id } = await playLesson()
  await button('开始').first().click()
  await expect.element(button('发送')).toBeVisible()
  await onServer(server => {
    // The creation loses its answer and the look for it fails as well, so the first try can't tell
    // whether the activity exists. The second press has to find it instead of creating another.
    server.fail('/activity/create', 0)
    server.fail('/activity/checkresource')
  })
  await button('发送').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await button('发送').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  // Counted in the database, since a second activity there wouldn't show on the phone.
  const count = await onServer(({ db }, id) => db.activities.filter(one => one.lessonId === id).length, id)
  expect(count).toBe(1)
})

test('more time is offered as it was chosen, and is given once even if word of it got lost, until a colleague ends it', async () => {
  await playLesson()
  await button('开始').first().click()
  await button('2 分钟').click()
  await button('发送').click()
  await button('延时').click()
  await expect.element(button('2 分钟')).toHaveAttribute('aria-pressed', 'true')
  // The time is added but word of it is lost. Pressing again must not add it twice: 2 + 2 minutes
  // give 04:00, while another 2 would give about 06:00. The pattern leaves ten seconds for the
  // test's own pace.
  await onServer(server => server.fail('/activity/expandtime', 0))
  await button('发送').click()
  await expect.element(page.getByText(/网络/)).toBeVisible()
  await button('发送').click()
  await expect.element(page.getByText(/^(04:00|03:5\d)$/)).toBeVisible()

  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await button('开始').first().click()
  await button('延时').click()
  await expect.element(button('发送')).toBeDisabled() // a limit that nobody has chosen isn't taken away
  await button('30 秒').click()
  await button('发送').click()
  // 30 seconds on top of the four minutes give 04:30, less what has run off meanwhile.
  await expect.element(page.getByText(/^(04:30|04:2\d)$/)).toBeVisible()

  await button('延时').click()
  await onServer(server => {
    // The newest activity is the one just sent. A colleague ends it behind the phone's back, so
    // the phone learns of it only from the refusal of more time.
    const { id } = server.db.activities.at(-1)!
    return server.callAs('chen', 'POST', '/activity/end', { id, isEnd: true })
  })
  await button('发送').click()
  await expect.element(page.getByText('答题已结束')).toBeVisible()
})

test('an activity that one has closed doesn’t come back to the screen when a late answer refuses more time', async () => {
  const { id } = await playLesson()
  const heard = await listenAsScreen(id, 'START_ACTIVITY')
  await button('开始').first().click()
  await button('2 分钟').click()
  await button('发送').click()
  await button('延时').click()
  await onServer(server => {
    const { id } = server.db.activities.at(-1)!
    return server.callAs('chen', 'POST', '/activity/end', { id, isEnd: true })
  })
  // Holds the answer back until the dialog is closed, which makes the refusal arrive too late for
  // certain.
  const release = await hold('/activity/expandtime')
  await button('发送').click()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await release()
  await expect.element(page.getByText('活动已结束')).toBeVisible()
  await rest()
  // The one message is the start itself. A second would open the closed activity on the screen
  // again.
  expect(await heard()).toHaveLength(1)
})

test('an end that the platform refuses when time is up isn’t tried again and again', async () => {
  await playLesson()
  await button('开始').first().click()
  await page.getByLabelText('秒', { exact: true }).fill('2')
  await onServer(server => {
    // Enough refusals for a phone that keeps trying, so that no later try could succeed and hide
    // the repetition.
    for (let n = 0; n < 99; n++) server.fail('/activity/end', 400, '班级已结课')
    // Both ways of looking the activity up say that it still runs, so the phone can't settle the
    // matter by taking it as ended.
    server.speakOtherwise((path, answer) => {
      const isLooked = ['/activity/details', '/activity/checkresource'].includes(path)
      return isLooked ? { ...(answer as object), isEnded: false, status: 'Pushed' } : answer
    })
  })
  // Counts the requests as they leave the browser, whatever becomes of them.
  const opened = vi.spyOn(XMLHttpRequest.prototype, 'open')
  const countEnds = () => opened.mock.calls.filter(([, url]) => String(url).includes('/activity/end')).length
  await button('发送').click()
  await expect.poll(countEnds, { timeout: 10_000 }).toBeGreaterThan(0)
  // Further tries need time to show; without this pause a count of 1 would prove little.
  await rest()
  expect(countEnds()).toBe(1)
})

test('an activity that the platform has ended by itself is over on the phone, too', async () => {
  await playLesson()
  await button('开始').first().click()
  await page.getByLabelText('秒', { exact: true }).fill('2')
  await onServer(server => {
    server.fail('/activity/end', 400, '活动已结束')
    // The details come without `isEnded`, so the phone has to recognise the end without that
    // field.
    server.speakOtherwise((path, answer) =>
      path === '/activity/details' ? { ...(answer as object), isEnded: undefined } : answer,
    )
  })
  await button('发送').click()
  await expect.element(page.getByText('答题已结束')).toBeVisible()
})

test('time that the phone hasn’t heard of isn’t cut off', async () => {
  await playLesson()
  await button('开始').first().click()
  await page.getByLabelText('秒', { exact: true }).fill('3')
  await button('发送').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  await onServer(server => {
    server.fail('/activity/details') // it can't be learnt at once
    // Written straight into the database, so no message tells the phone. Its own three seconds run
    // out first, and only by asking again can it find the minute that is left.
    server.db.activities.at(-1)!.endTime = new Date(Date.now() + 60_000).toISOString()
  })
  await expect.element(page.getByText(/^00:5\d$/)).toBeVisible()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
})

test('a phone whose clock is put on cuts no question off', async () => {
  await playLesson()
  await button('开始').first().click()
  await button('5 分钟').click()
  await button('发送').click()
  await expect.element(page.getByText(/^(05:00|04:5\d)$/)).toBeVisible()
  // With the server's time held back, the phone has only its wrong clock to go by, and the
  // countdown can be seen at 00:00. That must not end the question; once the time arrives, the
  // countdown returns to just under five minutes.
  const release = await hold('/app/timestamp')
  putClockOn(10)
  await expect.element(page.getByText('00:00')).toBeVisible()
  await release()
  await expect.element(page.getByText(/^04:[45]\d$/)).toBeVisible()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
})

test('the class sees the slide that was chosen last, however the phone is scrolled or turned', async () => {
  const { id } = await playLesson()
  const heard = await listenAsScreen(id, 'GOTO_SLIDE')
  const list = () => document.querySelector('main')!
  // Pages count from 1, the node list from 0.
  const slide = (page: number) => document.querySelectorAll<HTMLElement>('.slide')[page - 1]!
  await expect.poll(() => slide(5)).toBeTruthy()

  // Setting `scrollTop` gives a scroll event but no sign of a hand, so the wheel event stands for
  // the user who scrolls.
  list().dispatchEvent(new WheelEvent('wheel'))
  list().scrollTop = slide(2).offsetTop
  // Lets the scroll to slide 2 be noticed before slide 3 is tapped, so that there is an earlier
  // choice to be overtaken.
  await new Promise(requestAnimationFrame)
  slide(3).click()
  await rest()
  const pad = button('缩略图').element().parentElement!
  // The browser throws when a pointer that it doesn't know is captured, and these events are made
  // up.
  pad.setPointerCapture = () => {}
  const touch = (type: string, clientY: number) =>
    pad.dispatchEvent(new PointerEvent(type, { clientX: 350, clientY }))
  // Drags the pad from 600 up to 60 before the phone is turned to a height of 390, where it must
  // still be on the screen.
  touch('pointerdown', 600)
  touch('pointermove', 60)
  touch('pointerup', 60)
  await page.viewport(844, 390)
  await rest()
  expect(button('上一步').element().getBoundingClientRect().top).toBeGreaterThan(0) // still within reach
  // Neither the overtaken slide 2 nor the turning of the phone may reach the class.
  expect(await heard()).toEqual([{ page: 3 }])
  const { top, bottom } = slide(3).getBoundingClientRect()
  // The free space runs from 52 to 390 - 44 = 346, so its middle is 199 and top plus bottom should
  // be 398. Less 52 that is 346, and the difference is 0.
  expect(Math.abs(top + bottom - 52 - (390 - 44))).toBeLessThan(4) // in the middle between header and connection
  expect(bottom - top).toBeLessThan(390 - 52 - 44)

  list().dispatchEvent(new WheelEvent('wheel'))
  list().scrollTop += slide(3).offsetHeight
  await expect.poll(heard).toEqual([{ page: 3 }, { page: 4 }])
})

test('a long paper stands where the screen has it, and only its own reader tells where that is', async () => {
  const { id } = await playLesson(4)
  const heard = await listenAsScreen(id, 'SCROLL_SYNC')
  await tellPhone('VIEW_ACTIVITY', { urlObj: { type: 'exam', id: '832726', preview: 'true' } })
  await expect.poll(() => document.querySelectorAll('.question').length).toBe(10)
  const paper = document.querySelector('.paper-frame main')!
  // The place as a percentage of the way that can be scrolled, which leaves out the height in
  // view; 0.88 from the screen thus reads 88.
  const getPlace = () => Math.round((100 * paper.scrollTop) / (paper.scrollHeight - paper.clientHeight))

  await tellPhone('SCROLL_SYNC', { percentage: 0.88, direction: 'down' })
  await expect.poll(getPlace).toBe(88)
  await rest()
  await page.viewport(844, 390)
  await rest()
  // Following the screen and turning the phone both move the paper, yet neither may be sent back
  // as if the reader had scrolled. The percentage stays although the paper's height changes.
  expect([getPlace(), await heard()]).toEqual([88, []])

  paper.dispatchEvent(new WheelEvent('wheel'))
  paper.scrollTop = 0
  await expect.poll(heard).toEqual([{ percentage: 0, direction: 'up' }])
})

test('a class that ends on the screen closes whatever lies above the remote control, and leaves that once', async () => {
  const { router } = await playLesson()
  router.beforeEach(closeTopmost)
  const visited: string[] = []
  // Navigations that were stopped are left out, so the list holds only the pages that were really
  // reached.
  router.afterEach((to, _from, failure) => void (failure || visited.push(to.path)))
  await button('开始').first().click()
  await expect.element(button('发送')).toBeVisible()
  void useConfirm()('分数和评语还没有提交') // which the teacher hasn't answered yet
  await expect.element(page.getByText('分数和评语还没有提交')).toBeVisible()

  history.replaceState(null, '', '#/') // as if Back had been pressed: the page before is the start page
  await tellPhone('END_CLASS', {})
  // The end is sent twice on purpose: the second must not lead away from the start page again.
  await tellPhone('END_CLASS', {})
  await expect.poll(() => visited).toEqual(['/index'])
  await rest()
  expect(visited).toEqual(['/index'])
})

test('a phone that the screen doesn’t answer leads back once its own class has ended, not because of another', async () => {
  await beginLesson() // a colleague's, with the same slides
  const { id, router } = await playLesson()
  const reconnect = button('遥控器未连接，点击可重新连接')
  await reconnect.click()
  await rest()
  // No screen answers, but the phone's own lesson still runs, so a failed reconnection is no
  // reason to leave.
  expect(router.currentRoute.value.name).toBe('ClassPPT')

  await onServer((server, id) => server.callAs('wang', 'POST', `/classroom/end?id=${id}`), id)
  await reconnect.click()
  await expect.element(page.getByText('课堂已结束')).toBeVisible()
  await expect.poll(() => router.currentRoute.value.name).not.toBe('ClassPPT')
})

test('what the screen opens starts nothing by itself', async () => {
  const { id } = await playLesson()
  // The screen opens the activity on the phone, but creating it is left to the teacher's press of
  // 发送; hence no activity in the database below.
  await tellPhone('START_ACTIVITY', { urlObj: { type: 'post', id: '1', preview: '' } })
  await expect.element(button('发送')).toBeVisible()
  const count = await onServer(({ db }, id) => db.activities.filter(one => one.lessonId === id).length, id)
  expect(count).toBe(0)
})

test('a student joins an activity from the slides once it has begun, and hears when their lesson is over', async () => {
  settings.officePreviewScript = `${settings.apiOrigin}/libs/officepreview.js`
  const id = await beginLesson()
  const query = `state=class&student=true&classroomId=${id}&name=顺序表`
  await openScreen(`/previewppt/1?${query}`, { as: 'lin' })
  const start = page.frameLocator(page.getByTitle('文档预览')).getByRole('link').nth(1)
  await start.click()
  await expect.element(page.getByText('该活动还没有推送')).toBeVisible()
  // Created through the API after the first tap, so the same link that was refused a moment ago
  // now opens the question.
  const activity = { classroomId: id, type: 'question', questionId: 1, duration: 300 }
  await onServer((server, body) => server.callAs('wang', 'POST', '/activity/create', body), activity)
  await start.click()
  await expect.element(button('提交')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()

  // The student's lesson ends and another begins with the same slides. The old page must say so
  // rather than join the new lesson unasked.
  await onServer((server, id) => server.callAs('wang', 'POST', `/classroom/end?id=${id}`), id)
  await beginLesson() // with the same slides
  await page.frameLocator(page.getByTitle('文档预览')).getByRole('link').nth(3).click()
  await expect.element(page.getByText('这节课已结束，新的课在“课堂”里')).toBeVisible()
})
