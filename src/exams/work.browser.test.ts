/*
 * Runs papers in a real browser against a test server, from opening and answering through saving,
 * handing in and closing to the marked result. Most scenarios go through openHomework, act through
 * locators numbered as the questions are, and then read the sheet back from the server's db
 * through onServer. Replies that fail, hang or look different are arranged before the click that
 * brings them about, so the order of these steps matters. Drafts in localStorage and the task
 * dialog outlive a mounted app, which is why reopening takes an unmount and a closed dialog. The
 * last tests mount single components for recordings, long code and pictures.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import type { AnswerSheetRecord, QuestionResult } from '@/service/api/paperRecords'
import { closeTopmost } from '@/service/nav/useBackToClose'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { settings } from '@/service/settings'
import { useDialogStore } from '@/service/state/dialogStore'
import { useUserStore } from '@/service/state/userStore'
import { openGroupTask } from '@/tasks/openGroupTask'
import { isOpening } from '@/tasks/openOnce'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import '../../tests/setup/pageLibraries'
import AnswerReview from './homework/AnswerReview.vue'
import AudioPlay from './paper/AudioPlay.vue'
import PaperView from './paper/PaperView.vue'
import { openPaper, openQuestion } from './paper/questions'
import Work from './Work.vue'

const { closeTaskDialog } = useTaskDialog()
// The dialog's state belongs to the module, not to the mounted app, so a paper left open by one
// test would still be open in the next.
afterEach(closeTaskDialog)

const TASK = '3.2课后练习'
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * The questions asked on top of the paper are dialogs, too. The heading of the paper's first group
 * tells the paper apart from them.
 */
const drawer = () => page.getByRole('dialog').filter({ hasText: '一、判断与选择' })
const question = (number: number) => page.getByRole('region', { name: `第${number}题`, exact: true })
const close = () => drawer().getByRole('button', { name: '关闭', exact: true }).click()

/** Opens lin's homework, which has all kinds of questions. */
async function openHomework() {
  const screen = await openScreen('/reader/12/work', { as: 'lin' })
  await vi.waitUntil(() => !isOpening({ id: 123202 })) // else the tap counts as a double click
  await page.getByRole('article').filter({ hasText: TASK }).getByRole('button', { name: '去完成' }).click()
  await expect.element(button('提交')).toBeVisible()
  // The button can be there before the questions are. Callers go straight to question(10) or query
  // the DOM without waiting, so all ten have to be rendered first.
  await expect.poll(() => document.querySelectorAll('.question').length).toBe(10)
  return screen
}
/** As phones do, without a word. */
function endPage(app: { unmount: () => void }) {
  // The order matters: pagehide is the last event that a page gets, so what is stored right after
  // it is all that a killed page leaves behind. Unmounting is an orderly end that may still change
  // the storage, so the copy taken before is put back afterwards.
  window.dispatchEvent(new Event('pagehide'))
  const left = { ...localStorage }
  app.unmount()
  closeTaskDialog()
  localStorage.clear()
  Object.assign(localStorage, left)
}
/**
 * Questions are numbered from 1 on the screen, while the server knows them by id. The element
 * carries that id, so "question1009" gives 1009.
 */
const readId = (number: number) => Number(question(number).element().id.replace('question', ''))
/** Another device saves an answer to a question that has none there. */
const answerElsewhere = (number: number, answer: string) =>
  onServer(
    ({ db }, one) =>
      void db.sheets
        .filter(({ userId }) => userId === 5)
        .at(-1)!
        .answers.push(one),
    { questionId: readId(number), answer },
  )
/**
 * New sheets are pushed to the end, so the last one of user 5, who is lin, is the current one.
 * After a class exam that is the exam's sheet and no longer the homework's.
 */
const findSheet = () => onServer(({ db }) => db.sheets.filter(({ userId }) => userId === 5).at(-1))

async function writeInto(number: number, text: string) {
  question(number).element().scrollIntoView()
  // Looked up anew at each poll, because the editor's iframe and its body appear some time after
  // the question. Until then the chain gives undefined and the poll goes on.
  const findText = () => question(number).element().querySelector('iframe')?.contentDocument?.body
  await expect.poll(() => findText()?.isContentEditable, { timeout: 20_000 }).toBe(true)
  // An editable body isn't enough: the placeholder has to be gone as well before the text gets the
  // focus, as the keyboard types into whatever has the focus at that moment.
  await expect.poll(() => question(number).element().querySelector('.editor-skeleton')).toBeNull()
  findText()!.focus()
  await userEvent.keyboard(text)
}

/** Into the written answer to question 5. */
function pastePicture() {
  // Needs an editor that is ready, so writeInto(5, …) comes first; without the iframe the lookup
  // below throws. The event bubbles from the last paragraph up to the body and can be cancelled,
  // as a real paste can. The file holds no real image, just the type of one.
  const clipboardData = new DataTransfer()
  clipboardData.items.add(new File(['picture'], 'a.png', { type: 'image/png' }))
  const { body } = question(5).element().querySelector('iframe')!.contentDocument!
  const init = { bubbles: true, cancelable: true, clipboardData }
  body.lastElementChild!.dispatchEvent(new ClipboardEvent('paste', init))
}

test('all kinds of answers are saved, are there again elsewhere, and are handed in', async () => {
  const { app } = await openHomework()
  await question(1).getByLabelText('错误').click()
  // Two options of one question: their codes are joined without a separator and arrive as 'AD'
  // below.
  await question(3).getByLabelText('总数没有用尽').click()
  await question(3).getByLabelText('两个栈底').click()
  // Markup typed as an answer has to stay text. Put into the page as HTML, the image would fail to
  // load and its handler would change the title; further down the same characters are expected as
  // visible text.
  await question(4).getByLabelText('第二空').fill('<img src=x onerror="document.title = 1">')
  await writeInto(5, 'after')
  // A gap is tapped first and then the word for it. Gap 1 with option C becomes '1-C', and the
  // dropdown of question 7 gives its answer in the same form.
  await question(6).getByRole('button').first().click()
  await page.getByRole('button', { name: /移动指针/ }).click()
  await question(7).getByRole('combobox').first().click()
  await page.getByRole('option', { name: 'C' }).click()
  const zip = new File(['PK'], 'stack.zip')
  await userEvent.upload(question(10).element().querySelector<HTMLInputElement>('input[type=file]')!, zip)
  await expect.element(question(10).getByText('stack.zip')).toBeVisible()
  await button('暂存').click()
  await expect.element(page.getByText('已暂存')).toBeVisible()
  // Both steps are needed before the paper can be opened afresh. What shows up then was read from
  // the server, as everything had been saved.
  app.unmount()
  closeTaskDialog()

  await openHomework()
  await expect.element(question(1).getByLabelText('错误')).toBeChecked()
  await expect.element(question(3).getByLabelText('两个栈底')).toBeChecked()
  await expect.element(question(6)).toHaveTextContent('入栈要先1移动指针')
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Arrays have to agree in length here, so this also proves that questions without an answer are
  // sent, as empty ones. In question 4 the empty first blank keeps its place, or the second answer
  // would move into the first blank.
  expect(await findSheet()).toMatchObject({
    finishTime: expect.any(String),
    answers: [
      { answer: 'B' },
      { answer: '' },
      { answer: 'AD' },
      { answerList: [{ answer: '' }, { answer: '<img src=x onerror="document.title = 1">' }] },
      { answer: '<p>after</p>' },
      { answer: '1-C', myAnswer: 'C' },
      { answer: '1-C' },
      { answer: '' },
      { answer: '' },
      { files: [{ fileName: 'stack.zip' }] },
    ],
  })
  await expect.element(question(4)).toHaveTextContent('第二空：<img src=x onerror="document.title = 1">')
  await expect.element(question(4)).toHaveTextContent('【正确答案】99；栈空')
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('what was typed stays, also where the platform numbers blanks from 0 and gives answers back as bare texts', async () => {
  // Rewrites two kinds of replies on their way to the page, while the db keeps the usual form.
  // That is why the sheet can still be compared with '1-C,2-D,3-A' at the end.
  await onServer(server =>
    server.speakOtherwise((path, answer) => {
      // The paths come in different spellings, such as myanswerresult and MyAnswerResult, so case
      // is ignored. Other replies pass unchanged.
      if (!/myanswerresult|submitresult/i.test(path)) return answer
      const { paper, answers = [], ...sheet } = answer as AnswerSheetRecord
      // Just the second group, the one with the blanks, gets new option ids: each becomes its
      // index, so the first blank has id 0 and the second id 1.
      const [choices, filledIn, ...groups] = paper!.questionGroups!
      const questions = filledIn!.questions!.map(({ questionOptions, ...one }) => ({
        ...one,
        questionOptions: questionOptions?.map((option, id) => ({ ...option, id })),
      }))
      // Blanks become a JSON text such as [{"Answer":"%5d"},{"Answer":"%20s"}]. Other answers lose
      // their numbers and commas, so '1-C,2-D,3-A' becomes 'CDA', and the page has to find the
      // gaps again by order alone.
      const toText = ({ myAnswer = '', myAnswerList = [], ...result }: QuestionResult) => ({
        ...result,
        myAnswer: myAnswerList.length
          ? JSON.stringify(myAnswerList.map(blank => ({ Answer: blank.answer })))
          : myAnswer.replaceAll(/\d-|,/g, ''),
      })
      const questionGroups = [choices, { ...filledIn, questions }, ...groups]
      const isMarked = /submit/i.test(path) // then it lacks the questions
      return { ...sheet, paper: isMarked ? {} : { ...paper, questionGroups }, answers: answers.map(toText) }
    }),
  )
  const { app } = await openHomework()
  // Both texts are valid URL escapes. Decoded once too often, '%5d' would become ']' and '%20s' a
  // space with an s, without any error to show for it.
  await question(4).getByLabelText('第一空').fill('%5d')
  await question(4).getByLabelText('第二空').fill('%20s')
  // The index counts from 0, as nth does, while the saved pairs count from 1: the second round
  // puts 取值, option D, into gap index 1, which is saved as '2-D'.
  for (const [blank, word] of [/移动指针.*已使用/, /取值.*已使用/, /栈顶.*已使用/].entries()) {
    await question(6).getByRole('button').nth(blank).click()
    await page.getByRole('button', { name: word }).click()
  }
  await button('暂存').click()
  await expect.element(page.getByText('已暂存')).toBeVisible()
  app.unmount()
  closeTaskDialog()

  await openHomework()
  await expect.element(question(4).getByLabelText('第二空')).toHaveValue('%20s')
  await expect.element(question(6)).toHaveTextContent('入栈要先1移动指针再写入，出栈要先2取值')
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(question(4)).toHaveTextContent('第一空：%5d，第二空：%20s')
  // Holes in the pattern skip the other questions: index 3 is question 4 and index 5 is question
  // 6.
  const [, , , blanks, , words] = (await findSheet())!.answers
  expect(blanks!.answerList!.map(({ answer }) => answer)).toEqual(['%5d', '%20s'])
  expect(words!.answer).toBe('1-C,2-D,3-A')
})

test('the second of two quick taps on a program’s “保存” doesn’t hand the paper in', async () => {
  await openHomework()
  // Measured while the button is still uncovered, because a second tap would land on this spot
  // once the program's dialog has gone.
  const { x, y } = button('提交').element().getBoundingClientRect()
  await question(9).getByRole('button', { name: '点击作答' }).click()
  const countOpen = () => document.querySelectorAll('.q-dialog--modal').length
  // The paper itself is one modal, and the program's editor on top of it the second.
  await expect.poll(countOpen).toBe(2)
  ;(button('保存').element() as HTMLElement).click()
  // Looks every 10 ms, so that the check below happens right after the upper dialog has gone, when
  // a quick second tap would arrive.
  await vi.waitUntil(() => countOpen() === 1, { interval: 10 })
  // A point 20 pixels inside the button's corner. No button may be hit there yet; a little later
  // the real click gets through, and the unanswered paper brings the request to answer.
  expect(document.elementFromPoint(x + 20, y + 20)?.closest('button')).toBeNull()
  await button('提交').click()
  await expect.element(page.getByText('请答题～')).toBeVisible()
})

test('what isn’t saved stays: on closing, on Back and when the platform refuses it', async () => {
  const { app, router } = await openHomework()
  // Installed here so that a change of route closes the topmost dialog first, as the Back button
  // would.
  router.beforeEach(closeTopmost)
  await question(4).getByLabelText('第一空').fill('99')
  // A reload of the page would lose what was typed, so one unsaved character is enough to suppress
  // it.
  expect(isNetworkReloadSuppressed()).toBe(true)
  await close()
  // The focus has to be on the choice that loses nothing: the space typed next presses it, and the
  // paper stays.
  await expect.element(button('继续作答')).toHaveFocus()
  await userEvent.keyboard(' ')
  await expect.element(page.getByText('还有作答没有保存')).not.toBeInTheDocument()
  // The push comes back while the question is still open, and the route hasn't changed. Choosing
  // to go on leaves it that way.
  await router.push('/reader/12/exam')
  await button('继续作答').click()
  expect(router.currentRoute.value.path).toBe('/reader/12/work')

  // The refusal carries a text of its own, which has to reach the reader. Saving and handing in
  // fail with different texts, so neither message can be mistaken for the other.
  await onServer(server => server.fail('/exam/save', 500, '正在维护'))
  await button('暂存').click()
  await expect.element(page.getByText('正在维护')).toBeVisible()
  await onServer(server => server.fail('/exam/submitResult', 500, '还在维护'))
  await button('提交').click()
  await expect.element(page.getByText('还在维护')).toBeVisible()
  await expect.element(question(4).getByLabelText('第一空')).toHaveValue('99')

  await close()
  // Leaving on purpose gives the answers up: the field is empty when the paper is opened again.
  // That is the opposite of a page that the phone ended, whose draft comes back.
  await button('离开').click()
  await expect.element(drawer()).not.toBeInTheDocument()
  app.unmount()
  await openHomework()
  await expect.element(question(4).getByLabelText('第一空')).toHaveValue('')
})

test('what was written is there again after the phone has ended the hidden page', async () => {
  const { app } = await openHomework()
  await question(4).getByLabelText('第一空').fill('99')
  await button('点击作答').first().click()
  await page.getByLabelText('代码区').fill('return 1;')
  endPage(app)
  // Nothing has reached the server, so what is there after reopening can only come from the
  // browser's own storage.
  expect((await findSheet())!.answers).toEqual([])

  await openHomework()
  await expect.element(question(4).getByLabelText('第一空')).toHaveValue('99')
  await expect.element(button('重新作答')).toBeVisible()
})

test('what was saved on another device since isn’t undone by a page that is still open', async () => {
  await openHomework()
  // Comes after opening, so this page doesn't know of the answer and shows question 1 as empty.
  // Handing in has to send question 4 without replacing 'B' by that emptiness.
  await answerElsewhere(1, 'B')
  await question(4).getByLabelText('第一空').fill('99')
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  const [first, , , fourth] = (await findSheet())!.answers
  expect([first, fourth]).toMatchObject([{ answer: 'B' }, { answerList: [{ answer: '99' }, {}] }])
})

test('a paper left open on a shared computer keeps its writer’s answers when a classmate signs in and taps there', async () => {
  await openHomework()
  await question(1).getByLabelText('错误').click()
  await button('暂存').click()
  await expect.element(page.getByText('已暂存')).toBeVisible()
  await question(4).getByLabelText('第一空').fill('99')
  // The classmate has answered the same question differently, so a sheet that was mixed up would
  // show at once: 正确 instead of 错误.
  const theirs = [{ questionId: readId(1), answer: 'A' }]
  await onServer(({ db, signIn }, answers) => {
    // Copies the last sheet, so paper and task are the same, and changes what makes it the
    // classmate's: id, user and answers.
    db.sheets.push({ ...db.sheets.at(-1)!, id: 9999, userId: 21, answers })
    signIn('student21')
  }, theirs)
  // Makes the page notice that someone else is signed in. Saving is then refused with an error,
  // while the writer's saved and unsaved answers both stay on the screen.
  await useUserStore().lookAgain()
  await button('暂存').click()
  await expect.element(page.getByText('获取批阅状态失败')).toBeVisible()
  await expect.element(question(1).getByLabelText('错误')).toBeChecked()
  await expect.element(question(4).getByLabelText('第一空')).toHaveValue('99')
})

test('a paper that was handed in on another device shows so when one looks at it again', async () => {
  await openHomework()
  const { id } = (await findSheet())!
  await onServer((server, paperResultId) => {
    const sheet = { paperResultId, answers: [{ questionId: 1009, answer: 'B' }] }
    return server.callAs('lin', 'POST', '/exam/submitresult', sheet)
  }, id)
  // The page isn't told about the other device. Becoming visible again is what makes it ask the
  // server for the sheet's state.
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.element(question(1).getByText('【得分】5分')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('what couldn’t be uploaded is named before a paper goes out without it', async () => {
  await openHomework()
  await question(1).getByLabelText('错误').click()
  await writeInto(5, 'after')
  // One failure serves one request, so there are two: the first for the picture, the second for
  // the file.
  await onServer(server => {
    server.fail('/server/upload')
    server.fail('/server/upload')
  })
  pastePicture()
  await expect.element(page.getByText('图片上传失败: 上传失败: 500', { exact: true })).toBeVisible()
  const chooser = question(10).element().querySelector<HTMLInputElement>('input[type=file]')!
  await userEvent.upload(chooser, new File(['PK'], 'stack.zip'))
  await expect.element(question(10).getByText('上传失败')).toBeVisible()

  await button('提交').click()
  const asked = page.getByText('以下内容没有上传成功')
  await expect.element(asked).toHaveTextContent(/第5题：图片\s*第10题：stack.zip/)
  await page.getByRole('dialog').last().getByRole('button', { name: '继续作答' }).click()
  await expect.element(button('提交')).toHaveAttribute('tabindex', '0') // it is busy until the question has gone
  // Both failures are used up, so the picture isn't named any more. The question still comes up,
  // and going on hands the paper in.
  await button('提交').click()
  await expect.element(asked).not.toHaveTextContent('第5题')
  await button('继续提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
})

test('a picture whose upload hangs holds no paper up: the wait can be ended, and ends by itself', async () => {
  await openHomework()
  await writeInto(5, 'after')
  // The way to release the request isn't kept, because the upload is meant to hang to the end.
  await hold('/server/upload')
  // Has to come before the paste, so that intervals started from then on are the fake ones.
  // Timeouts stay real, as waiting for elements would otherwise stand still.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  pastePicture()
  await button('提交').click()
  const wait = page.getByRole('dialog').filter({ hasText: '图片正在上传' })
  await wait.getByRole('button', { name: '取消' }).click()
  await expect.element(button('提交')).toHaveAttribute('tabindex', '0')
  await button('提交').click()
  await expect.element(wait).toBeVisible()
  // 300,000 ms are five minutes of waiting. After them the picture counts as not uploaded and is
  // named, as a failed one would be.
  vi.advanceTimersByTime(300_000)
  await expect.element(page.getByText('以下内容没有上传成功')).toHaveTextContent('第5题：图片')
})

/** Hands the homework in. The answer gets lost, and that of the look behind it, too. */
async function submitInVain() {
  // Handing in asks for the sheet before it sends and, when the answer is lost, once more. Holding
  // the first of these requests leaves the failure arranged below for the second.
  const release = await hold('/exam/MyAnswerResult') // the look before
  await onServer(server => {
    // With status 0 no reply arrives, though the server has taken the paper in. The page can't
    // tell this from a paper that never got there.
    server.fail('/exam/submitResult', 0)
    server.fail('/exam/MyAnswerResult', 0)
  })
  await button('提交').click()
  await release()
  await expect.element(page.getByText('提交失败，请稍后重试')).toBeVisible()
}

test('a submission whose answer gets lost is found to be in, and is never sent twice', async () => {
  await openHomework()
  await question(1).getByLabelText('错误').click()
  await submitInVain()
  await expect.element(question(1).getByLabelText('错误')).toBeEnabled()
  // The look before sending finds the paper handed in, and this counts as success. Sending it
  // again would have brought the refusal that the next test expects.
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(question(1).getByText('【得分】5分')).toBeVisible()
})

test('a correction after such a submission is sent, too, and stays when the platform refuses it', async () => {
  await openHomework()
  await question(1).getByLabelText('错误').click()
  await submitInVain()
  // Now the answers differ from those that were sent, so finding the paper handed in isn't enough:
  // the new ones have to be sent, and a refusal must not be reported as success.
  await question(1).getByLabelText('正确').click()
  await button('提交').click()
  await expect.element(page.getByText('试卷已提交，不能修改')).toBeVisible()
  await expect.element(question(1).getByLabelText('正确')).toBeChecked()
})

test('who would replace what was answered elsewhere is asked first', async () => {
  await openHomework()
  await answerElsewhere(1, 'B')
  await question(1).getByLabelText('正确').click()
  // The first round declines and the second agrees, so the question has to come back after it was
  // declined. Each round waits until it has gone, or the next would find the old one.
  for (const name of ['继续作答', '继续提交']) {
    await expect.element(button('提交')).toHaveAttribute('tabindex', '0') // it is busy until the question has gone
    await button('提交').click()
    await expect.element(page.getByText('第1题在别处也作答过，会由这里的答案替换。')).toBeVisible()
    await button(name).click()
    await expect.element(page.getByText('第1题在别处也作答过')).not.toBeInTheDocument()
  }
  await expect.element(page.getByText('提交成功')).toBeVisible()
})

const GROUP_PAPER = 515
async function openGroupPaper() {
  // An empty screen is enough, since the group's paper opens as a dialog of its own above whatever
  // is mounted.
  const screen = await openScreen({ render: () => null }, { as: 'lin' })
  await openGroupTask({ teachingActivityId: GROUP_PAPER })
  await expect.element(button('提交')).toBeVisible()
  return screen
}
/** Puts lin into one of the three groups. The second one's answers came back from the teacher. */
const moveTo = (place: number) =>
  onServer(
    ({ db }, id, place) => {
      const groups = db.activities.find(one => one.id === id)!.groups!
      // Taken out of each group before being put into one, so lin is never in two, whichever group
      // came before.
      for (const group of groups) group.memberIds = group.memberIds.filter(member => member !== 5)
      groups[place]!.memberIds.push(5)
      groups[1]!.answer!.state = '待重做'
    },
    GROUP_PAPER,
    place,
  )

test('a group’s paper that the phone has closed is there again for who was put into another group since', async () => {
  const { app } = await openGroupPaper()
  await question(1).getByRole('radio').first().click()
  endPage(app)
  // The draft was written in one group and is looked for from another, so it has to be found
  // without regard to the group.
  await moveTo(2)
  await openGroupPaper()
  await expect.element(question(1).getByRole('radio').first()).toBeChecked()
})

// Each row gives the index of the group in which the paper is opened and of the one in which it is
// handed in. Only the second row ends in the group that has answers already, so only there a
// question comes up.
test.each([
  ['has nothing yet', 1, 0],
  ['has answered, too, after a question', 0, 1],
])('who is put into a group that %s hands the open paper in for that one', async (_, from, to) => {
  await moveTo(from)
  await openGroupPaper()
  await question(1).getByRole('radio').nth(1).click()
  await moveTo(to)
  await button('提交').click()
  if (to === 1) {
    await expect.element(page.getByText('第1题在别处也作答过，会由这里的答案替换。')).toBeVisible()
    await button('继续提交').click()
  }
  await expect.element(page.getByText('提交成功')).toBeVisible()
  const sheet = await onServer(
    ({ db }, id, place) => {
      // Looked up by the new group's id: a sheet handed in for the old group wouldn't be found
      // under it.
      const { groups } = db.activities.find(one => one.id === id)!
      return db.sheets.find(one => one.activityId === id && one.groupId === groups![place]!.id)
    },
    GROUP_PAPER,
    to,
  )
  expect(sheet!.answers[0]).toMatchObject({ answer: 'B' })
})

test('a paper that stays open after it was handed in takes files for the next time, too', async () => {
  const { app } = await openHomework()
  const attach = (name: string) => {
    const chooser = question(10).element().querySelector<HTMLInputElement>('input[type=file]')!
    return userEvent.upload(chooser, new File(['PK'], name))
  }
  await attach('first.zip')
  await expect.element(question(10).getByText('first.zip')).toBeVisible()
  // The reply to handing in is the sheet as it is stored now, just with canRedo set, so the paper
  // stays open for another try.
  await onServer(async server => {
    const { taskId } = server.db.sheets.filter(({ userId }) => userId === 5).at(-1)!
    const sheet = await server.callAs('lin', 'GET', `/exam/myanswerresult?taskId=${taskId}`)
    server.answer('/exam/submitResult', { ...sheet, canRedo: true })
  })
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()

  await expect.element(question(10).getByText('first.zip')).not.toBeInTheDocument()
  await attach('second.zip')
  await expect.element(question(10).getByRole('button', { name: '删除second.zip' })).toBeVisible()
  await button('暂存').click()
  await expect.element(page.getByText('已暂存')).toBeVisible()
  // Index 9 is question 10. The list has to hold exactly one file, so first.zip may not slip into
  // the next try.
  expect((await findSheet())!.answers[9]).toMatchObject({ files: [{ fileName: 'second.zip' }] })
  app.unmount()
})

test('what is typed while the paper is being saved counts as not saved', async () => {
  await openHomework()
  // What is held back is the reply: the server has already stored all ten answers while the page
  // still waits.
  const release = await hold('/exam/save')
  await question(4).getByLabelText('第一空').fill('9')
  await button('暂存').click()
  await expect.poll(async () => (await findSheet())!.answers.length).toBe(10) // it has been sent
  // Typed after '9' was sent. The reply that follows confirms '9' and not '99', so closing still
  // has to ask, and the click on 离开 depends on that question.
  await question(4).getByLabelText('第一空').fill('99')
  await release()
  await expect.element(page.getByText('已暂存')).toBeVisible()
  await close()
  await button('离开').click()
})

test('a paper in the text saves itself when its text goes, if need be later', async () => {
  const taskDetails = await onServer(({ db }) => {
    const { taskId: id, paperId } = db.sheets.find(sheet => sheet.userId === 5 && !sheet.finishTime)!
    return { id, fileKey: paperId, taskType: 'work' }
  })
  const open = () => openScreen(Work, { as: 'lin', props: { taskDetails, isEmbedded: true } })
  const first = await open()
  await question(1).getByRole('radio').last().click()
  // Unmounting sends the answers by itself. This refusal meets that attempt, so the answer has to
  // wait in the browser until the text is opened again.
  await onServer(server => server.fail('/exam/save', 400, '教师正在批改'))
  first.app.unmount()
  await expect.element(page.getByText('教师正在批改')).toBeVisible()

  const { app } = await open()
  await expect.element(question(1).getByRole('radio').last()).toBeChecked()
  // Reads the first two answers; given a text, it first puts that into the second one, as another
  // device would. Without one the old answer stays.
  const findAnswers = (changedElsewhere?: string) =>
    onServer(
      ({ db }, id, changed) => {
        const { answers } = db.sheets.find(({ taskId, userId }) => taskId === id && userId === 5)!
        answers[1]!.answer = changed ?? answers[1]!.answer
        return answers.slice(0, 2).map(({ answer }) => answer)
      },
      taskDetails.id,
      changedElsewhere,
    )
  await findAnswers('C')
  app.unmount()
  // The save starts with the unmounting and nothing here can wait for it, hence the poll. 'D' is
  // the choice kept since the refused attempt, and 'C' shows that the answer from elsewhere wasn't
  // overwritten.
  await expect.poll(() => findAnswers()).toEqual(['D', 'C'])
})

test('a teacher’s trial in the text can’t be saved: no other article takes it away without a question', async () => {
  // Without a task id there is no sheet to save to, so leaving would lose the answers.
  const taskDetails = { taskType: 'work', paperId: '832726' }
  const { app, router } = await openScreen(Work, { as: 'wang', props: { taskDetails, isEmbedded: true } })
  await question(1).getByRole('radio').first().click()
  await router.push('#n6.24') // a note in the same text
  // Not awaited, so that the test can go on to answer the question that this brings up. The jump
  // to the note before it stays within the text and asks nothing.
  void router.push('/')
  await button('继续作答').click()
  expect(router.currentRoute.value.fullPath).toBe('/reader/12/read#n6.24')
  app.unmount()
})

/** A running class is asked to answer a paper. Resolves with the activity's id. */
const beginClassExam = () =>
  onServer(async server => {
    const exam = {
      type: 'Exam',
      name: '随堂测',
      paperId: '832726',
      duration: 600,
      isPublish: true,
      allowRevision: true,
    }
    const place = { bookId: 12, semesterId: 51, roomIds: [201] }
    const { teachingActivityId } = await server.callAs('wang', 'POST', '/teaching', { ...exam, ...place })
    // The class is started by the teacher, but the requests that follow are to be lin's.
    server.signIn('lin')
    return Number(teachingActivityId)
  })

test('what a running class was asked is handed in when its time is over, and then solved', async () => {
  const id = await beginClassExam()
  // The sheet comes without its paper, so the questions have to be taken from elsewhere.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path.toLowerCase() === '/exam/myanswerresult' ? { ...(answer as object), paper: null } : answer,
    ),
  )
  const dialogs = useDialogStore()
  async function open() {
    await dialogs.loadTeachingActivityDetails(id)
    return openScreen(Work, { as: 'lin', props: { taskDetails: dialogs.activityDetails } })
  }
  const { app } = await open()
  await expect.element(question(1)).toBeVisible()
  expect(isNetworkReloadSuppressed()).toBe(true) // nobody announces it a second time
  await question(1).getByRole('radio').first().click()
  // The look before sending fails here, and the paper is handed in all the same: a check that
  // can't be made must not keep it back.
  await onServer(server => server.fail('/exam/myanswerresult', 500)) // the whole class asks at once
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await onServer(async (server, id) => {
    const sheet = await server.callAs('lin', 'GET', `/exam/myanswerresult?teachingActivityId=${id}`)
    server.answer('/exam/myanswerresult', { ...sheet, canRedo: false }) // the activity itself allows it
  }, id)
  await button('提交').click()
  // Quasar merges equal notifications and counts them in a badge, so '2' means that the second
  // submission succeeded as well, although the sheet said canRedo: false.
  await expect.poll(() => document.querySelector('.q-notification__badge')?.textContent).toBe('2')
  // Changed after the last submission and not sent. It survives the unmounting as a draft and goes
  // in when the time is over.
  await question(1).getByRole('radio').last().click()
  app.unmount()
  await open()
  await expect.element(question(1).getByRole('radio').last()).toBeChecked()
  await expect.element(button('暂存')).not.toBeInTheDocument()

  await onServer((server, id) => server.callAs('wang', 'POST', `/teaching/${id}/end`), id)
  // The first attempt at the end fails and is reported, and the success expected after it comes
  // from another attempt that nobody had to tap for.
  await onServer((server, id) => server.fail(`/teaching/${id}/submit`), id)
  dialogs.endActivity(dialogs.activityDetails)
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(question(1).getByText('【正确答案】')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  expect(await findSheet()).toMatchObject({ activityId: id, finishTime: expect.any(String) })
})

test('a revised class test that got lost isn’t taken for handed in; at the end it has the answers of both devices', async () => {
  const id = await beginClassExam()
  const dialogs = useDialogStore()
  await dialogs.loadTeachingActivityDetails(id)
  await openScreen(Work, { as: 'lin', props: { taskDetails: dialogs.activityDetails } })
  await question(1).getByLabelText('正确').click()
  await button('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Waits until the first message has gone; otherwise it could be taken for a success of the
  // revised submission below.
  await expect.element(page.getByText('提交成功')).not.toBeInTheDocument()
  await question(1).getByLabelText('错误').click()
  await onServer((server, id) => server.fail(`/teaching/${id}/submit`, 500), id)
  await button('提交').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await expect.element(page.getByText('提交成功')).not.toBeInTheDocument()

  const answers = [{ questionId: readId(2), answer: 'C' }] // from the computer
  await onServer(
    async (server, id, body) => {
      // The other device hands in before the teacher ends the class. This page still holds 'B' for
      // question 1, which was never accepted, and has no answer to question 2, so the final sheet
      // has to combine both: 'B' and 'C'.
      await server.callAs('lin', 'POST', `/teaching/${id}/submit`, body)
      await server.callAs('wang', 'POST', `/teaching/${id}/end`)
    },
    id,
    { teachingActivityId: id, paperId: '832726', answers },
  )
  dialogs.endActivity(dialogs.activityDetails)
  await expect.element(button('提交')).not.toBeInTheDocument()
  expect((await findSheet())!.answers.slice(0, 2)).toMatchObject([{ answer: 'B' }, { answer: 'C' }])
})

test('answers to a class test that come too late can still be read, and one reads that they don’t count', async () => {
  const id = await beginClassExam()
  const dialogs = useDialogStore()
  await dialogs.loadTeachingActivityDetails(id)
  await openScreen(Work, { as: 'lin', props: { taskDetails: dialogs.activityDetails } })
  await question(1).getByLabelText('错误').click()
  await onServer(({ db }, id) => {
    // An end long past makes the server treat whatever comes now as too late.
    db.activities.find(one => one.id === id)!.endTime = '2000-03-01T08:00:00'
  }, id)
  // Far down the paper, so that the message has to be seen from where one is reading and not just
  // exist at the top.
  question(10).element().scrollIntoView()
  dialogs.endActivity(dialogs.activityDetails)
  await expect
    .element(page.getByText('活动已经结束，您最后的作答没能及时送达，不计入试卷。'))
    .toBeInViewport()
  await expect.element(button('提交')).not.toBeInTheDocument()
  await expect.element(question(1).getByLabelText('错误')).toBeChecked()
  await expect.element(question(1)).not.toHaveTextContent('得分')
})

test('a paper whose time ends while it is being checked for handing in goes in all the same', async () => {
  const id = await beginClassExam()
  const dialogs = useDialogStore()
  await dialogs.loadTeachingActivityDetails(id)
  await openScreen(Work, { as: 'lin', props: { taskDetails: dialogs.activityDetails } })
  await question(1).getByRole('radio').first().click()
  // A failed upload normally leads to a question before handing in. When the time is over nobody
  // may be there to answer it, so the paper has to go in without asking.
  await onServer(server => server.fail('/server/upload')) // which would be asked about
  const chooser = question(10).element().querySelector<HTMLInputElement>('input[type=file]')!
  await userEvent.upload(chooser, new File(['PK'], 'stack.zip'))
  await expect.element(question(10).getByText('上传失败')).toBeVisible()
  // Keeps the tapped submission in its first check while the class ends. The poll below succeeds
  // before the release, so the end doesn't wait for that check.
  const release = await hold('/exam/myanswerresult')
  await button('提交').click()
  await onServer((server, id) => server.callAs('wang', 'POST', `/teaching/${id}/end`), id)
  dialogs.endActivity(dialogs.activityDetails)
  await expect.poll(findSheet).toMatchObject({ activityId: id, finishTime: expect.any(String) })
  await release()
})

test('a teacher reads a student’s answers, and how the class has answered', async () => {
  // Picks a sheet that belongs to a task and is finished; the teacher's view needs the ids of both
  // the task and the result.
  const task = await onServer(({ db }) => {
    const { taskId: id, id: resultId } = db.sheets.find(({ taskId, finishTime }) => taskId && finishTime)!
    return { id, resultId }
  })
  const props = { taskDetails: { ...task, taskType: 'work' }, paperResult: task }
  await openScreen(Work, { as: 'wang', roomId: 201, props })
  await expect.element(page.getByText(/正确率：\d+\.\d\d%，作答\d+次/).first()).toBeVisible()
  await expect.element(question(1).getByText('【我的答案】')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('a question’s recording that a bad line has kept back plays at the next tap', async () => {
  // Paths are matched without regard to case, so this catches A4.wav. The failure is used up by
  // the first tap, and the second has to load the file again.
  await onServer(server => server.fail('/files/sound/a4.wav'))
  await openScreen(AudioPlay, { props: { file: { url: `${settings.cdnOrigin}/files/sound/A4.wav` } } })
  await button('播放').click()
  await expect.element(page.getByText('播放失败，请稍后重试')).toBeVisible()
  await button('播放').click()
  await expect.element(button('暂停')).toBeVisible()
})

test('the recordings of two questions play side by side', async () => {
  const file = { url: `${settings.cdnOrigin}/files/sound/A4.wav` }
  await openScreen({ render: () => [h(AudioPlay, { file }), h(AudioPlay, { file })] })
  await button('播放').first().click()
  // The first button now reads 暂停, so this name fits only the second player. Both have to show 暂停
  // in the end: starting one doesn't stop the other.
  await button('播放').click()
  await expect.poll(() => button('暂停').elements().length).toBe(2)
})

test('a solution with long lines of code can be read to their end on a phone', async () => {
  // 200 letters without a space offer no place to break the line.
  const html = `<pre>${'x'.repeat(200)}</pre>`
  const question = openQuestion({ questionId: 1, questionType: '编程题', answer: { html } }, 1)
  await openScreen(AnswerReview, { props: { question, isSolved: true } })
  const code = page.getByText('xxx').element()
  // The line is wider than the box that holds it, so it was neither wrapped nor did it stretch the
  // box.
  expect(code.scrollWidth).toBeGreaterThan(code.clientWidth)
})

test('a picture that is an option can be read on a phone, and a small one chooses it', async () => {
  const draw = (width: number) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height: 100 })
    // The tag is left open so that the caller can add attributes: the first picture is closed as
    // it is, the second gets a width of 80 before that.
    return `<img src="${canvas.toDataURL()}"`
  }
  const pictures = [`${draw(3000)}>`, `${draw(300)} width="80">`]
  const questionOptions = pictures.map((html, id) => ({ id, code: 'AB'[id]!, content: { html } }))
  const questions = [{ questionId: 1, questionType: '单选题', questionOptions }]
  const groups = openPaper({ questionGroups: [{ id: 1, name: '', questions }] })
  await openScreen(PaperView, { props: { groups, canAnswer: true } })
  const [large, small] = question(1).getByRole('img').elements() as HTMLImageElement[]
  // naturalWidth is 0 until a picture has loaded, and before that its real size isn't known.
  await vi.waitUntil(() => large!.naturalWidth && small!.naturalWidth)
  // 3000 pixels don't fit on a phone, so a tap enlarges the picture and must not choose the option
  // as well. The small one is shown 80 wide, and a tap on it chooses B.
  large!.click()
  const isOpen = () => !!document.querySelector('.viewer-canvas img')
  await expect.poll(isOpen).toBe(true)
  document.querySelector<HTMLElement>('.viewer-close')!.click()
  await expect.poll(isOpen).toBe(false)
  expect(document.querySelector('input:checked')).toBeNull()
  small!.click()
  expect(document.querySelector<HTMLInputElement>('input:checked')!.value).toBe('B')
  // With more room the same large picture needs no viewer: the tap now chooses A, which replaces
  // B. So the width of the screen counts, too, and not just that of the picture.
  await page.viewport(1200, 800) // where a photo can be read as it is
  large!.click()
  expect(document.querySelector<HTMLInputElement>('input:checked')!.value).toBe('A')
  expect(isOpen()).toBe(false)
})
