/**
 * How a long paper opens: 100 questions with 300 formulas, 20 of them with an editor.
 * `npx tsx bench/paper.ts`: production build, this machine's speed, then that of a phone four times slower; there the
 * first time is also told beside a page with three words, as `oldPhone.ts` explains.
 */
import { chromium } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import type { AnswerSheetRecord, ExamQuestion } from '../src/service/api/paperRecords.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'
import { startOldPhone } from './oldPhone.ts'

const write = (text: string) => ({ html: `<p>${text}</p>`, raw: text })
const formula = (n: number) =>
  `<span class="math-tex">\\(\\sum_{i=1}^{${n}} i^2 = \\frac{n(n+1)(2n+1)}{6}\\)</span>`

/** Every fifth question is written freely, every fifth has blanks; the others have four options. */
function makeQuestion(_: unknown, index: number): ExamQuestion {
  // Index 7 becomes question 8 with options, since 7 % 5 is 2: its title sums up to 7, its first
  // three options up to 7, 8 and 9. Indexes 3, 8, 13… have blanks and 4, 9, 14… are written
  // freely, 20 of each.
  const questionId = index + 1
  const title = write(`第${questionId}题：已知${formula(index)}，下列说法正确的是？`)
  if (index % 5 === 4) return { questionId, questionType: '主观题', title, score: 1 }
  if (index % 5 === 3)
    return { questionId, questionType: '填空题', isObjective: true, questionOptionCnt: 3, title, score: 1 }
  const questionOptions = [...'ABCD'].map((code, id) => ({
    id,
    code,
    content: write(id < 3 ? `它等于${formula(index + id)}` : '以上都不对'),
  }))
  return { questionId, questionType: '单选题', questionOptions, title, score: 1 }
}
const sheet: AnswerSheetRecord = {
  id: 1,
  answers: [],
  canRedo: true,
  paper: {
    title: '长试卷',
    questionGroups: [{ id: 1, name: '全部题目', questions: Array.from({ length: 100 }, makeQuestion) }],
  },
}

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('lin')
const browser = await chromium.launch(launchOptions)
const phone = await startOldPhone(platform.origin)
for (const rate of [1, 4]) {
  console.log(rate === 1 ? 'This machine' : 'A phone')
  const figures = await measure(rate)
  console.table(figures)
  if (rate === 1) continue
  // Takes the figure by its place: the time until the paper is readable must stay the first
  // property that `measure` returns.
  const readableMs = Object.values(figures)[0]!
  console.log(
    `Beside a bare page: ${(readableMs / (await phone.measureBarePage())).toFixed(1)} times (goal: 1)`,
  )
}
await phone.close()
await browser.close()
await platform.close()

async function measure(rate: number) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  // This runs again in every document the page loads, so the reload below starts with empty
  // figures and an observer that hasn't fired; nothing of the warm-up is counted.
  await page.addInitScript(() => {
    const figures = { readableAt: 0, tasks: [] as { startTime: number; duration: number }[] }
    Object.assign(window, { figures })
    new PerformanceObserver(list =>
      figures.tasks.push(...list.getEntries().map(({ startTime, duration }) => ({ startTime, duration }))),
    ).observe({ type: 'longtask' })
    new MutationObserver((_, observer) => {
      if (!document.querySelector('.question')) return
      observer.disconnect()
      // The frame callback comes just before painting and the timer set in it after that, so the
      // time includes layout and paint of the first question.
      requestAnimationFrame(() => setTimeout(() => (figures.readableAt = performance.now()))) // painted
    }).observe(document, { childList: true, subtree: true })
  })
  await page.goto(`${platform.origin}/m/index.html#/reader/12/work`)
  // the drawer's code and the typesetter are there after the first paper
  await openPaper()
  await page.locator('.task-drawer').getByRole('button', { name: '关闭' }).click()
  await page.reload()
  await page.getByText('3.2课后练习').waitFor()
  await page.waitForTimeout(1000)

  const devTools = await page.context().newCDPSession(page)
  // Slowed only now, so that loading and warming up take no longer at rate 4. The session stays in
  // use for the typing, which is slowed as well.
  await devTools.send('Emulation.setCPUThrottlingRate', { rate })
  platform.answer('/exam/MyAnswerResult', sheet)
  await openPaper()
  // With the slowed processor this may take longer than Playwright's usual 30 seconds, hence the
  // limit of two minutes. `undefined` fills the place of the argument for the function.
  await page.waitForFunction(
    () =>
      document.querySelectorAll('.question').length === 100 && !document.querySelector('.mathjax-pending'),
    undefined,
    { timeout: 120_000 },
  )
  const { readableAt, tasks, answeredAt } = await page.evaluate(() => {
    const { figures } = window as unknown as {
      figures: { readableAt: number; tasks: { startTime: number; duration: number }[] }
    }
    const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // The last such call is the one for the long paper. Its `responseEnd` counts from the same
    // start as `performance.now()`, so the two can be subtracted.
    const { responseEnd } = calls.filter(({ name }) => name.includes('MyAnswerResult')).at(-1)!
    return { ...figures, answeredAt: responseEnd }
  })
  const keyMs = await measureKey()
  await page.close()
  // A task counts in full if it ends after the answer: with the answer at 5000 ms, one that starts
  // at 4980 and lasts 120 counts as 120. Without long tasks the result is 0.
  const longest = Math.max(
    0,
    ...tasks
      .filter(({ startTime, duration }) => startTime + duration > answeredAt)
      .map(task => task.duration),
  )
  return {
    'readable after the answer, ms (goal: 300)': Math.round(readableAt - answeredAt),
    'longest task until all formulas stand, ms (goal: 100)': Math.round(longest),
    'work for a key typed into a blank, ms (goal: 10)': Math.round(keyMs),
  }

  async function openPaper() {
    await page.getByText('3.2课后练习').first().click()
    await page.getByRole('button', { name: '去完成' }).first().click()
    await page.locator('.question').first().waitFor()
  }
  /** Scripts and layout, as a rule. */
  async function measureKey() {
    const field = page.getByLabel('第一空').first()
    await field.click()
    await devTools.send('Performance.enable')
    const readWork = async () => {
      const { metrics } = await devTools.send('Performance.getMetrics')
      const sum = (names: string[]) =>
        metrics.filter(({ name }) => names.includes(name)).reduce((all, { value }) => all + value, 0)
      // The browser gives running totals in seconds, so a key's work is the difference between two
      // readings, here in ms.
      return 1000 * sum(['ScriptDuration', 'LayoutDuration', 'RecalcStyleDuration'])
    }
    const times: number[] = []
    for (let n = 0; n < 10; n++) {
      const before = await readWork()
      await page.keyboard.press('a')
      await page.waitForTimeout(100)
      times.push((await readWork()) - before)
    }
    // The fifth smallest of ten, the lower of the two middle values, so a single slow key doesn't
    // decide the figure.
    return times.sort((a, b) => a - b)[4]!
  }
}
