/**
 * How soon one can write on a paper with 20 written questions: `npx tsx bench/editors.ts`
 * This machine's speed, then that of a phone four times slower. The editor's library counts, the application's own
 * scripts are there already.
 */
import type * as Paper from './editorsPage.ts'
import { startSourcePages } from './sourcePages.ts'

const QUESTIONS = 20
const pages = await startSourcePages()

await measure(1) // the server prepares its scripts at the first visit
for (const rate of [1, 4]) {
  console.log(rate === 1 ? 'This machine' : 'A phone')
  console.table(await measure(rate))
}
await pages.close()

async function measure(rate: number) {
  const { page, devTools } = await pages.openPage()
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
