/**
 * How long a visitor waits for the store home, and from "去学习" for a book's text: `npx tsx bench/startUp.ts [runs]`
 * Production build on an old phone; `oldPhone.ts` says beside what the times stand.
 */
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { readFirstPaint, startOldPhone } from './oldPhone.ts'

/**
 * Compares two waits of a phone's visitor with the first paint of a bare page, then weighs the
 * files that the start page names. In every run `compare` opens the bare page, the store home and
 * a book's text, each in a fresh browser context, so nothing is cached from one to the next.
 * Observers inside the pages note the moments, and the functions here return plain milliseconds,
 * which `compare` turns into multiples. The weighing reads `dist`, so the build has to come first.
 */
const runs = Number(process.argv[2] ?? 9)

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('lin')
const phone = await startOldPhone(platform.origin)

console.table(await phone.compare(runs, async () => ({ ...(await openHome()), ...(await openText()) })))
console.table(weighFiles())
await phone.close()
await platform.close()

function openHome() {
  return phone.visit(async page => {
    await page.addInitScript(() => {
      const tasks: PerformanceEntry[] = []
      new PerformanceObserver(list => tasks.push(...list.getEntries())).observe({ type: 'longtask' })
      // The order of these two keys matters: the values are read back by position below. 0 means
      // not seen yet.
      const seen = { '.store-head': 0, '.cover-card img': 0 }
      Object.assign(window, { tasks, seen })
      new MutationObserver(() => {
        for (const part of Object.keys(seen) as (keyof typeof seen)[])
          if (!seen[part] && document.querySelector(part))
            requestAnimationFrame(() => setTimeout(() => (seen[part] ||= performance.now()))) // painted
      }).observe(document, { childList: true, subtree: true })
    })
    await page.goto(`${phone.origin}/m/index.html`)
    const firstPaint = await readFirstPaint(page)
    const [drawn, withBooks, longestTask] = await page
      .waitForFunction(() => {
        const { tasks, seen } = window as unknown as { tasks: PerformanceEntry[]; seen: object }
        const [drawn = 0, withBooks = 0] = Object.values(seen) as number[]
        const durations = tasks.filter(task => task.startTime < drawn).map(task => task.duration)
        // As long as the books are missing this is 0 and the wait goes on; the list ends it. With
        // the head drawn at 2100 ms, a long task that starts at 2050 counts in full, one from 2200
        // doesn't.
        return withBooks && [drawn, withBooks, Math.max(0, ...durations)]
      })
      .then(found => found.jsonValue() as Promise<[number, number, number]>)
    return {
      'Store home, first paint (goal: 2.5)': firstPaint,
      'Store home, drawn by the application': drawn,
      'Longest task until then (goal: 0.6)': longestTask,
      'Store home, with its books': withBooks,
    }
  })
}

/** The book's page has just opened: nothing of the reader has been loaded ahead. */
function openText() {
  return phone.visit(async page => {
    await page.goto(`${phone.origin}/m/index.html#/vizuDive/details/12`)
    const button = page.getByText('去学习').first()
    await button.waitFor()
    await page.evaluate(() => {
      // Listens in the capture phase, so the tap is noted before the button's own handlers run.
      // Its time stamp is when the tap happened, on the same clock as `renderTime`.
      addEventListener('click', ({ timeStamp }) => Object.assign(window, { tappedAt: timeStamp }), {
        capture: true,
        once: true,
      })
      // the browser itself tells when it has drawn them: a timer would wait for whatever else the page still does
      new PerformanceObserver(list => {
        const [first] = list.getEntries() as (PerformanceEntry & { renderTime: number })[]
        Object.assign(window, { readableAt: first!.renderTime })
      }).observe({ type: 'element' })
      // Only elements that bear the attribute are reported, and they need it before they are
      // painted. Mutation callbacks run before the next paint, so new blocks get it in time.
      // Setting it doesn't call the observer again, which watches only children.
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

/** What the page can't start without, gzipped. */
function weighFiles() {
  // Only files named in the HTML count, not those that scripts load later. Without a match both
  // sums are 0.
  const files = readFileSync('dist/index.html', 'utf8').match(/assets\/[\w-]+\.(js|css)/g) ?? []
  const weigh = (ending: string) =>
    files
      .filter(file => file.endsWith(ending))
      .reduce((sum, file) => sum + gzipSync(readFileSync(`dist/${file}`)).length, 0)
  return {
    'Scripts, kB (goal: 140)': Math.round(weigh('.js') / 1000),
    'Style sheets, kB (goal: 30)': Math.round(weigh('.css') / 1000),
  }
}
