/**
 * How the article view bears a long article: 3000 blocks, 300 formulas, 12 resources, 600 marks.
 * `npx tsx bench/article.ts`: production build, this machine's speed, answers from the stand-in platform.
 */
import { chromium } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { LONG_ARTICLE } from '../stand-in/seed/books/readTextbook.ts'
import { lookUp } from '../stand-in/seed/findPassage.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'

/**
 * The ids run from mark-0 to mark-599, and `measureOpening` waits for mark-599 by name. Whoever
 * changes this number has to change those selectors too, or the wait ends at the wrong mark or not
 * at all.
 */
const MARKS = 600

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('lin')
// The marks have to be in the data before the article is first opened, as the opening is what
// times them.
markLongArticle()
const browser = await chromium.launch(launchOptions)
const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
const devTools = await page.context().newCDPSession(page)

// The order counts: scrolling and page turns work on the long article that the opening leaves on
// the screen, and the memory run comes last because it goes on to other articles.
await measureOpening()
await measureScrolling()
await measurePageTurns()
await measureMemory()

await browser.close()
await platform.close()

function print(name: string, figure: number, goal: string) {
  console.log(`${name}: ${Math.round(figure)} (goal: ${goal})`)
}

/** Underlines twelve characters in every fifth block. */
function markLongArticle() {
  // The words are cut from the block's text while the place comes from its first piece, so the two
  // offsets agree only where a block is a single piece. More than 20 characters leave room for the
  // end at 14.
  const blocks = lookUp(LONG_ARTICLE).blocks.filter(
    ({ pieces, text }) => pieces.length === 1 && text.length > 20,
  )
  // At least 600 blocks must pass the filter, or the step becomes 0 and all marks fall on one
  // block. With 3000 of them it is 5, and the last mark sits in block 2995.
  const step = Math.floor(blocks.length / MARKS)
  for (let n = 0; n < MARKS; n++) {
    const { id: blockId, text, pieces } = blocks[n * step]!
    const [startMeta, endMeta] = [2, 14].map(textOffset => ({ ...pieces[0]!.meta, textOffset }))
    const words = text.slice(2, 14)
    platform.db.notes.push({
      id: 10_000 + n,
      userId: 5,
      articleId: LONG_ARTICLE,
      createTime: '2026-12-01 08:00',
      isLocked: false,
      text: words,
      body: '',
      images: [],
      startBlockId: blockId,
      endBlockId: blockId,
      roomIds: [],
      isPublic: false,
      lineType: 'solid-line-highlight',
      color: 'pink-color-highlight',
      location: JSON.stringify({ startMeta, endMeta, text: words, id: `mark-${n}`, __isHighlightSource: {} }),
    })
  }
}

/**
 * The book's number is the article's without its last two digits: 1231 gives 12. Once the
 * application is open only the hash differs, so the document and all it holds in memory stay.
 */
function goTo(articleId: number) {
  return page.goto(`${platform.origin}/#/reader/${Math.floor(articleId / 100)}/read/${articleId}`)
}

/**
 * Observers planted before the page's own scripts note when text and marks appear. The answer with
 * the marks is held back until text and formulas are done, so that the two costs don't mix.
 */
async function measureOpening() {
  await page.addInitScript(() => {
    const figures = { readableAt: 0, markedAt: 0, longestMs: 0 }
    Object.assign(window, { figures })
    // Long tasks count only if they start after the text was readable; those of loading and the
    // first rendering are left out.
    new PerformanceObserver(list => {
      for (const { startTime, duration } of list.getEntries())
        if (figures.readableAt && startTime > figures.readableAt)
          figures.longestMs = Math.max(figures.longestMs, duration)
    }).observe({ type: 'longtask' })
    // It watches the document itself, since the body may not exist yet when this script runs.
    new MutationObserver((_, observer) => {
      // Several changes may come before the first timeout fires, and each plans its own; `||=`
      // keeps the earliest time.
      if (!figures.readableAt && document.querySelector('#text-wrap > *'))
        requestAnimationFrame(() => setTimeout(() => (figures.readableAt ||= performance.now()))) // painted
      if (!document.querySelector('[data-highlight-id="mark-599"]')) return
      observer.disconnect()
      document.body.getBoundingClientRect() // lays the text out
      figures.markedAt = performance.now()
    }).observe(document, { childList: true, subtree: true })
  })
  const releaseMarks = platform.hold('/article/highlights')
  await goTo(LONG_ARTICLE)
  // Without the second condition this would hold at once, before any text is there, because
  // nothing is pending then either.
  await page.waitForFunction(
    () => !document.querySelector('.mathjax-pending') && document.querySelector('mjx-container'),
  )
  await page.waitForTimeout(1000)
  releaseMarks()
  await page.waitForSelector('[data-highlight-id="mark-599"]', { state: 'attached' })
  // Leaves time for long tasks that follow the marks to end and be reported before the figures are
  // read.
  await page.waitForTimeout(1000)
  const { readableAt, markedAt, longestMs, answers } = await page.evaluate(() => {
    const { figures } = window as unknown as {
      figures: Record<'readableAt' | 'markedAt' | 'longestMs', number>
    }
    const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return { ...figures, answers: calls.map(({ name, responseEnd }) => ({ name, responseEnd })) }
  })
  // `responseEnd` and `performance.now()` count from the same start of the document, so they can
  // be subtracted. This takes the first call whose address contains the path.
  const answeredAt = (path: string) => answers.find(({ name }) => name.includes(path))!.responseEnd
  print('Readable after the answer, ms', readableAt - answeredAt('/article/details'), '300')
  print(
    '600 marks in their places after their answer, ms',
    markedAt - answeredAt('/article/highlights'),
    '150',
  )
  print('Longest task after the text was there, ms', longestMs, '150')
}

async function measureScrolling() {
  await browser.startTracing(page, {
    categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline.stack'],
  })
  // The wheel acts on what lies under the pointer, so that has to be over the text first.
  await page.mouse.move(700, 400)
  for (let n = 0; n < 100; n++) await page.mouse.wheel(0, 400)
  await page.waitForTimeout(300)
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as {
    traceEvents: { name: string; args: { beginData?: { stackTrace?: unknown } } }[]
  }
  // A layout event carries a stack only when a script asked for the layout; those the browser does
  // by itself for a frame have none.
  const forced = traceEvents.filter(({ name, args }) => name === 'Layout' && args.beginData?.stackTrace)
  print('Forced layouts in 100 scroll events', forced.length, '0')
}

/** From the key to the page that is painted. */
async function measurePageTurns() {
  await page.getByTitle('专注模式').click()
  await page.getByLabel('专注模式').click()
  await page.getByRole('button', { name: '下一页' }).waitFor()
  await page.waitForTimeout(1000) // the columns are laid out
  await page.evaluate(() => {
    const turns: number[] = []
    Object.assign(window, { turns })
    // The event's `timeStamp` is when the key was pressed, so time spent waiting for a busy page
    // counts too.
    addEventListener('keydown', ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => turns.push(performance.now() - timeStamp))),
    )
  })
  for (let n = 0; n < 10; n++) {
    await page.keyboard.press('ArrowRight')
    await page.waitForTimeout(300)
  }
  const turns = await page.evaluate(() => (window as unknown as { turns: number[] }).turns)
  print('Slowest of ten page turns, ms', Math.max(...turns), '50')
  await page.getByRole('button', { name: '退出' }).click()
}

/** Held by scripts and the page after going through some articles, in MB. */
async function measureMemory() {
  // Both readings end on the same article, which keeps them comparable: the fifth visit has index
  // 4 and the forty-fifth index 44, and both leave remainder 0, so 1231 is open each time.
  const articles = [1231, 1232, 1233, 1234]
  const read = async (count: number) => {
    for (let n = 0; n < count; n++) {
      const articleId = articles[n % articles.length]!
      await goTo(articleId)
      const isShown = (title: string) => document.querySelector('#text-wrap h1')?.textContent === title
      // A change of hash resolves before the new article is drawn, hence the wait for its own
      // heading.
      await page.waitForFunction(isShown, lookUp(articleId).name)
      await page.waitForTimeout(300) // pictures, formulas and cards
    }
    await page.waitForTimeout(1500)
    // Without this the figure would include objects that nothing holds any more.
    await devTools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devTools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value
  }
  await devTools.send('Performance.enable')
  const before = await read(5)
  const after = await read(45)
  print('Memory after 50 articles compared with 5, %', (100 * after) / before, 'at most 110')
}
