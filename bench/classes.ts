/**
 * Large classes: the report of 300 students, a roster of 1000, and how 500 have answered a quiz.
 * `npx tsx bench/classes.ts`: production build, this machine's speed, then that of a phone four times slower.
 */
import { chromium, type Page } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'
import { seedLargeClass } from './largeClass.ts'
import { measureBlocking } from './measureBlocking.ts'

buildWhenChanged()
const { db, enrol, studentIds } = seedLargeClass()
/**
 * `enrol` changes this data while the platform is already running, so the measurements count on
 * the platform answering from the same object.
 */
const platform = await startStandIn(0, { db })
platform.signIn('wang')
const browser = await chromium.launch(launchOptions)
for (const rate of [1, 4]) {
  console.log(rate === 1 ? 'This machine' : 'A phone')
  console.table(await measure(rate))
}
await browser.close()
await platform.close()

async function measure(rate: number) {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  const devTools = await page.context().newCDPSession(page)
  // The processor is slowed only after the page has loaded and settled, so that loading takes
  // equally long in both rounds. The blank page in between forces a new document; a mere change of
  // hash would keep the old one, with its list of calls and `shownAt`.
  const open = async (address: string) => {
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await page.goto('about:blank')
    await page.goto(`${platform.origin}/index.html#${address}`)
    await page.waitForTimeout(1500)
    await devTools.send('Emulation.setCPUThrottlingRate', { rate })
  }

  // Has to be set again in each round, since the quiz below leaves 500 students in this room.
  enrol(201, 300)
  await open('/prepare/12/roomreport/student?roomId=201')
  const report = await measureReport(page)

  enrol(202, 1000)
  await open('/room/roomdetails/202/0?semesterId=51')
  const roster = await measureBlocking(page, async () => {
    const last = page.getByText(`学生${studentIds.at(-1)}`)
    // `count` doesn't wait, so this scrolls on until the last student's row is in the page,
    // however many steps that takes.
    while (!(await last.count())) {
      await page.mouse.wheel(0, 4000)
      await page.waitForTimeout(50)
    }
  })

  enrol(201, 500)
  await open('/activityrecord?bookId=12&semesterId=51&selectedType=随堂测验')
  const answers = await measureBlocking(page, async () => {
    await page
      .getByRole('article')
      .filter({ hasText: '线性表随堂测验' })
      .getByRole('button', { name: '批阅' })
      .click()
    await page.getByRole('tab', { name: /未提交|未完成/ }).click()
    await page.getByText(`学生${studentIds[0]}`).waitFor()
    await page.mouse.wheel(0, 20_000)
  })
  await page.close()
  return {
    'Report of 300 students, on screen': { ms: Math.round(report), goal: 150 },
    'Roster of 1000 students, longest task': { ms: Math.round(roster), goal: 50 },
    'Answers of 500 students, longest task': { ms: Math.round(answers), goal: 100 },
  }
}

/** From the answer to the first painted screen of the table; the rest follows little by little. */
async function measureReport(page: Page) {
  await page.evaluate(() => {
    let isEmptied = false
    new MutationObserver((_, observer) => {
      const isFilled = document.querySelectorAll('tbody tr').length > 15
      // The old rows are still there at first and mustn't count. With 300 rows nothing happens;
      // once 15 or fewer are left the table counts as emptied, and the next time there are 16 or
      // more it is shown.
      if (isEmptied && isFilled) {
        observer.disconnect()
        requestAnimationFrame(() => setTimeout(() => Object.assign(window, { shownAt: performance.now() })))
      }
      isEmptied ||= !isFilled
    }).observe(document, { childList: true, subtree: true })
  })
  await page.getByRole('columnheader', { name: /学号/ }).click()
  await page.waitForFunction(() => 'shownAt' in window)
  return page.evaluate(() => {
    const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // The first such call belongs to opening the page; the last one is the click's.
    const { responseEnd } = calls.filter(({ name }) => name.includes('/room/report/bystudent')).at(-1)!
    return (window as unknown as { shownAt: number }).shownAt - responseEnd
  })
}
