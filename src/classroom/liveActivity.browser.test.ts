/*
 * Plays a student's side of live activities in a real browser, while a test server plays the
 * platform and the teacher. Functions given to onServer work on that server and get the test's
 * values as arguments. Typically a test opens a screen, connects the hub, lets the teacher begin
 * something and taps 去完成 in the notice; then it looks at dialogs, the store or the server's
 * database. Gaps in the network, late answers and wrong clocks are staged by dropping connections,
 * holding or failing requests and changing times. Where a notice is expected, the hub has to be
 * connected before the activity begins.
 */
import dayjs from 'dayjs'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { openImageViewer } from '@/media/openImageViewer'
import { closeWhatLiesOnTop } from '@/service/nav/useBackToClose'
import { settings } from '@/service/settings'
import { bus } from '@/service/state/bus'
import { useDialogStore } from '@/service/state/dialogStore'
import { useFocusStore } from '@/service/state/focusStore'
import '@/sign-in/openLoginDialog'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import '../../tests/setup/pageLibraries'
import { putClockOn } from '../../tests/setup/deviceClock'
import { lookAway } from '../../tests/setup/lookAway'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import { disconnectHub, initLiveHub } from './liveHub'
import { startStudentTeachingQuiz } from './openActivity'
import { startScanWithPermission } from './scanCode'

/**
 * Exact, or 提交 would also find the 提交签到 of a check-in.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })

/** 王老师 begins a quiz or a vote with 林小满's class. */
const begin = (form: object) =>
  onServer(async (server, form) => {
    // The form is spread last, so it can replace the place or isPublish; kind, name and duration
    // come from it alone.
    const { teachingActivityId } = await server.callAs('wang', 'POST', '/teaching', {
      bookId: 12,
      semesterId: 51,
      roomIds: [201],
      isPublish: true,
      ...form,
    })
    return Number(teachingActivityId)
  }, form)
const end = (id: number) => onServer((server, id) => server.callAs('wang', 'POST', `/teaching/${id}/end`), id)

/** She lets the class check in: by a code, unless she has drawn a pattern. */
const beginCheckIn = (gestureCode?: string) =>
  onServer(async ({ callAs }, gestureCode) => {
    const place = { bookId: 12, semesterId: 51, roomIds: [201] }
    // Without an argument gestureCode stays undefined, which leaves the way by digits.
    const form = { ...place, duration: 300, lateDuration: 0, attendanceMode: 'fixed', gestureCode }
    const { teachingActivityId: id } = await callAs('wang', 'POST', '/teaching/attendance/create', form)
    // Asked for in the teacher's name, also where a pattern is drawn; the tests then type it as
    // the student.
    const { code } = await callAs('wang', 'GET', `/teaching/attendance/code?teachingActivityId=${id}`)
    return { id: Number(id), code: String(code) }
  }, gestureCode)
const endCheckIn = (id: number) =>
  onServer((server, id) => server.callAs('wang', 'POST', `/teaching/attendance/end/${id}`), id)

async function enter() {
  await openScreen('/about', { as: 'lin' })
  await initLiveHub()
}
// Left open, a dialog would answer the locators of the next test, and a connection could be
// counted by countMembers, where beginLesson waits for exactly one.
afterEach(async () => {
  useTaskDialog().closeTaskDialog()
  await disconnectHub()
})

test('an exam goes on below a question, and is left for another one only with consent', async () => {
  await enter()
  const exam = { type: 'Exam', name: '随堂测', paperId: '832726', duration: 600 }
  await begin(exam)
  await button('去完成').click()
  // A locator looks anew whenever it is used, so the check at the end finds the radio that is on
  // the page then, not a remembered element.
  const choice = page.getByRole('radio').first()
  await choice.click()

  await begin({ type: 'Question', name: '插入', questionId: 1, duration: 300 })
  await button('去完成').click()
  const card = page.getByRole('dialog').filter({ hasText: '选择题' })
  await expect.element(card.getByText(/^(05:00|04:5\d)$/)).toBeVisible()
  await card.getByRole('button', { name: '关闭' }).click()
  // The exam below has kept counting: of its 600 seconds, 10:00 down to 09:40 are accepted, as the
  // question took some of them.
  await expect.element(page.getByText(/^(10:00|09:[45]\d)$/)).toBeVisible()

  await begin({ ...exam, name: '第二场' })
  await button('去完成').click()
  // Staying with the exam doesn't use up the notice: the second exam can still be chosen
  // afterwards, and the answer given so far is kept.
  await button('继续作答').click()
  await expect.element(button('去完成')).toBeVisible()
  await expect.element(choice).toBeChecked()
})

test('a page that loads anew after a release announces the exam that was open, unless it was handed in', async () => {
  const findNext = () => {
    // Emptied first, so that what is read below was written because of this very event. The read
    // follows at once, so the listener has to write before emit returns.
    sessionStorage.clear()
    bus.emit('reloadForCode')
    return sessionStorage.getItem('announcedActivity')
  }
  await enter()
  await begin({ type: 'Exam', name: '随堂测', paperId: '832726' })
  await button('去完成').click()
  await page.getByRole('radio').first().click()
  expect(findNext()).toContain('随堂测')
  await button('提交').click()
  await expect.element(page.getByText('【我的答案】').first()).toBeVisible()
  expect(findNext()).toBeNull()
})

test('a code sample in an open dialog of the editor isn’t given up for another exam without a question', async () => {
  await enter()
  const exam = { type: 'Exam', name: '随堂测', paperId: '832726', duration: 600 }
  await begin(exam)
  await button('去完成').click()
  await page.getByText('中，++写在前面的意思是').click() // brings its editor
  await button('插入/编辑代码示例').first().click()
  const code = page.getByRole('textbox', { name: '代码视图' })
  // Typed into the dialog only and not confirmed there, so the answer itself doesn't contain it
  // yet.
  await code.fill('top++')
  await begin({ ...exam, name: '第二场' })
  await button('去完成').click()
  await button('继续作答').click()
  // The editor keeps its text in the document of an iframe, so the test reads it from there.
  // Finding the code in it shows that it was taken over from the open dialog into the answer.
  const text = () => document.querySelector<HTMLIFrameElement>('.tox iframe')?.contentDocument?.body.innerText
  await expect.poll(text).toContain('top++')
})

/** Lets an activity end soon, or long ago. Nobody is told. */
const setRest = (id: number, seconds: number) =>
  onServer(
    ({ db, hubs }, id, seconds) => {
      // The gap makes phones connect again and look for themselves. The new end is set in the same
      // go, so it is in the database before one of them can ask.
      hubs.connections.forEach(connection => connection.drop())
      const activity = db.activities.find(one => one.id === id)!
      // Negative seconds lie in the past: -60 means that it ended a minute ago. The assigned text
      // goes back to the test, which can compare it with the end on the page.
      return (activity.endTime = new Date(Date.now() + seconds * 1000).toISOString())
    },
    id,
    seconds,
  )
/**
 * Undefined while there is no sheet; a finishTime on it tells that it was handed in.
 */
const findSheet = (id: number) =>
  onServer(({ db }, id) => db.sheets.find(one => one.activityId === id && one.userId === 5), id)

test('answers that come too late for an exam stay readable until one closes it', async () => {
  await enter()
  const id = await begin({ type: 'Exam', name: '随堂测', paperId: '832726', duration: 600 })
  await button('去完成').click()
  await page.getByRole('radio').first().click()
  await setRest(id, -60)
  await expect.element(page.getByText('活动已结束，无法提交')).toBeVisible()
  // Exact, since the message above begins with the same words.
  await expect.element(page.getByText('活动已结束', { exact: true })).toBeVisible()
  // One dialog is left, the exam with what was answered; it goes only when its 关闭 is tapped.
  await expect.poll(() => page.getByRole('dialog').elements().length).toBe(1)
  await expect.element(page.getByText('您最后的作答没能及时送达')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('an exam ends when the platform says so, also below a question and after a gap in the network', async () => {
  await enter()
  const id = await begin({ type: 'Exam', name: '随堂测', paperId: '832726', duration: 600 })
  await button('去完成').click()
  await page.getByRole('radio').first().click()
  // 1200 seconds from now instead of the 600 it began with: the countdown and the printed end both
  // have to follow.
  const endTime = await setRest(id, 1200)
  await expect.element(page.getByText(/^(20:00|19:5\d)$/)).toBeVisible()
  await expect.element(page.getByText(dayjs(endTime).format('YYYY-MM-DD HH:mm'))).toBeVisible()

  await begin({ type: 'Question', name: '插入', questionId: 1, duration: 300 })
  await button('去完成').click()
  const card = page.getByRole('dialog').filter({ hasText: '选择题' })
  await expect.element(card.getByText(/^(05:00|04:5\d)$/)).toBeVisible()
  // Two seconds are left for the exam, which now lies below the question. The 5 seconds of the
  // poll cover them, the new connection and the handing in.
  await setRest(id, 2)
  await expect.poll(() => findSheet(id), { timeout: 5000 }).toMatchObject({ finishTime: expect.any(String) })
  await expect.element(page.getByText('随堂测')).not.toBeInTheDocument()
  // The question still has its own time, 300 seconds less the few that have gone by: the end of
  // the exam mustn't close it.
  await expect.element(card.getByText(/^04:\d\d$/)).toBeVisible()
})

test('an exam goes on while the platform says so, however wrong the student’s clock', async () => {
  await enter()
  const id = await begin({ type: 'Exam', name: '随堂测', paperId: '832726', duration: 300 })
  await button('去完成').click()
  await page.getByRole('radio').first().click()
  // Each call of fail spoils one request. Without this answer the page can't put its clock right
  // at first, and the countdown vanishes; within the 8 seconds below it has to come back, with
  // nothing handed in.
  await onServer(server => server.fail('/app/timestamp'))
  putClockOn(10)
  await expect.element(page.getByText(/^(05:00|04:\d\d)$/)).not.toBeInTheDocument()
  await expect.element(page.getByText(/^04:\d\d$/), { timeout: 8000 }).toBeVisible()
  await expect.element(button('提交')).toBeEnabled()
  expect((await findSheet(id))?.finishTime).toBeUndefined()
})

test('who was offline when a question’s time ran out can answer it if the teacher has given more', async () => {
  await enter()
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 4 })
  await button('去完成').click()
  await expect.element(button('提交')).toBeVisible()
  await onServer((server, id) => {
    server.fail(`/teaching/${id}/result`) // when the connection comes back
    server.fail(`/teaching/${id}/result`) // at its end
  }, id)
  // The first failure meets this gap, so the phone doesn't hear of the 600 seconds and lets the
  // question run out after its 4. The second meets the look at the end, which therefore can't
  // correct that.
  await setRest(id, 600)
  await expect.element(button('提交'), { timeout: 6000 }).not.toBeInTheDocument()
  // No failure is left, so this gap brings the true end, and the question opens again with ten
  // minutes.
  await setRest(id, 600) // the connection is there anew
  await expect.element(button('提交')).toBeVisible()
  await expect.element(page.getByText(/^(10:00|09:5\d)$/)).toBeVisible()
})

/** Phones that take part in a lesson. */
const countMembers = () =>
  onServer(({ hubs }) => [...hubs.connections].filter(({ groups }) => groups.size).length)
async function beginLesson() {
  const id = await onServer(async server => {
    const place = { coursewareId: 1, roomIds: [201] }
    return Number((await server.callAs('wang', 'POST', '/classroom/begin', place)).id)
  })
  // Joining a group is what makes a connection count here. Going on earlier could begin an
  // activity before the phone has joined, and it would miss the announcement.
  await expect.poll(countMembers).toBe(1)
  return id
}
/**
 * For activities within a running lesson, hence the classroomId in the forms; they are created at
 * another address than those of begin.
 */
const beginOnSlide = (form: object) =>
  onServer(
    async (server, form) => Number((await server.callAs('wang', 'POST', '/activity/create', form)).id),
    form,
  )

test('a discussion stays open when the teacher ends it: somebody may be writing', async () => {
  await enter()
  const classroomId = await beginLesson()
  const id = await beginOnSlide({ classroomId, type: 'post', postId: 1, duration: null })
  // Mustn't get in the way: the activity belongs to the running lesson, so its text field still
  // has to take words.
  useFocusStore().setIsSemesterEnded(true) // that of the open book
  await button('去完成').click()
  const discussion = page.getByRole('dialog').filter({ hasText: '讨论' })
  await discussion.getByRole('textbox').fill('我还没有写完')
  await onServer((server, id) => server.callAs('wang', 'POST', '/activity/end', { id, isEnd: true }), id)
  await expect.element(page.getByText('活动已结束')).toBeVisible()
  await new Promise(resolve => setTimeout(resolve, 600)) // a dialog takes a while to go
  await expect.element(discussion.getByRole('textbox')).toHaveValue('我还没有写完')
  // The text remains, but it can't be sent any more.
  await expect.element(discussion.getByRole('button', { name: '提交' })).not.toBeInTheDocument()
})

test('the second of two quick taps on “去完成” doesn’t hand in an empty answer', async () => {
  await enter()
  const classroomId = await beginLesson()
  await expect.poll(countMembers).toBe(1)
  await beginOnSlide({ classroomId, type: 'question', questionId: 1, duration: null })
  await button('去完成').click()
  // Stretches the animation of the dialog's buttons to a minute, so that the moment in which a
  // second tap would fall can be looked at.
  const slowly = document.createElement('style') // a busy machine may look too late
  slowly.textContent = '.q-dialog .q-btn { animation-duration: 60s !important }'
  document.head.append(slowly)
  onTestFinished(() => slowly.remove())
  await vi.waitUntil(() => button('提交').query(), { interval: 10, timeout: 5000 })
  const { x, y } = button('提交').element().getBoundingClientRect()
  // What a finger would hit 20 pixels inside the button's corner. With closest, a label or icon
  // within the button counts as the button too.
  const findTapped = () => document.elementFromPoint(x + 20, y + 20)?.closest('button')
  expect(findTapped()).toBeFalsy()
  slowly.remove()
  await expect.poll(findTapped).toBeTruthy()
  await page.getByRole('radio', { name: 'B.' }).click()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
})

test('what a slide has begun opens also where the platform doesn’t repeat of which kind it is', async () => {
  await enter()
  const classroomId = await beginLesson()
  await expect.poll(countMembers).toBe(1)
  // Takes the type out of this one answer and leaves the others as they are, so the page has to
  // know the kind from the announcement.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/activity/start' ? { ...(answer as object), type: undefined } : answer,
    ),
  )
  await beginOnSlide({ classroomId, type: 'question', questionId: 1, duration: null })
  await button('去完成').click()
  await expect.element(button('提交')).toBeVisible()
})

// the last one of a slide: an end has effects for seconds, and other tests use the same ids
test('in a lesson students hear of the slides’ questions, also after a gap in the network', async () => {
  await enter()
  const classroomId = await beginLesson()
  await onServer(({ hubs }) => hubs.connections.forEach(connection => connection.drop()))
  // First none, then one: the wait for zero makes sure that the phone counted afterwards has
  // joined anew, and isn't the connection that was just dropped.
  await expect.poll(countMembers).toBe(0)
  await expect.poll(countMembers).toBe(1)

  // Has angle brackets as in C++ and HTML. Put in as markup, parts of the title would vanish; the
  // page has to show it letter by letter.
  const words = '若 a<b && c>d，则 vector<int> 与 <img> 的区别是什么？请选出最合适的说法。'
  await onServer(({ db }, words) => void (db.questions[0]!.title = words), words)
  const id = await beginOnSlide({ classroomId, type: 'question', questionId: 1, duration: null })
  await expect.element(page.getByText(words)).toBeVisible()
  await button('去完成').click()
  // Chosen, but not sent: the end comes before 提交 is tapped.
  await page.getByRole('radio', { name: 'B.' }).click()
  await onServer((server, id) => server.callAs('wang', 'POST', '/activity/end', { id, isEnd: true }), id)
  await expect.element(page.getByText('正确答案：C')).toBeVisible()
  await expect.element(page.getByText('我的选择：未作答')).toBeVisible()
  expect(document.querySelector('.option.wrong')).toBeNull() // what was never sent is no answer
})

/** Begins an activity whose start is still to come. */
async function beginLater(form: object) {
  // Begun at once, so that the notice goes out, and then moved a minute ahead in the database. The
  // page meets the later start when it loads the activity, so 去完成 may be tapped only after this
  // helper is done.
  const id = await begin({ ...form, duration: 600 })
  // In milliseconds, while the store counts in seconds; the tests divide by 1000.
  const soon = Date.now() + 60_000
  await onServer(
    ({ db }, id, startTime) => void (db.activities.find(one => one.id === id)!.startTime = startTime),
    id,
    new Date(soon).toISOString(),
  )
  return { id, soon }
}

test('a question that is still to begin can be answered from its start on', async () => {
  await enter()
  const { id, soon } = await beginLater({ type: 'Question', name: '插入', questionId: 1 })
  await button('去完成').click()
  await expect.element(button('提交')).toBeVisible()
  // Looks at what lies on top at the button's place: until the start, that is a loading layer,
  // which keeps taps away.
  const isWaiting = () => {
    const { x, y } = button('提交').element().getBoundingClientRect()
    return !!document.elementFromPoint(x + 20, y + 20)?.closest('.q-loading')
  }
  await expect.poll(isWaiting).toBe(true)
  // Brings the start without a minute's wait: second 1 of 1970 is long past, and the planned start
  // becomes the end, so about a minute is left for answering.
  useDialogStore().changeTimes({ teachingActivityId: id }, { startTimestamp: 1, endTimestamp: soon / 1000 })
  await expect.poll(isWaiting).toBe(false)
})

test('an exam that is still to begin shows its paper from its start on', async () => {
  await enter()
  const { id, soon } = await beginLater({ type: 'Exam', name: '随堂测', paperId: '832726' })
  await button('去完成').click()
  await expect.element(page.getByText('数据加载中...')).toBeVisible()
  await new Promise(resolve => setTimeout(resolve, 500)) // it would be there by now
  // Unlike expect.element, elements() doesn't wait: it tells what is there at this moment.
  expect(page.getByRole('radio').elements()).toEqual([])
  useDialogStore().changeTimes({ teachingActivityId: id }, { startTimestamp: 1, endTimestamp: soon / 1000 })
  await page.getByRole('radio').first().click()
  await expect.element(button('提交')).toBeVisible()
})

test('who has enlarged a picture is told of an activity, and finds the picture again', async () => {
  await enter()
  openImageViewer(0, [document.createElement('canvas').toDataURL()])
  const findViewer = () => document.querySelector('.viewer-in')
  await expect.poll(findViewer).not.toBeNull()
  await begin({ type: 'Question', name: '插入', questionId: 1, duration: 300 })
  await button('取消').click()
  await expect.element(button('取消')).not.toBeInTheDocument()
  // Counts on the viewer being there still: had the notice taken it along, this line would throw.
  findViewer()!.querySelector<HTMLElement>('.viewer-close')!.click()
  await expect.poll(findViewer).toBeNull()
})

test('Back leaves the scanner, not the notice that has come behind it', async () => {
  // The picture comes from a canvas, so the test needs neither a camera nor a permission.
  navigator.mediaDevices.getUserMedia = async () => document.createElement('canvas').captureStream()
  await enter()
  // Not awaited yet, as the promise settles only when the scanner closes.
  const scanning = startScanWithPermission()
  await expect.element(page.getByText('扫一扫')).toBeVisible()
  await begin({ type: 'Question', name: '插入', questionId: 1, duration: 300 })
  // Scanner and notice are both dialogs. Before the second one is there, going back would prove
  // nothing about which of them it leaves.
  await expect.poll(() => document.querySelectorAll('.q-dialog').length).toBe(2)
  closeWhatLiesOnTop()
  // The scanner was left without reading a code, so there is no result.
  expect(await scanning).toBeUndefined()
  await expect.element(button('去完成')).toBeVisible()
})

test('who is writing when a notice comes presses none of its buttons, and writes on afterwards', async () => {
  await openScreen(() => h('textarea', { 'aria-label': '回复' }), { as: 'lin' })
  await initLiveHub()
  await page.getByLabelText('回复').click()
  await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  // The keys below have to fall after the focus has moved from the text field into the notice.
  await expect.poll(() => document.activeElement?.closest('[role="dialog"]')).toBeTruthy()
  // Space and Enter would press a focused button. Had they pressed 取消, the next line would find
  // none.
  await userEvent.keyboard(' {Enter}')
  await button('取消').click()
  await expect.element(page.getByLabelText('回复')).toHaveFocus()
})

test('a check-in that can’t be opened says why, and can be tried again', async () => {
  await enter()
  const { id } = await beginCheckIn()
  // Spoils the first look only, with a reason that the page has to show; the second tap on 去完成
  // gets through.
  await onServer((server, id) => server.fail(`/teaching/attendance/getstatus/${id}`, 403, '请稍候'), id)
  await button('去完成').click()
  await expect.element(page.getByText('请稍候')).toBeVisible()
  await button('去完成').click()
  await button('输入签到码').click()
  await expect.element(button('提交签到')).toBeDisabled()
  const code = page.getByLabelText('签到码', { exact: true })
  // With an empty field the button is off, yet Enter still has to say what is missing.
  await code.click()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('请输入 6 位数字签到码')).toBeVisible()
  // A paste event made by a script puts no text in by itself, so 242405 can come only from the
  // page's own handler, which leaves out the space.
  const clipboardData = new DataTransfer()
  clipboardData.setData('text', '242 405')
  code
    .element()
    .dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  await expect.element(code).toHaveValue('242405')
  await button('取消').click()
})

test('each check-in begins anew in its teacher’s way, whatever the last one has left open', async () => {
  await enter()
  const pad = page.getByRole('img', { name: '手势图案' })
  const first = await beginCheckIn()
  await button('去完成').click()
  await button('输入签到码').click()
  // Ended from the teacher's side while the field for digits is still open; the next check-in
  // mustn't start there.
  await endCheckIn(first.id)
  const second = await beginCheckIn('1,2,3,6')
  await button('去完成').click()
  await expect.element(pad).toBeVisible()

  await endCheckIn(second.id)
  // Back to digits after a pattern, this time sent with the code of this very check-in.
  const third = await beginCheckIn()
  await button('去完成').click()
  await button('输入签到码').click()
  await page.getByLabelText('签到码', { exact: true }).fill(third.code)
  await button('提交签到').click()
  await expect.element(button('好的')).toBeVisible()

  await endCheckIn(third.id)
  // After a success the next one has to begin anew too, not at the confirmation of the last.
  await beginCheckIn('1,2,3,6')
  await button('去完成').click()
  await expect.element(pad).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '返回' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('who closes a check-in while it is being sent learns all the same that it has arrived', async () => {
  await enter()
  const { code } = await beginCheckIn()
  await button('去完成').click()
  await button('输入签到码').click()
  await page.getByLabelText('签到码', { exact: true }).fill(code)
  // Set up before the tap, so that the request is surely caught. It hangs until release is called,
  // which leaves time to close the dialog.
  const release = await hold('/teaching/attendance/submit')
  await button('提交签到').click()
  await button('取消').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await release()
  // The confirmation has to come although the dialog that sent the code is gone.
  await button('好的').click()
})

test('an answer that arrived counts as submitted, even if word of it got lost', async () => {
  await enter()
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  // Ends the request with 0 instead of a status such as 403. The page mustn't take this for a
  // refusal, as the answer has arrived.
  await onServer((server, id) => server.fail(`/teaching/${id}/submit`, 0), id)
  await button('去完成').click()
  await page.getByRole('radio', { name: 'B.' }).click()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

/** A network that can be cut. */
function stubNetwork() {
  // isAway decides where a new socket leads; failures counts those that were opened in vain.
  const network = {
    failures: 0,
    isAway: false,
    // New connections have to fail already when the old ones drop, since the hub tries again at
    // once. So the flag and the address change first.
    cut() {
      network.isAway = true
      settings.apiOrigin = 'http://localhost:1'
      return onServer(server => server.hubs.connections.forEach(connection => connection.drop()))
    },
    restore() {
      network.isAway = false
      settings.apiOrigin = origin
      // Hubs from createHub listen for this event and connect at once, instead of waiting for
      // their next try.
      dispatchEvent(new Event('online'))
    },
  }
  // Read before the first cut, so that restore has the real address.
  const origin = settings.apiOrigin
  class Socket extends WebSocket {
    constructor(address: string) {
      super(network.isAway ? 'ws://localhost:1' : address)
      if (network.isAway) network.failures++
    }
  }
  // buildHub derives its socket class from the global one at the moment it builds a hub. So a test
  // has to call stubNetwork before it connects; a hub that exists already would keep the real
  // class.
  vi.stubGlobal('WebSocket', Socket)
  onTestFinished(() => void vi.unstubAllGlobals())
  return network
}

test('who has to sign in again for an answer can do so above the question', async () => {
  await enter()
  await begin({ type: 'Question', name: '插入', questionId: 1, duration: 300 })
  await button('去完成').click()
  await page.getByRole('dialog').getByRole('radio').first().click()
  await onServer(server => server.expireSessions())
  await button('提交').click()
  // A tap instead of a look: it gets through only if the question doesn't cover the sign-in.
  await page.getByRole('textbox', { name: '手机号' }).click()
  // The question has a 关闭 too; the last one belongs to the sign-in above it.
  await button('关闭').last().click()
  await expect.element(page.getByRole('radio').first()).toBeChecked()
})

test('an exam that ran out without a network goes on if its teacher has given more time', async () => {
  const network = stubNetwork()
  await enter()
  const id = await begin({ type: 'Exam', name: '随堂测', paperId: '832726', duration: 600 })
  await button('去完成').click()
  await page.getByRole('radio').first().click()
  await network.cut()
  const endTimestamp = Math.floor(Date.now() / 1000) + 1 // as it was before
  // Changes the page's copy alone: it runs out in about a second, while the platform still has
  // most of the 600 seconds. To the phone that looks like time added while it was away.
  useDialogStore().changeTimes({ teachingActivityId: id }, { endTimestamp })
  await expect.element(page.getByText('提交失败，请稍后重试').first()).toBeVisible()
  network.restore()
  await expect.element(page.getByText(/^(10:00|09:\d\d)$/)).toBeVisible()
  await expect.element(page.getByRole('radio').first()).toBeChecked()
  await expect.element(button('提交')).toBeEnabled()
  // The handing in that failed mustn't have been made up for once the network was back.
  expect((await findSheet(id))?.finishTime).toBeUndefined()
})

test('once the network is back students hear of activities at once, after signing out of none', async () => {
  const network = stubNetwork()
  await enter()
  await network.cut()
  // The library's first two tries come at once and after 2 seconds, and both fail here. So a
  // connection right after restore is owed to the online event, not to the library's own plan.
  await expect.poll(() => network.failures).toBe(2) // the next try would be 10 s later
  network.restore()
  await expect.poll(() => onServer(server => server.hubs.connections.size)).toBe(1)
  await begin({
    type: 'Vote',
    name: '改到哪天？',
    option: [{ content: '周一' }, { content: '周二' }],
    duration: null,
  })
  await button('去完成').click()
  // A duration of null gives these words in place of a countdown.
  await expect.element(page.getByText('不限时')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await expect.element(page.getByText('不限时')).not.toBeInTheDocument()

  await disconnectHub()
  await expect.poll(() => onServer(server => server.hubs.connections.size)).toBe(0)
})

test('a check-in that is open in the list stays when another activity is announced, and both are there then', async () => {
  await openScreen('/reader/12/classroom', { as: 'lin' })
  await initLiveHub()
  await beginCheckIn()
  await button('取消').click()
  await page.getByRole('tab', { name: '活动' }).click()
  const card = page.getByRole('article').filter({ hasText: '签到' }).first()
  await card.getByRole('button').last().click()
  await button('输入签到码').click()
  // Four digits of six: unfinished input, which shows at the end that the dialog has stayed as it
  // was.
  await page.getByLabelText('签到码', { exact: true }).fill('2424')
  await begin({ type: 'Question', name: '队列的长度', questionId: 1, duration: 600 })
  await expect.element(page.getByText('任务已开始，请及时查看')).toBeVisible()
  // The check-in has a 取消 as well; the last one is that of the notice, which came later.
  await button('取消').last().click()
  // Asks for presence, not visibility, as the check-in still lies above the list.
  await expect.element(page.getByRole('article').filter({ hasText: '队列的长度' })).toBeInTheDocument()
  await expect.element(page.getByLabelText('签到码', { exact: true })).toHaveValue('2424')
  await button('取消').click()
})

test('an activity that begins while another one is open stands in the list afterwards', async () => {
  await openScreen('/reader/12/classroom', { as: 'lin' })
  await initLiveHub()
  await page.getByRole('tab', { name: '活动' }).click()
  await page.getByRole('article').filter({ hasText: '循环队列' }).getByRole('button').click()
  await expect.element(button('提交')).toBeVisible()
  await begin({ type: 'Question', name: '队列的长度', questionId: 1, duration: 600 })
  // From here on the page isn't loaded again by hand: closing the open activity has to be enough
  // for the list to know the new one.
  await button('关闭').click()
  await expect.element(page.getByRole('article').filter({ hasText: '队列的长度' })).toBeInTheDocument()
})

test('an exam that its teacher ends while it is open stands in the list as ended', async () => {
  await openScreen('/reader/12/classroom', { as: 'lin' })
  await initLiveHub()
  await page.getByRole('tab', { name: '活动' }).click()
  const id = await begin({ type: 'Exam', name: '小测', paperId: '832726', duration: 600 })
  await button('去完成').click()
  await expect.element(button('提交')).toBeVisible()
  await end(id)
  await expect.element(page.getByRole('article').filter({ hasText: '小测' })).toHaveTextContent('已结束')
})

test('an activity that has begun while the phone was locked stands in the list that one comes back to', async () => {
  await openScreen('/reader/12/classroom', { as: 'lin' })
  await page.getByRole('tab', { name: '活动' }).click()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  // No hub is connected in this test, so no notice can tell of the activity; the list has to be
  // fetched again on the return.
  await lookAway(61, () => begin({ type: 'Question', name: '队列的长度', questionId: 1, duration: 600 }))
  await expect.element(page.getByRole('article').filter({ hasText: '队列的长度' })).toBeInTheDocument()
})

test('an activity that was long in loading opens nothing above another screen', async () => {
  const { router } = await openScreen('/reader/12/classroom', { as: 'lin' })
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  const release = await hold(`/teaching/${id}/result`)
  // Not awaited: loading hangs at the held request while the student goes to another screen. The
  // false below says that nothing was opened; asked for again from the new screen, the same
  // activity opens.
  const opening = startStudentTeachingQuiz(id)
  await router.push('/about')
  await release()
  expect(await opening).toBe(false)
  expect(await startStudentTeachingQuiz(id)).toBe(true)
})

test('who declines an activity while it loads isn’t shown it, and what was open stays the current one', async () => {
  await enter()
  await begin({ type: 'Exam', name: '随堂测', paperId: '832726', duration: 600 })
  await button('去完成').click()
  await expect.element(page.getByRole('radio').first()).toBeVisible()
  // Kept as the very object, because the last line compares by identity: an exam that was merely
  // loaded again wouldn't pass.
  const exam = useDialogStore().activityDetails
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 300 })
  // Keeps the question loading, so that it can be declined halfway.
  const release = await hold(`/teaching/${id}/result`)
  await button('去完成').click()
  await button('取消').click()
  await expect.element(button('取消')).not.toBeInTheDocument()
  await begin({ type: 'Question', name: '删除', questionId: 1, duration: 300 })
  await button('去完成').click() // the next one doesn't wait for it
  await page.getByRole('dialog', { name: '课堂活动' }).getByRole('button', { name: '关闭' }).click()
  await release()
  await new Promise(resolve => setTimeout(resolve, 300)) // what wouldn't be wanted comes a little later
  // The late answer must have changed nothing: completeDialog is off, covered is empty, and the
  // current activity is still the exam's object.
  const { completeDialog, covered, activityDetails } = useDialogStore()
  expect([completeDialog, !!covered, activityDetails === exam]).toEqual([false, false, true])
})

// the last one: an end has effects for seconds, and other tests use the same ids
test('a question reaches the student on any screen, and says at its end what was right', async () => {
  await enter()
  const id = await begin({ type: 'Question', name: '插入', questionId: 1, duration: 600 })
  await expect.element(page.getByText('任务已开始，请及时查看')).toBeVisible()
  await button('去完成').click()
  await expect.element(page.getByText(/^(10:00|09:5\d)$/)).toBeVisible()
  await page.getByRole('radio', { name: 'B.' }).click()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // B was sent before this end, so it counts as the student's choice; in the lesson's test above
  // it was only marked and counts as 未作答.
  await end(id)
  await expect.element(page.getByText('正确答案：C')).toBeVisible()
  await expect.element(page.getByText('我的选择：B')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})
