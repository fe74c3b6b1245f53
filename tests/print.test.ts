/*
 * Opens pages in a browser, switches them to the print medium and measures what would reach the
 * paper; one test renders a real PDF instead. Where width matters the page is narrowed to A4, and
 * scripts run inside it collect the class names of elements that lie over the content or are cut
 * off, so a failed comparison with an empty list names them. Changes to the server's data or
 * answers come before the visit, since the page loads them as it opens.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import type { AnswerSheetRecord } from '../src/service/api/paperRecords.ts'
import { desktop, server, visit } from './setup/visit.ts'

const report = '/#/prepare/12/roomreport/student?semesterId=51'

test.each([false, true])(
  'on paper an article stands alone, with whole lines of code (turned: %s)',
  async isTurned => {
    const page = await visit('/#/reader/12/read/1232', {
      as: 'lin',
      device: { viewport: { width: 1440, height: 800 } },
    })
    await page.locator('#text-wrap pre').first().waitFor()
    if (isTurned) {
      await page.getByRole('button', { name: '专注' }).click()
      await page.getByText('专注模式').click()
      await page.locator('.is-turn-page-mode').waitFor()
    }
    await page.locator('#text-wrap').getByText('去完成').first().click()
    await page.getByRole('button', { name: '画中画' }).click()
    // A key press needs only the focus, whereas a click would wait until nothing else covers the
    // button.
    await page.getByRole('button', { name: 'AI助手' }).press('Enter') // the film may lie above it
    await page.evaluate(() => getSelection()!.selectAllChildren(document.querySelector('#text-wrap p')!))
    await page.getByRole('toolbar', { name: '选中的文字' }).waitFor()
    await page.emulateMedia({ media: 'print' })
    const faults = await page.evaluate(() => {
      // 210 mm at 96 px per inch are about 794 px. Only the body narrows; media queries still see
      // a window of 1440 px.
      document.body.style.width = '794px' // A4
      const text = document.getElementById('text-wrap')!
      // A fixed element is printed again on every page. One without height or visible words
      // doesn't count here.
      const isOnEachPage = (one: HTMLElement) =>
        getComputedStyle(one).position === 'fixed' && one.offsetHeight && one.innerText.trim()
      const isCutOff = (one: HTMLElement) => one.scrollWidth > one.clientWidth
      // The text itself is reported if it gets less than 700 of the 794 px: a column of 100 px
      // beside it would leave 694 and fail. An element without a class still counts, as an empty
      // string.
      return [
        ...[...document.querySelectorAll<HTMLElement>('body *')].filter(isOnEachPage),
        ...[text, ...text.querySelectorAll<HTMLElement>('pre code')].filter(isCutOff),
        ...(text.clientWidth < 700 ? [text] : []),
      ].map(one => one.className)
    })
    expect(faults).toEqual([])
  },
)

test('on paper the long code and the wide table of a question are whole', async () => {
  // 30 times 7 characters make one line of 210, and 12 cells of 7 make a row of 84 wide
  // characters, both too long for A4 unless they wrap.
  const html = `<pre>${'x = 1; '.repeat(30)}</pre><table><tr>${'<td>数据结构与算法</td>'.repeat(12)}</tr></table>`
  server.speakOtherwise((path, answer) => {
    const { paper } = answer as AnswerSheetRecord
    if (path.toLowerCase() === '/exam/myanswerresult')
      paper!.questionGroups![0]!.questions![0]!.title = { html }
    return answer
  })
  const page = await visit('/#/reader/12/work', { as: 'lin', device: desktop })
  const task = page.getByRole('article').filter({ hasText: '3.2课后练习' })
  await task.getByRole('button', { name: '去完成' }).click()
  await page.locator('.question table').waitFor()
  await page.emulateMedia({ media: 'print' })
  await page.setViewportSize({ width: 794, height: 900 }) // A4
  const cutOff = await page.evaluate(() =>
    [...document.querySelectorAll('.question .stem *')].flatMap(one =>
      one.scrollWidth > one.clientWidth && getComputedStyle(one).display === 'block' ? one.className : [],
    ),
  )
  expect(cutOff).toEqual([])
})

test.each([
  ['roster of a class', 1440, '/#/room/roomdetails/201/2?semesterId=51'],
  ['report of a class', 1440, report],
  ['report of a class', 1000, report],
  ['list of an exam’s marks', 1440, '/#/prepare/12/exam?semesterId=51', '学员答题记录'],
])(
  'on paper the %s is whole, printed from a window of %s px: nothing lies over a student, or is cut off',
  async (_what, width, address, button = '') => {
    const page = await visit(address, { as: 'wang', device: { viewport: { width, height: 600 } } })
    if (button) await page.getByRole('button', { name: button }).first().click()
    await page.getByRole('row', { name: '林小满' }).waitFor()
    await page.emulateMedia({ media: 'print' })
    const inTheWay = await page.evaluate(() => {
      document.body.style.width = '794px' // A4
      const table = document.querySelector('table')!
      return [...document.querySelectorAll<HTMLElement>('body *')].flatMap(one => {
        const { position, overflowX } = getComputedStyle(one)
        const isOnEachPage = position === 'fixed' && one.offsetHeight && one.textContent
        const isLonger = one.scrollWidth > one.clientWidth || one.scrollHeight > one.clientHeight
        // contains() is also true for the table itself. A container that clips or scrolls is
        // reported only if it holds more than it shows, such as 900 px of rows in a box of 500.
        const isCutOff = one.contains(table) && overflowX !== 'visible' && isLonger
        return isOnEachPage || isCutOff ? one.className : []
      })
    })
    expect(inTheWay).toEqual([])
  },
)

async function openRoster(count: number) {
  const { accounts, rooms } = server.db
  const lin = accounts.find(({ userName }) => userName === 'lin')!
  // Copies of one account, with ids from 5000 on and user names of their own, take the place of
  // the class's students.
  const others = Array.from({ length: count }, (_, n) => ({ ...lin, id: 5000 + n, userName: `other${n}` }))
  accounts.push(...others)
  rooms.find(({ id }) => id === 201)!.studentIds = others.map(({ id }) => id)
  const page = await visit('/#/room/roomdetails/201/2?semesterId=51', { as: 'wang', device: desktop })
  // Row 0 holds the headings, so 11 students end at row 11. Of 120 only the first 100 are awaited,
  // as the others come on scrolling.
  await page.getByRole('row').nth(Math.min(count, 100)).waitFor()
  return page
}

test('the roster of a small class takes one sheet of paper', async () => {
  const page = await openRoster(11)
  const pdf = await page.pdf({ format: 'A4' })
  // Latin-1 keeps one character per byte. The word boundary leaves out /Type /Pages, the page
  // tree, so each match is one sheet.
  expect(pdf.toString('latin1').match(/\/Type \/Page\b/g)).toHaveLength(1)
})

test('on paper the roster of a large class says that it goes on, until all students are there', async () => {
  const page = await openRoster(120)
  const note = page.getByText('列表未完，请滚动到末尾后再打印')
  expect(await note.isVisible()).toBe(false)
  await page.emulateMedia({ media: 'print' })
  expect(await note.isVisible()).toBe(true)
  // Showing row 100 brings the remaining 20 students. The note must then be gone from the page,
  // not just hidden.
  await page.getByRole('row').nth(100).scrollIntoViewIfNeeded()
  await page.getByRole('row').nth(120).waitFor()
  await note.waitFor({ state: 'detached' })
})

test('formulas that are still to be typeset are on paper as they were written', async () => {
  // The handler neither answers nor aborts, so the requests stay pending and the formulas are not
  // typeset during the test.
  const prepare = (page: Page) => page.route('**/libs/mathjax/**', () => {}) // a bad line
  const page = await visit('/#/reader/12/read/1232', { as: 'lin', device: desktop, prepare })
  const formula = page.locator('#text-wrap .math-tex').first()
  await formula.waitFor()
  await page.emulateMedia({ media: 'print' })
  expect(await formula.evaluate(one => getComputedStyle(one).opacity)).toBe('1')
})

test('a recommended text is on paper down to its end', async () => {
  const page = await visit('/#/reader/12/read/1221', {
    as: 'lin',
    device: { viewport: { width: 1440, height: 500 } },
  })
  await page.locator('#text-wrap').getByText('去完成').first().click()
  const text = page.locator('.reader-recommend')
  await text.locator('p').nth(3).waitFor()
  await page.emulateMedia({ media: 'print' })
  // Walks up from the text to the root. An ancestor that clips or scrolls and holds more than it
  // shows would cut the text; one pixel is allowed for rounding.
  const isWhole = await text.evaluate(one => {
    for (let around = one.parentElement; around; around = around.parentElement)
      if (getComputedStyle(around).overflowY !== 'visible' && around.scrollHeight > around.clientHeight + 1)
        return false
    return true
  })
  expect(isWhole).toBe(true)
})
