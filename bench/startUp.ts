/**
 * How long a visitor waits for the store home, and from "去学习" for a book's text: `npx tsx bench/startUp.ts [runs]`
 * Production build on an old phone; `oldPhone.ts` says beside what the times stand.
 */
import type { Page } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { readFirstPaint, startOldPhone } from './oldPhone.ts'

const runs = Number(process.argv[2] ?? 9)

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('lin')
const phone = await startOldPhone(platform.origin)

console.table(await phone.compare(runs, async () => ({ ...(await openHome()), ...(await openText()) })))
console.table(await phone.visit(weighFiles))
await phone.close()
await platform.close()

function openHome() {
  return phone.visit(async page => {
    await page.addInitScript(() => {
      const tasks: PerformanceEntry[] = []
      Object.assign(window, { tasks })
      new PerformanceObserver(list => tasks.push(...list.getEntries())).observe({ type: 'longtask' })
    })
    await page.goto(`${phone.origin}/m/index.html`)
    const paint = await readFirstPaint(page)
    const longest = await page.evaluate(paint => {
      const { tasks } = window as unknown as { tasks: PerformanceEntry[] }
      return Math.max(
        0,
        ...tasks.filter(({ startTime }) => startTime < paint).map(({ duration }) => duration),
      )
    }, paint)
    return { 'Store home, first paint (goal: 2.5)': paint, 'Longest task until then (goal: 0.6)': longest }
  })
}

/** The book's page has just opened: nothing of the reader has been loaded ahead. */
function openText() {
  return phone.visit(async page => {
    await page.goto(`${phone.origin}/m/index.html#/vizuDive/details/12`)
    const button = page.getByText('去学习').first()
    await button.waitFor()
    await page.evaluate(() => {
      addEventListener('click', ({ timeStamp }) => Object.assign(window, { tappedAt: timeStamp }), {
        capture: true,
        once: true,
      })
      // the browser itself tells when it has drawn them: a timer would wait for whatever else the page still does
      new PerformanceObserver(list => {
        const [first] = list.getEntries() as (PerformanceEntry & { renderTime: number })[]
        Object.assign(window, { readableAt: first!.renderTime })
      }).observe({ type: 'element' })
      new MutationObserver(() =>
        document
          .querySelectorAll('#text-wrap > *')
          .forEach(block => block.setAttribute('elementtiming', 'text')),
      ).observe(document, { childList: true, subtree: true })
    })
    await button.click()
    await page.waitForFunction(() => 'readableAt' in window)
    const waited = await page.evaluate(() => {
      const { readableAt, tappedAt } = window as unknown as Record<'readableAt' | 'tappedAt', number>
      return readableAt - tappedAt
    })
    return { '去学习 until the text can be read (goal: 2.7)': waited }
  })
}

/** What the store home can't start without, gzipped. */
async function weighFiles(page: Page) {
  await page.goto(`${phone.origin}/m/index.html`)
  await readFirstPaint(page)
  const files = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).map(
      ({ name, encodedBodySize }) => ({ name, bytes: encodedBodySize }),
    ),
  )
  const weigh = (ending: string) =>
    Math.round(files.reduce((sum, { name, bytes }) => sum + (name.endsWith(ending) ? bytes : 0), 0) / 1000)
  return { 'Scripts, kB (goal: 140)': weigh('.js'), 'Style sheets, kB (goal: 30)': weigh('.css') }
}
