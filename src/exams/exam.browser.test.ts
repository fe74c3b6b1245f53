/*
 * Drives the exam screen in a browser as the student lin, then checks both the page and the sheet
 * stored in the server's `db`. Where an exam must be resumed, the test unmounts the app and starts
 * the exam again, so answers have to come back from outside the component. Direct edits of `db`
 * stand in for a second device, an earlier start or a changed schedule, while `hold` and `fail`
 * disturb single requests by path. The task dialog is shared state outside the mounted app, so it
 * is closed after each test and also by hand where a test unmounts with an exam still open.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { isOpening } from '@/tasks/openOnce'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { lookAway } from '../../tests/setup/lookAway'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import '../../tests/setup/pageLibraries'
import Exam from './Exam.vue'

const { closeTaskDialog } = useTaskDialog()
afterEach(closeTaskDialog)

/**
 * The helpers act on this task. Tests of other exams open them by name and use their own ids, such
 * as 123450 or 121252.
 */
const EXAM = 123350
/**
 * Without `exact` a name also matches as part of a longer label, so 提交 could find more than one
 * button.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Questions count from 1 as on the page, while the stored `answers` count from 0: `question(4)`
 * belongs to `answers[3]`.
 */
const question = (number: number) => page.getByRole('region', { name: `第${number}题`, exact: true })
const close = () => page.getByRole('dialog').getByRole('button', { name: '关闭', exact: true }).click()
/** Closes the exam, which saves it first. */
async function leave() {
  // Waiting until the question is gone lets a test change the stored sheet or unmount the app
  // without cutting across the closing.
  await close()
  await expect.element(question(1)).not.toBeInTheDocument()
}
/**
 * Values from the test reach the callback as further arguments instead of being captured; keep to
 * that in new calls. The result is undefined until lin has a sheet for this exam.
 */
const findSheet = () =>
  onServer(({ db }, id) => db.sheets.find(({ taskId, userId }) => taskId === id && userId === 5), EXAM)

/**
 * `hasText` matches part of the text, so 第一次小测 also fits the card of its make-up exam. The button
 * looked for inside the card has to tell them apart.
 */
const getCard = (name: string) => page.getByRole('article').filter({ hasText: name })
/**
 * The wait is for EXAM whichever name is given. A test that opens another exam twice has to wait
 * for that exam's id itself.
 */
async function openExam(name = '栈的随堂测验') {
  const screen = await openScreen('/reader/12/exam', { as: 'lin' })
  await vi.waitUntil(() => !isOpening({ id: EXAM })) // else the tap counts as a double click
  await getCard(name).getByRole('button', { name: '去完成' }).click()
  return screen
}
/**
 * A resumed exam passes through 开始考试 just like a new one, so tests call this again to go on with a
 * sheet.
 */
async function startExam() {
  const screen = await openExam()
  await button('开始考试').click()
  await expect.element(question(1)).toBeVisible()
  return screen
}
/** The time that lin has left. */
const leaveTime = (seconds: number) =>
  onServer(
    ({ db }, id, rest) => {
      // The exam lasts 45 minutes, so the start is moved to leave the wanted rest: 6 seconds left
      // means a start 44:54 ago, and -60 means 46 minutes ago, a minute too late. The sheet must
      // exist already, and an open page is not told of the change.
      const sheet = db.sheets.find(({ taskId, userId }) => taskId === id && userId === 5)!
      sheet.startTime = new Date(Date.now() + rest * 1000 - 45 * 60_000).toISOString()
    },
    EXAM,
    seconds,
  )

/** Opens an exam that was begun before, with so much time left. */
async function startWith(seconds: number) {
  // The first start creates the sheet whose start time can then be moved. Only the second start
  // reads the moved time, so the first app has to be gone before.
  const { app } = await startExam()
  await leave()
  app.unmount()
  await leaveTime(seconds)
  await startExam()
}

/** The computer saves an answer. */
const answerElsewhere = (index: number, answer: string) =>
  onServer(
    ({ db }, id, index, answer) => {
      // Only `answer` is replaced; the spread keeps the other fields of that entry, such as those
      // that tie it to its question. `index` counts from 0.
      const { answers } = db.sheets.find(({ taskId, userId }) => taskId === id && userId === 5)!
      answers[index] = { ...answers[index]!, answer }
    },
    EXAM,
    index,
    answer,
  )

/** Gives a file to a written answer, as the page that uploads it does. */
async function attach(number: number, fileName: string) {
  await expect.element(question(number)).toBeInTheDocument()
  // The editor is looked for only after scrolling to its question, and polled because it may not
  // be rendered at once.
  question(number).element().scrollIntoView()
  const findEditor = () => question(number).element().querySelector('textarea[id]')
  await expect.poll(findEditor).not.toBeNull()
  // The event goes to the whole window, so the id of this question's textarea is what tells for
  // whom the file is meant.
  const detail = { editorId: findEditor()!.id, file: { fileName, fileKey: fileName } }
  window.dispatchEvent(new CustomEvent('fileUploaded', { detail }))
  await expect.element(question(number).getByText(fileName)).toBeVisible()
}

test('an exam that is closed goes on with its answers, and is handed in', async () => {
  const { app } = await startExam()
  // The clock may show 45:00 or already 44:59, hence both minutes.
  await expect.element(page.getByRole('timer')).toHaveTextContent(/^00 : 4[45] : \d\d$/)
  await question(1).getByLabelText('表头').click()
  await question(3).getByLabelText('第二空').fill('空栈')
  await attach(5, '链栈.pdf')
  await leave()
  app.unmount()

  await startExam()
  await expect.element(question(1).getByLabelText('表头')).toBeChecked()
  await expect.element(question(3).getByLabelText('第二空')).toHaveValue('空栈')
  // A second file in a second session must join the first one, not replace it.
  await attach(5, '顺序栈.pdf')
  await button('提交').click()
  // Of five questions, 1 has a choice, 3 has one of its two blanks and 5 has only files. All three
  // count as answered, which leaves 2 and 4.
  await expect.element(page.getByText('剩余2道题未答,是否确认交卷')).toBeVisible()
  await button('确认').click()
  await expect.element(page.getByText('已交卷')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  await expect.element(question(3)).toHaveTextContent('第一空：未作答，第二空：空栈')
  await expect.element(question(5).getByText('链栈.pdf')).toBeVisible()
  await expect.element(question(5).getByText('顺序栈.pdf')).toBeVisible()
  // `toMatchObject` compares only the fields named here, so `{}` accepts any entry, but the array
  // must have exactly five entries and the files must come in this order.
  expect(await findSheet()).toMatchObject({
    finishTime: expect.any(String),
    answers: [
      { answer: 'A' },
      { answer: '' },
      { myAnswerStr: '第一空：未作答，第二空：空栈', files: [] },
      {},
      { files: [{ fileName: '链栈.pdf' }, { fileName: '顺序栈.pdf' }] },
    ],
  })
})

test('when time is up all that was written is handed in, whatever is open', async () => {
  // Six seconds are enough to type the code, and the wait of 12 seconds further down outlasts
  // them.
  await startWith(6)
  await question(4).getByRole('button', { name: '点击作答' }).click()
  // Nothing confirms the code editor, so its text must be taken over from the open editor when
  // time is up.
  await page.getByLabelText('代码区').fill('return !top;')
  // The release function is dropped on purpose: the save stays stuck, and handing in must not wait
  // for it.
  await hold('/exam/save') // a save that is stuck, too
  window.dispatchEvent(new Event('pagehide'))
  await expect.element(page.getByText('已交卷'), { timeout: 12_000 }).toBeVisible()
  await expect.element(page.getByLabelText('代码区')).not.toBeInTheDocument()
  expect((await findSheet())!.answers[3]).toMatchObject({ answer: 'return !top;' })
})

test('of two devices none undoes what the other has answered since, not at the end either', async () => {
  const { app } = await startExam()
  await question(1).getByLabelText('表头').click()
  // `pagehide` makes the page save while the exam stays open. The save runs on its own, so the
  // stored sheet is polled.
  window.dispatchEvent(new Event('pagehide'))
  await expect.poll(async () => (await findSheet())!.answers[0]?.answer).toBe('A')
  await answerElsewhere(0, 'B')
  // This device has nothing unsaved for question 1, so the newer B from the server replaces its A
  // on the page.
  document.dispatchEvent(new Event('visibilitychange')) // one looks at the phone again
  await expect.element(question(1).getByLabelText('表尾')).toBeChecked()

  // The page still shows B while the server holds A again. Sending B along with the new blank
  // would undo the other device's answer.
  await answerElsewhere(0, 'A')
  await question(3).getByLabelText('第一空').fill('栈顶')
  // Dispatching the event doesn't hide the tab, so `document.hidden` has to be faked for the page
  // to take this as going out of sight.
  const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange')) // the whole sheet is saved
  const readSheet = async () => (await findSheet())!.answers
  await expect
    .poll(readSheet)
    .toMatchObject([{ answer: 'A' }, {}, { answerList: [{ answer: '栈顶' }, {}] }, {}, {}])
  // Left in place, the fake would make later visibility events look like hiding again.
  isHidden.mockRestore()
  await leave()
  app.unmount()

  await leaveTime(4)
  await startExam()
  // This blank is the only thing written here after the restart. The two answers stored next come
  // from elsewhere, so the automatic submission has to combine all of them.
  await question(3).getByLabelText('第二空').fill('空栈')
  await answerElsewhere(0, 'B')
  await answerElsewhere(3, 'return !top;')
  // No one presses 提交; its disappearance shows that the exam went in by itself after the four
  // seconds.
  await expect.element(button('提交'), { timeout: 12_000 }).not.toBeInTheDocument()
  expect((await findSheet())!.answers).toMatchObject([
    { answer: 'B' },
    {},
    { answerList: [{ answer: '栈顶' }, { answer: '空栈' }] },
    { answer: 'return !top;' },
    {},
  ])
})

test('on a slow line, too, answers go out as soon as the exam is out of sight, and undo nothing', async () => {
  const readSheet = async () => (await findSheet())!.answers
  const { app } = await startExam()
  await question(1).getByLabelText('表头').click()
  await leave()
  app.unmount()
  await startExam()
  await answerElsewhere(3, 'return !top;')
  await question(1).getByLabelText('表尾').click()
  // With this request held, the page can't learn of the code that was answered elsewhere in the
  // meantime.
  const release = await hold('/exam/start')
  await lookAway(1, async () => {
    // The save doesn't wait for the held request, so B arrives at once, but the page's stale empty
    // answer overwrites the code for a moment. Once the request is released, the code has to be
    // put back while B stays.
    await expect.poll(readSheet).toMatchObject([{ answer: 'B' }, {}, {}, { answer: '' }, {}])
    await release()
    await expect.poll(readSheet).toMatchObject([{ answer: 'B' }, {}, {}, { answer: 'return !top;' }, {}])
  })
})

test('an exam that was handed in on another device is over here, too', async () => {
  await startExam()
  const { id } = (await findSheet())!
  // 1042 is the id of the first question. This submission bypasses the page, which learns of it
  // only by looking at the server again when the next event makes it do so.
  const sheet = { paperResultId: id, answers: [{ questionId: 1042, answer: 'A' }] }
  await onServer((server, body) => server.callAs('lin', 'POST', '/exam/submitresult', body), sheet)
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.element(page.getByText('已交卷')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('what was written after the end doesn’t count, and says so where it can still be read', async () => {
  const { app } = await startExam()
  await question(1).getByLabelText('表头').click()
  await leave()
  app.unmount()
  await startExam()
  // The end moves into the past on the server only, so the open page still offers 提交 and the
  // refusal has to come from the server.
  await leaveTime(-60)
  await question(1).getByLabelText('表尾').click()
  await button('提交').click()
  await button('确认').click()
  await expect.element(page.getByText('没能及时送达')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  // The late choice stays on the page although it doesn't count, so the student can see what was
  // lost.
  await expect.element(question(1).getByLabelText('表尾')).toBeChecked()
})

test('who was offline at the end reads that the answers came too late', async () => {
  await startWith(5)
  await question(1).getByLabelText('表头').click()
  // The automatic submission after five seconds meets this error. The end is moved a minute back
  // only after the message appears, so a later attempt, made without any click, comes too late.
  await onServer(server => server.fail('/exam/submitResult', 500))
  await expect.element(page.getByText('服务器忙'), { timeout: 12_000 }).toBeVisible()
  await leaveTime(-60)
  await expect.element(page.getByText('没能及时送达'), { timeout: 12_000 }).toBeVisible()
  await expect.element(question(1).getByLabelText('表头')).toBeChecked()
})

test('the platform’s clock decides whether an exam has begun or is over', async () => {
  // Each row sets a device clock that would decide wrongly. Ten minutes ahead, an exam with five
  // minutes left seems over for five minutes; ten minutes behind, one that began five minutes ago
  // seems to begin in five.
  for (const [deviceMinutes, startMinutes, endMinutes] of [
    [10, -60, 5],
    [-10, -5, 60],
  ] as const) {
    await onServer(
      ({ db }, id, ...minutes) => {
        const toTime = (minute: number) => new Date(Date.now() + minute * 60_000).toISOString()
        for (const one of db.publications.filter(({ taskId }) => taskId === id))
          Object.assign(one, { startTime: toTime(minutes[0]), endTime: toTime(minutes[1]) })
      },
      EXAM,
      startMinutes,
      endMinutes,
    )
    // Only `Date` is faked, so timeouts and polling go on running. The schedule above is written
    // first, by the true clock.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + deviceMinutes * 60_000 })
    const { app } = await startExam()
    // In the first round the end of the exam cuts the 45 minutes down to less than five, hence 04.
    // In the second the full duration counts.
    await expect.element(page.getByRole('timer')).toHaveTextContent(/^00 : (04|44|45) : \d\d$/)
    app.unmount()
    closeTaskDialog()
    // Without this the next round would add its shift to a clock that is already shifted: 10 and
    // -10 would cancel out.
    vi.useRealTimers()
  }
})

test('a lost network costs no answer', async () => {
  const { app } = await startExam()
  await question(1).getByLabelText('表头').click()
  // One failure is registered for each of two saves, so a second attempt fails as well.
  await onServer(server => {
    server.fail('/exam/save', 0)
    server.fail('/exam/save', 0)
  })
  // `leave` would wait in vain here: the exam stays open and offers 继续作答 because it couldn't be
  // saved.
  await close()
  await button('继续作答').click()
  await expect.element(question(1).getByLabelText('表头')).toBeChecked()
  app.unmount()
  closeTaskDialog()

  await startExam()
  await expect.element(question(1).getByLabelText('表头')).toBeChecked()
  // Nothing is clicked after the restart, so the page has to send the kept answer by itself.
  await expect.poll(async () => (await findSheet())!.answers[0]?.answer).toBe('A')
})

test('a submission whose answer gets lost is found to be in', async () => {
  await startExam()
  await question(1).getByLabelText('表头').click()
  // The submission is stored and only its reply is lost. The page must find that out by itself,
  // since nobody submits a second time.
  await onServer(server => server.fail('/exam/submitResult', 0))
  await button('提交').click()
  await button('确认').click()
  await expect.element(page.getByText('已交卷')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('what was changed after a submission whose answer got lost doesn’t count, and says so', async () => {
  await startExam()
  await question(1).getByLabelText('表头').click()
  // The look at the sheet before the submission is held while the failures are registered, so the
  // failure for this path hits the look afterwards instead. The page then can't tell that the
  // submission, with A in it, has arrived.
  const release = await hold('/exam/MyAnswerResult') // the look before
  await onServer(server => {
    server.fail('/exam/submitResult', 0)
    server.fail('/exam/MyAnswerResult') // the look behind
  })
  await button('提交').click()
  await button('确认').click()
  await release()
  await expect.element(page.getByText('提交失败，请稍后重试')).toBeVisible()
  // The sheet is already in with A, so this change to B can no longer count, although the page
  // still lets it be made.
  await question(1).getByLabelText('表尾').click()
  await button('提交').click()
  await button('确认').click()
  await expect.element(page.getByText('试卷已经交上，您最后的作答没能及时送达')).toBeVisible()
  await expect.element(question(1).getByLabelText('表尾')).toBeChecked()
})

test('shortly before the end each device saves what was written there', async () => {
  await startWith(35)
  await question(1).getByLabelText('表头').click()
  // Nothing closes, hides or submits the exam, so the save has to come by itself. Of 35 seconds at
  // most 17 may pass, so it comes well before the end, and 提交 must still be there.
  await expect.poll(async () => (await findSheet())!.answers[0]?.answer, { timeout: 17_000 }).toBe('A')
  await expect.element(button('提交')).toBeVisible()
})

test('a device that lies there doesn’t hand in before the one on which somebody writes to the end', async () => {
  const { app } = await startExam()
  await question(1).getByLabelText('表头').click()
  await leave()
  app.unmount()
  // This device's A was saved before and nothing is written after the restart. When its eight
  // seconds are over, it announces the submission but leaves room for another device's.
  await leaveTime(8)
  await startExam()
  await expect.element(page.getByText('正在提交试卷'), { timeout: 12_000 }).toBeVisible()
  const { id } = (await findSheet())!
  const sheet = { paperResultId: id, answers: [{ questionId: 1042, answer: 'B' }] }
  await onServer((server, body) => server.callAs('lin', 'POST', '/exam/submitresult', body), sheet)
  await expect.element(page.getByText('已交卷')).toBeVisible()
  // The array must match in length too, so the sheet holds just the one answer that the other
  // device submitted.
  expect((await findSheet())!.answers).toMatchObject([{ answer: 'B' }])
  await expect.element(question(1).getByLabelText('表尾')).toBeChecked()
})

test('an exam whose time ends while it is being checked for handing in goes in all the same', async () => {
  await startWith(12)
  await question(1).getByLabelText('表头').click()
  // The check before handing in is released only after 已交卷 has appeared, so the end of time has to
  // submit without its result.
  const release = await hold('/exam/MyAnswerResult')
  await button('提交').click()
  await button('确认').click()
  await expect.element(page.getByText('已交卷'), { timeout: 25_000 }).toBeVisible()
  await release()
  expect((await findSheet())!.answers[0]).toMatchObject({ answer: 'A' })
})

test('an exam that lasts for weeks can be handed in at any time', async () => {
  await onServer(({ db }, id) => {
    // Thirty days are 2,592,000,000 ms, more than the 2,147,483,647 that a browser timer can hold;
    // a longer delay fires at once. Without `examMinutes` this date is the only end, and the exam
    // must not count as over right away.
    const endTime = new Date(Date.now() + 30 * 86_400_000).toISOString()
    delete db.tasks.find(one => one.id === id)!.examMinutes
    for (const one of db.publications) if (one.taskId === id) Object.assign(one, { endTime })
  }, EXAM)
  await startExam()
  await question(1).getByLabelText('表头').click()
  await button('提交').click()
  await button('确认').click()
  await expect.element(page.getByText('已交卷')).toBeVisible()
})

test('an exam that was withdrawn by mistake goes on when it is there again', async () => {
  const publish = (publishTime: string | null) =>
    onServer(
      ({ db }, id, publishTime) => {
        for (const one of db.publications) if (one.taskId === id) Object.assign(one, { publishTime })
      },
      EXAM,
      publishTime,
    )
  await startWith(15)
  await question(1).getByLabelText('表头').click()
  await publish(null)
  await button('提交').click()
  await button('确认').click()
  await expect.element(page.getByText('该任务不存在').first()).toBeVisible()
  // This is written after the failed submission, while the exam can't be reached, and must still
  // be the answer that counts in the end.
  await question(1).getByLabelText('表尾').click()
  await close()
  await button('继续作答').click()
  await publish('2000-03-01T08:00:00')
  // No further click follows: when the 15 seconds are over, the exam goes in by itself because it
  // is published again.
  await expect.element(page.getByText('已交卷'), { timeout: 15_000 }).toBeVisible()
  expect((await findSheet())!.answers[0]).toMatchObject({ answer: 'B' })
})

test('an exam ends in time also where the platform tells less of it, and has no sheet until it was handed in', async () => {
  const { app } = await startExam()
  await leave()
  app.unmount()
  await leaveTime(6)
  // Each answer of the server passes through here, and `forms` is built for each, also for those
  // without a paper; `Object(undefined)` gives `{}` there. Three paths change: the start lacks
  // `remainTime` and begins with a group whose questions are null, the log answers with text, and
  // the sheet is null until it has a `finishTime`.
  await onServer(server =>
    server.speakOtherwise((path, answer) => {
      const { questionGroups, ...paper } = Object((answer as { paper?: object }).paper)
      const empty = { id: 99, name: '附加题', questions: null }
      const forms: Record<string, unknown> = {
        '/exam/start': {
          ...(answer as object),
          remainTime: null,
          paper: { ...paper, questionGroups: [empty, ...(questionGroups ?? [])] },
        },
        '/exam/log': String(answer),
        '/exam/myanswerresult': (answer as { finishTime?: string }).finishTime ? answer : null,
      }
      // Paths occur in different capitals, so the keys of `forms` must be in lower case.
      return path.toLowerCase() in forms ? forms[path.toLowerCase()] : answer
    }),
  )
  await startExam()
  await question(1).getByLabelText('表头').click()
  await expect.element(page.getByText('已交卷'), { timeout: 12_000 }).toBeVisible()
  expect((await findSheet())!.answers[0]).toMatchObject({ answer: 'A' })
})

test('in the text the sheet that was handed in stays in sight', async () => {
  const props = { taskDetails: { id: EXAM, taskType: 'exam' }, isEmbedded: true }
  // The exam is mounted on its own here, without the list and without 开始考试.
  await openScreen(Exam, { as: 'lin', props })
  await question(1).getByLabelText('表头').click()
  // The last question must be there first, so that the paper is long enough for question 1 to
  // leave the view.
  await expect.element(question(5)).toBeInTheDocument()
  await button('提交').click()
  await expect.element(question(1)).not.toBeInViewport()
  await button('确认').click()
  await expect.element(question(1)).toBeInViewport()
})

test('an exam that hasn’t begun says when it will, and opens when its teacher lets it begin earlier', async () => {
  await openExam('期中考试')
  await expect.element(page.getByText('未到考试时间，不能开始考试')).toBeVisible()
  await button('确认').click()
  await expect.element(page.getByText('未到考试时间，不能开始考试')).not.toBeInTheDocument()
  await onServer(({ db }) => {
    // The list on the screen was loaded with the old start time, so the second click must find out
    // the new one without a reload.
    for (const one of db.publications) if (one.taskId === 123450) one.startTime = '2000-01-01T08:00:00'
  })
  await vi.waitUntil(() => !isOpening({ id: 123450 }))
  await getCard('期中考试').getByRole('button', { name: '去完成' }).click()
  await expect.element(button('开始考试')).toBeVisible()
})

/** 林小满 has missed the first test. */
const MAKEUP = '第一次小测（补考）'
/**
 * Only lin's progress on the first test, 121251, is removed; the make-up exam is 121252. This has
 * to run before the screen is opened.
 */
const missFirstTest = () =>
  onServer(({ db }) => {
    db.progress = db.progress.filter(one => one.taskId !== 121251 || one.userId !== 5)
  })

test('a make-up exam goes on from whichever list it is opened, and is done in all of them', async () => {
  await missFirstTest()
  const { app } = await openExam(MAKEUP)
  await button('开始考试').click()
  await question(1).getByRole('radio').first().click()
  // With these saves failing, the choice that is checked after the exam is opened from the other
  // list must have been kept outside the first app.
  await onServer(server => {
    server.fail('/exam/save')
    server.fail('/exam/save')
  })
  app.unmount()
  closeTaskDialog()

  await openScreen('/reader/12/read/1212', { as: 'lin', width: 1440 })
  const listed = page.getByRole('button', { name: MAKEUP }).first()
  await expect.element(listed).toBeVisible()
  // The name appears several times on this page, so the search goes up from the first button to
  // its card and presses 去完成 there.
  await page.elementLocator(listed.element().closest('.blockIdCard')!).getByText('去完成').click()
  await button('开始考试').click()
  await expect.element(question(1).getByRole('radio').first()).toBeChecked()
  await button('提交').click()
  await button('确认').click()
  // Gathers the marks of every card that names the exam, of both kinds. Exactly three are
  // expected, and all must turn to 已完成, not just the one it was opened from.
  const readMarks = () =>
    [...document.querySelectorAll('.blockIdCard, .task-component')]
      .filter(card => card.textContent.includes(MAKEUP))
      .map(card => card.querySelector('.tick')!.ariaLabel)
  await expect.poll(readMarks).toEqual(['已完成', '已完成', '已完成'])
})

test('who has missed an exam takes the make-up exam in its place', async () => {
  await missFirstTest()
  await openExam(MAKEUP)
  await button('开始考试').click()
  await question(1).getByRole('radio').first().click()
  await button('提交').click()
  await button('确认').click()
  await expect.element(button('提交')).not.toBeInTheDocument()
  await leave()
  await getCard(MAKEUP).getByRole('button', { name: '查阅' }).click()
  await expect.element(question(1).getByText('我的答案')).toBeVisible()
  // The make-up exam has a sheet under its own task id, not under that of the missed test.
  const taken = await onServer(({ db }) => db.sheets.find(one => one.taskId === 121252 && one.userId === 5))
  expect(taken).toMatchObject({ finishTime: expect.any(String) })
})

test('who looks at a graded exam sees what was answered, and its points', async () => {
  await openScreen('/reader/12/exam', { as: 'lin' })
  await getCard('第一次小测').getByRole('button', { name: '查阅' }).click()
  await expect.element(question(1)).toHaveTextContent(/【我的答案】.*【得分】\d+分/)
  await expect.element(button('提交')).not.toBeInTheDocument()
})
