/*
 * Fills in a small work order as a student would, in a browser against the test server, and checks
 * what is shown, stored and kept between visits. `open` builds the text and connects it with the
 * saved answers; calling its result and then `open` again stands for a later visit to the same
 * article. `saveElsewhere` plays another device by writing straight to the database, and `hold`
 * and `server.fail` delay or break replies, so that typed, sent and stored answers can differ.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { useUserStore } from '@/service/state/userStore'
import { hold, onServer } from '../../../tests/setup/onServer'
import { bindChoiceScope } from './choices'
import { openSavedAnswers } from './savedAnswers'
import { useTicketTables } from './tables'
import { initTicketTables } from './wrapTickets'

const formula = '<span class="math-tex">\\(a/b\\)</span>'
/**
 * The blank line between title and table must not keep 表1 from being found. The blank `inner` lies
 * inside the work order, yet the form that is handed in has entries for `done`, `who` and `ratio`
 * only.
 */
const html = `
  <p>前文</p>
  <p class="table-title">表1</p>
  <p> </p>
  <div class="table-p"><table data-ebook-type="ticket" data-ticket-id="31"><tbody>
    <tr><td data-field-id="who"></td><td data-field-id="ratio">${formula}</td></tr>
    <tr><td><b class="ebook-choice-scope" id="done"><i data-choice-key="A">是</i><i data-choice-key="B">否</i></b></td>
      <td><p data-fill-id="8"><span data-scope="fill" id="inner"></span></p></td></tr>
  </tbody></table></div>
  <p class="table-title">表2</p>`

/**
 * `openSavedAnswers` keeps one object per user, book and article as long as the page lives, so
 * each test takes a new number to start without the answers of the one before.
 */
let articleId = 0

/** Shows the work order to a student. Returns the way to leave it. */
async function open(isLoaded = true) {
  const text = mount({ render: () => h('div') }, { attachTo: document.body }).element as HTMLElement
  text.innerHTML = html
  const tickets = initTicketTables(text, true)
  const answers = openSavedAnswers({ bookId: 12, articleId })
  bindChoiceScope(text)
  const tables = useTicketTables(tickets, answers)
  // Set before `load`, which calls `show` when the answers arrive; until then it does nothing. At
  // a second visit `answers` is the same object, so this also turns it from the text that was left
  // to the new one.
  answers.show = tables.fetchAndFillTicketData
  const loaded = answers.load()
  if (isLoaded) await loaded
  const leave = () => {
    tables.leave()
    text.remove()
  }
  // Runs at the end even if the test has already left by itself, so leaving twice must do no harm.
  onTestFinished(leave)
  return leave
}
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
const findCell = (key: string) => document.querySelector<HTMLElement>(`td[data-field-id="${key}"]`)!
const type = (key: string, text: string) => userEvent.fill(findCell(key).querySelector('textarea')!, text)
const see = (message: string) => expect.element(page.getByText(message).last()).toBeVisible()
/**
 * In a form handed in by the page the choice comes first, so index 1 is `who` and index 2 is
 * `ratio`; the checks below rely on that order.
 */
const readSaved = () =>
  onServer(({ db }) => db.tickets.flatMap(({ ticketId, form }) => (ticketId === 31 ? form : [])))

/**
 * Replaces every stored ticket, so afterwards the server knows these answers and nothing else.
 */
const saveElsewhere = (answers: Record<string, string>) =>
  onServer(
    ({ db }, answers, articleId) => {
      const form = Object.entries(answers).map(([key, value]) => ({ key, value }))
      db.tickets = [{ ticketId: 31, bookId: 12, articleId, form, userId: 5, time: '' }]
    },
    answers,
    articleId,
  )

beforeEach(async () => {
  articleId++
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
})

test('a table is framed with the title above it', async () => {
  await open()
  const { children } = document.querySelector('.ticket-wrapper')!
  expect(Array.from(children, child => child.textContent.trim().slice(0, 5))).toEqual([
    '交互式工单',
    '表1',
    expect.any(String),
  ])
  expect(document.querySelector('.ticket-wrapper + .table-title')?.textContent).toBe('表2')
})

test('a work order is filled in, handed in and found again', async () => {
  const leave = await open()
  const option = document.querySelector<HTMLElement>('[data-choice-key="A"]')!
  option.click()
  expect(option.className).toBe('') // locked
  await tap('编辑')
  await tap('提交')
  await see('请编辑新内容再提交')
  await type('who', '<b>林</b>\n小满')
  option.click()
  await tap('提交')
  await see('提交成功')
  expect(await readSaved()).toEqual([
    { key: 'done', value: 'A' },
    { key: 'who', value: '<b>林</b>\n小满' },
    { key: 'ratio', value: String.raw`\(a/b\)` },
  ])
  // The stored text of `ratio` equals what the book's own cell reads as, so the cell gets its
  // formula back as elements, while the tags typed into `who` stay plain text.
  const check = () => {
    expect(findCell('who').textContent).toBe('<b>林</b>\n小满')
    expect(findCell('ratio').innerHTML).toBe(formula)
  }
  check()
  leave()
  await open()
  check()
  expect(document.querySelector('[data-choice-key="A"]')!.className).toBe('is-selected')
})

test.each([
  [0, '提交失败：网络不通，请稍后再试'],
  [403, '提交失败：班级已结课'],
] as const)(
  'after a failure (%s) nothing looks handed in, and it can be tried again, also at the next visit',
  async (status, words) => {
    const leave = await open()
    await tap('编辑')
    await type('who', '林')
    await onServer((server, status) => server.fail('/ticket/submit', status, '班级已结课'), status)
    await tap('提交')
    await see(words)
    // The next visit has to hand in these newer words, not the 林 of the failed try.
    await type('who', '林小满')
    leave()
    await open()
    await tap('提交')
    await see('提交成功')
    await expect.poll(async () => (await readSaved())[1]).toEqual({ key: 'who', value: '林小满' })
    await expect.poll(isNetworkReloadSuppressed).toBe(false)
  },
)

test('a submission whose answer got lost closes the work order at the next visit, once it is known to be in', async () => {
  const leave = await open()
  await tap('编辑')
  await type('who', '林')
  await onServer(server => server.fail('/ticket/submit', 0))
  await tap('提交')
  await see('提交失败：网络不通，请稍后再试')
  leave()
  // Held before the text opens, so that its request is caught; `open(false)` then doesn't wait for
  // a reply that comes only after `release`.
  const release = await hold('/ticket/getbyarticle')
  await open(false)
  // Gets the same object that `open` has just used, and draws the work order before the platform
  // has answered. It has to stay open for now, as nothing yet proves that 林 arrived.
  openSavedAnswers({ bookId: 12, articleId }).show() // what is known by now
  await expect.element(page.getByRole('button', { name: '提交' })).toBeVisible()
  await release()
  await expect.element(page.getByRole('button', { name: '编辑' })).toBeVisible()
  expect(findCell('who').textContent).toBe('林')
})

test('what was handed in on another device meanwhile stays', async () => {
  await open()
  await tap('编辑')
  await type('who', '林')
  // Here `who` is still as empty as when the student began, so no question comes up. `ratio`
  // wasn't touched, so the 1/2 from the other device must survive instead of being replaced by the
  // formula on screen.
  await saveElsewhere({ who: '', ratio: '1/2' })
  await tap('提交')
  await expect.poll(readSaved).toMatchObject([{}, { value: '林' }, { value: '1/2' }])

  await tap('编辑')
  await type('who', '林小满')
  await onServer(server => server.fail('/ticket/getbyarticle', 500)) // the look alone keeps nobody from it
  await tap('提交')
  await expect.poll(readSaved).toMatchObject([{}, { value: '林小满' }, { value: '1/2' }])
})

test('what was handed in elsewhere since one typed isn’t replaced without a question', async () => {
  const leave = await open()
  await tap('编辑')
  await type('who', '林')
  await saveElsewhere({ who: '林小满', ratio: '' })
  // Lets the shared answers learn of 林小满 before the text is left, so the next visit opens with 林
  // typed over an empty cell and something else stored.
  await openSavedAnswers({ bookId: 12, articleId }).load() // one comes back to this device
  leave()
  await open()
  await tap('提交')
  await tap('以后再选')
  await expect.poll(() => document.querySelector('.q-dialog')).toBeNull()
  expect(findCell('who').querySelector('textarea')!.value).toBe('林')
  await tap('提交')
  await page.getByText('别处保存的那一份').click()
  await tap('确认')
  await expect.element(page.getByRole('button', { name: '编辑' })).toBeVisible()
  expect(findCell('who').textContent).toBe('林小满')

  await tap('编辑')
  await type('who', '小满')
  await saveElsewhere({ who: '林', ratio: '' })
  await tap('提交')
  // Confirms without choosing, which keeps one's own words: 小满 replaces the 林 stored meanwhile.
  await tap('确认')
  await expect.poll(readSaved).toMatchObject([{}, { value: '小满' }, {}])
})

test('what was typed before the saved answers came, or before the article was left, stays', async () => {
  await saveElsewhere({ who: '旧', ratio: '1/2' })
  const release = await hold('/ticket/getbyarticle')
  const leave = await open(false)
  await tap('编辑')
  await type('who', '新')
  await release()
  const read = () => ['who', 'ratio'].map(key => findCell(key).querySelector('textarea')?.value)
  // The late reply may fill `ratio`, which nobody touched, but not `who`, where 新 was typed over
  // an empty cell and 旧 is stored.
  await expect.poll(read).toEqual(['新', '1/2'])
  leave()
  const leaveAgain = await open()
  expect(read()).toEqual(['新', '1/2'])
  await tap('提交')
  await tap('确认') // the old words weren't there yet when one typed
  // a notice of the test before may still be there
  await expect
    .poll(async () => (await readSaved()).slice(1))
    .toEqual([
      { key: 'who', value: '新' },
      { key: 'ratio', value: '1/2' },
    ])

  await tap('编辑')
  await type('who', '更新')
  leaveAgain()
  // Entry 1 is `who` in the form just handed in. It changes after the student has left with 更新
  // unsent, so the next visit must still show 更新 and ask on handing in.
  await onServer(({ db }) => void (db.tickets[0]!.form[1]!.value = '别处'))
  await open()
  expect(read()).toEqual(['更新', '1/2'])
  await tap('提交')
  await page.getByText('别处保存的那一份').click()
  await tap('确认')
  await expect.poll(() => findCell('who').textContent).toBe('别处')
})
