/**
 * How soon one can write on a paper with 20 written questions: `npx tsx bench/editors.ts`
 * This machine's speed, then that of a phone four times slower. The editor's library counts, the application's own
 * scripts are there already.
 */
import { chromium } from 'playwright'
import { createServer } from 'vite'
import { launchOptions } from '../tests/setup/browser.ts'
import type * as Paper from './editorsPage.ts'

const PORT = 3196
const QUESTIONS = 20
const vite = await createServer({ server: { port: PORT, strictPort: true, hmr: false }, logLevel: 'error' })
await vite.listen()
const browser = await chromium.launch(launchOptions)

await measure(1) // the server prepares its scripts at the first visit
for (const rate of [1, 4]) {
  console.log(rate === 1 ? 'This machine' : 'A phone')
  console.table(await measure(rate))
}
await browser.close()
await vite.close()

async function measure(rate: number) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.route('**/blank', route => route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }))
  await page.addInitScript('globalThis.__name = work => work') // tsx puts it into the code below
  await page.goto(`http://localhost:${PORT}/blank`)
  const devTools = await page.context().newCDPSession(page)
  const readHeap = async () => {
    await devTools.send('HeapProfiler.collectGarbage')
    return (await devTools.send('Runtime.getHeapUsage')).usedSize / 1_000_000
  }
  await page.evaluate(() => import('/bench/editorsPage.ts' as string))
  await devTools.send('Emulation.setCPUThrottlingRate', { rate })
  const heapBefore = await readHeap()
  const times = await page.evaluate(answerAll, QUESTIONS)
  const heap = (await readHeap()) - heapBefore
  await page.close()
  return { ...times, 'all of them in memory, MB': Math.round(heap) }
}

/** Runs in the page. Writes into each answer as soon as that is possible. */
async function answerAll(questionCount: number) {
  const { showPaper } = (await import('/bench/editorsPage.ts' as string)) as typeof Paper
  const ready = new Set<number>()
  const startedAt = performance.now()
  showPaper(questionCount, question => ready.add(question))

  const times: number[] = []
  const questions = [...document.querySelectorAll('section')]
  for (const [index, question] of questions.entries()) {
    const askedAt = index ? performance.now() : startedAt
    question.scrollIntoView()
    while (!ready.has(index)) await new Promise(requestAnimationFrame)
    const text = question.querySelector('iframe')!.contentDocument!
    text.body.focus()
    text.execCommand('insertText', false, '中序')
    if (!text.body.textContent.includes('中序')) throw new Error(`Answer ${index + 1} takes no text`)
    times.push(performance.now() - askedAt)
  }
  const [first, ...others] = times.map(Math.round) as [number, ...number[]]
  return {
    'first answer takes text, ms': first,
    'the next ones when scrolled to, at most, ms': Math.max(...others),
  }
}
