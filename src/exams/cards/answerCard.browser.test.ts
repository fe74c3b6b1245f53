/*
 * Runs the reader in a real browser and checks papers that are answered within a book's text. A
 * task shows there as a card whose button opens the paper, and the open paper is a region of the
 * same name, so the helpers look for the two separately. Where a test needs other data, it changes
 * the server's database first, or while the page is open if the page has to notice the change.
 * What was entered must outlast folding, leaving the article, a redrawn paper and a change from
 * practice to homework.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import '../../../tests/setup/pageLibraries'

/**
 * The open paper, not its card. A locator searches anew whenever it is used, so it still works
 * after the paper was drawn again.
 */
const card = (name: string) => page.getByRole('region', { name, exact: true })
const findCard = (name: string) =>
  [...document.querySelectorAll('.task-component')].find(
    one => one.querySelector('.name')!.textContent === name,
  )
async function open(name: string) {
  await expect.poll(() => findCard(name)).toBeDefined()
  const button = findCard(name)!.querySelector<HTMLButtonElement>('.go button')!
  await new Promise(resolve => setTimeout(resolve, 500)) // else the tap counts as a double click
  button.click()
}

/**
 * Replaces the book's whole settings record. With "embed" a tap on the card opens the paper; with
 * "noCard" practice stands open at once, while homework still has to be opened from its card.
 */
const answerInText = (bookId: number, way: 'embed' | 'noCard') =>
  onServer(({ db }, id, mode) => void (db.bookSettings[id] = { bookPaperInteractive: mode }), bookId, way)

test('a paper in the text can be folded, opened again, and left for another article without losing a word', async () => {
  await answerInText(12, 'embed')
  const { router } = await openScreen('/reader/12/read/1232', { as: 'lin' })
  await open('3.2课后练习')
  const blank = () => card('3.2课后练习').getByLabelText('第一空')
  await blank().fill('栈顶')
  await card('3.2课后练习').getByRole('button', { name: '收起' }).click()
  // A folded paper leaves the document, so the word that is found later can't come from a field
  // that was merely hidden.
  await expect.element(blank()).not.toBeInTheDocument()
  await open('3.2课后练习')
  await expect.element(blank()).toHaveValue('栈顶')

  await router.push('/reader/12/read/1233')
  await expect.element(card('3.2课后练习')).not.toBeInTheDocument()
  await router.push('/reader/12/read/1232')
  await open('3.2课后练习')
  await expect.element(blank()).toHaveValue('栈顶')
})

test('a deadline that was changed meanwhile reaches the card with a tap, and the open paper, where every word stays', async () => {
  // Days count from the moment of the call and don't add up: -1 ends the task yesterday, and 2
  // after 1 ends it two days from now, not three.
  const setDeadline = (days: number) =>
    onServer(({ db }, days) => {
      const endTime = new Date(Date.now() + days * 86_400_000).toISOString()
      for (const one of db.publications) if (one.taskId === 123202) one.endTime = endTime
    }, days)
  await answerInText(12, 'embed')
  await setDeadline(-1)
  await openScreen('/reader/12/read/1232', { as: 'lin' })
  const readButton = () => findCard('3.2课后练习')!.querySelector('.go')!.textContent
  const paper = card('3.2课后练习')
  await open('3.2课后练习')
  await expect.element(paper.getByText('未作答').first()).toBeVisible()
  expect(readButton()).toBe('查阅')

  await setDeadline(1)
  // The paper is already open here. The second tap has to bring the new deadline, or there would
  // be no blank to fill.
  await open('3.2课后练习')
  await paper.getByLabelText('第一空').fill('栈顶')
  expect(readButton()).toBe('去完成')
  await setDeadline(2)
  // Holds the element itself, not a locator: only when this very field has left the document is
  // the paper known to be drawn anew. Otherwise the last check could pass on the old field.
  const field = paper.getByLabelText('第一空').element()
  await open('3.2课后练习')
  await expect.poll(() => field.isConnected).toBe(false)
  await expect.element(paper.getByLabelText('第一空')).toHaveValue('栈顶')
})

test('an exam in the text goes on when it was folded, and in a drawer', async () => {
  await answerInText(12, 'embed')
  await openScreen('/reader/12/read/1233', { as: 'lin' })
  await open('栈的随堂测验')
  await page.getByRole('button', { name: '开始考试' }).click()
  const exam = card('栈的随堂测验')
  await exam.getByLabelText('表头').click()
  await exam.getByRole('button', { name: '关闭' }).click()
  await expect.element(exam).not.toBeInTheDocument()
  // No start button is pressed this time: a folded exam is still running.
  await open('栈的随堂测验')
  await expect.element(exam.getByLabelText('表头')).toBeChecked()

  ;(exam.getByLabelText('表尾').element() as HTMLElement).click() // the lower bar may lie over it
  useGlobalStore().menu = 'examMenu' // its list opens papers in a drawer
  useTaskDialog().openTaskDialog({ id: 123350, taskType: 'exam', name: '栈的随堂测验' })
  await page.getByRole('button', { name: '开始考试' }).click()
  // This box was ticked in the text just before the drawer opened, so the drawer must show the
  // latest answers. The paper in the text gives way meanwhile, which leaves one place to write in.
  await expect.element(page.getByRole('dialog').getByLabelText('表尾')).toBeChecked()
  await expect.element(exam).not.toBeInTheDocument()
  useTaskDialog().closeTaskDialog()
})

test('homework in the text that has come back says why, until it is handed in again', async () => {
  await answerInText(12, 'embed')
  // The order matters: starting yields the id under which the answers are handed in, and only then
  // does the other user send them back.
  await onServer(async server => {
    const { paperResultId } = await server.callAs('lin', 'POST', '/exam/start?taskId=123202')
    const answers = [{ questionId: 1009, answer: 'B' }]
    await server.callAs('lin', 'POST', '/exam/submitresult', { paperResultId, answers })
    await server.callAs('wang', 'POST', '/exam/reject', { paperResultId, reason: '请补上理由' })
  })
  await openScreen('/reader/12/read/1232', { as: 'lin' })
  await open('3.2课后练习')
  await expect.element(page.getByText('打回原因：请补上理由')).toBeVisible()
  await card('3.2课后练习').getByRole('button', { name: '提交' }).click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(page.getByText('打回原因')).not.toBeInTheDocument()
})

test('a book without cards shows its papers open, but guests keep the card', async () => {
  const { app } = await openScreen('/reader/14/read/1412')
  await expect.poll(() => findCard('1.2识谱练习')).toBeDefined()
  // Means something only after the card has appeared: on a page that is still empty the paper
  // would be missing too.
  await expect.element(card('1.2识谱练习')).not.toBeInTheDocument()
  app.unmount()

  await openScreen('/reader/14/read/1412', { as: 'lin' })
  await expect.element(card('1.2识谱练习').getByText('原书配套')).toBeVisible()
  await expect.element(card('1.2识谱练习').getByRole('button', { name: '提交' })).toBeVisible()
})

test.each([
  ['homework', '3.2课后练习', 1232, '/exam/reviewstatus'],
  ['practice', '4.2课后练习', 1242, '/book/tasks'],
])(
  '%s that is being handed in arrives when one has gone on to the next article',
  async (kind, name, id, call) => {
    await answerInText(12, 'noCard')
    const { router } = await openScreen(`/reader/12/read/${id}`, { as: 'lin' })
    if (kind === 'homework') await open(name)
    await card(name).getByRole('radio').first().click()
    // Set just before handing in, so that the paper loads freely and the held call leaves the
    // submission unfinished while the reader moves on, from 1232 to 1233 for instance.
    const release = await hold(call)
    await card(name).getByRole('button', { name: '提交' }).click()
    await router.push(`/reader/12/read/${id + 1}`)
    await expect.element(card(name)).not.toBeInTheDocument()
    // Until the submission is through, nothing may reload the page.
    expect(isNetworkReloadSuppressed()).toBe(true)
    await release()
    await expect.element(page.getByText('提交成功')).toBeVisible()
  },
)

test('in an opened book a paper goes on in the next column, where its controls work, and on pages that it adds', async () => {
  await openScreen('/reader/14/read/1421', { as: 'lin', width: 1440 })
  const paper = card('2.1节奏练习')
  await expect.element(paper.getByLabelText('正确')).toBeInTheDocument()
  useFocusStore().$patch({ isFocusMode: true, isTurnPageMode: true })
  const isLastPage = () => useGlobalStore().turnPageData.lastPage
  await expect.poll(isLastPage).toBe(false)
  bus.emit('goNextPage', 'next')
  await expect.poll(isLastPage).toBe(true)

  // The padding makes the paper outgrow its pages, so the page shown is no longer the last;
  // without it, it is again. Waiting for that also lets the columns settle before they are
  // measured.
  paper.element().style.paddingBottom = '900px'
  await expect.poll(isLastPage).toBe(false)
  paper.element().style.paddingBottom = ''
  await expect.poll(isLastPage).toBe(true)
  // An element that is split across columns has one box in each. The control must lie to the right
  // of where the second box begins, so the click below tests the continued part.
  const columns = paper.element().getClientRects()
  expect(columns).toHaveLength(2)
  expect(paper.getByLabelText('正确').element().getBoundingClientRect().left).toBeGreaterThan(
    columns[1]!.left,
  )
  await paper.getByLabelText('正确').click()
  await paper.getByRole('button', { name: '提交' }).click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
})

/**
 * Clicks through the DOM, whatever may lie over the button, and doesn't wait for it to appear.
 */
const tap = (name: string) => (page.getByRole('button', { name }).element() as HTMLElement).click()
test.each([
  ['is handed in', () => tap('提交')],
  [
    'has given way to the card of its task',
    async () => {
      bus.emit('tasksSetEvent')
      await expect.poll(() => findCard('4.2课后练习')?.querySelector('.go')?.textContent).toBe('去完成')
      await open('4.2课后练习')
    },
  ],
])(
  'a paper that was set while it was practised is homework, with all answers, once it %s',
  async (_, goOn) => {
    // Runs even when the test fails, so no open drawer is left for the next one.
    onTestFinished(useTaskDialog().closeTaskDialog)
    await answerInText(12, 'noCard')
    await openScreen('/reader/12/read/1242', { as: 'lin' })
    const choice = () => page.getByRole('radio').first()
    await choice().click()
    tap('暂存')
    await expect.element(page.getByText('已暂存')).toBeVisible()
    // The page isn't told of the new task: it learns of it by handing in, or by the event in the
    // second case. The publishing time is long past, so the task is already out.
    await onServer(({ db }) => {
      db.publications.push({ taskId: 124202, roomId: 201, publishTime: '2000-01-01T00:00:00' })
    })
    await goOn()
    await expect.element(card('4.2课后练习').getByText('原书配套')).not.toBeInTheDocument()
    await expect.element(choice()).toBeChecked()
    tap('提交')
    await expect.element(page.getByText('提交成功')).toBeVisible()
    const listHandedIn = () =>
      onServer(({ db }) =>
        db.sheets.filter(one => one.userId === 5 && one.paperId === '454003' && one.finishTime),
      )
    // The list must hold exactly one finished sheet, which belongs to the task. Its first answer
    // is the A that was ticked as practice; the two empty objects only require that the other
    // answers are there.
    expect(await listHandedIn()).toMatchObject([{ taskId: 124202, answers: [{ answer: 'A' }, {}, {}] }])
  },
)

test('practice that was handed in isn’t taken for answers to the homework, however often one has looked at it', async () => {
  onTestFinished(useTaskDialog().closeTaskDialog)
  await answerInText(12, 'noCard')
  const { app, router } = await openScreen('/reader/12/read/1242', { as: 'lin' })
  const choice = () => page.getByRole('radio').first()
  await choice().click()
  tap('提交')
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await router.push('/reader/12/read/1241')
  // Waits until the old paper is gone, or the check after the return could find its radio button
  // instead of a restored one.
  await expect.element(choice()).not.toBeInTheDocument()
  await router.push('/reader/12/read/1242')
  await expect.element(choice()).toBeChecked()
  app.unmount()

  await onServer(({ db }) => {
    db.publications.push({ taskId: 124202, roomId: 201, publishTime: '2000-01-01T00:00:00' })
  })
  await openScreen('/reader/12/read/1242', { as: 'lin' })
  await open('4.2课后练习')
  // Unlike answers that were only saved, as in the test before, those of finished practice stay
  // behind: the homework starts empty.
  await expect.element(choice()).not.toBeChecked()
})
