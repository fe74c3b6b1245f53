/**
 * What a long article costs until all of it stands in the page, clean and laid out, beside the browser's own `innerHTML`
 * for the same text: 3000 blocks, 300 formulas. `npx tsx bench/longText.ts [runs]`
 * The processor's time counts, so that it doesn't matter what else the machine does.
 */
import type * as WriteText from '../src/article/view/writeText.ts'
import { LONG_ARTICLE, readArticle } from '../stand-in/seed/books/readTextbook.ts'
import { startSourcePages } from './sourcePages.ts'

const runs = Number(process.argv[2] ?? 15)
const pages = await startSourcePages()
const { page, devTools } = await pages.openPage()
await devTools.send('Performance.enable')

const { blocks } = readArticle(LONG_ARTICLE)!
await page.evaluate(prepare, blocks.map(block => block.html).join('\n'))
type Way = 'innerHTML' | 'writeText'
const figures: Record<Way, { waited: number; worked: number }[]> = { innerHTML: [], writeText: [] }
for (let run = 0; run < runs; run++)
  for (const way of ['innerHTML', 'writeText'] as const) figures[way].push(await measure(way))
const compare = (figure: 'waited' | 'worked') => {
  const [own, ours] = [figures.innerHTML, figures.writeText].map(
    found => found.map(one => one[figure]).sort((a, b) => a - b)[runs >> 1]!,
  ) as [number, number]
  return { innerHTML: Math.round(own), ours: Math.round(ours), 'times (goal: 1.5)': (ours / own).toFixed(2) }
}
console.table({ 'until laid out, ms': compare('waited'), 'work until painted, ms': compare('worked') })
await pages.close()

async function measure(way: Way) {
  const readTime = async () => {
    const { metrics } = await devTools.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'ThreadTime')!.value
  }
  await devTools.send('HeapProfiler.collectGarbage')
  const before = await readTime()
  const waited = await page.evaluate(write, way)
  const worked = (await readTime()) - before
  await page.evaluate(() => document.querySelector('.editor-content-body')!.remove())
  return { waited, worked }
}

/** Runs in the page, as the next does. */
async function prepare(html: string) {
  const load = (path: string): Promise<unknown> => import(path)
  for (const path of ['ui/tokens', 'article/content/article']) await load(`/src/${path}.css`)
  Object.assign(window, { html, ...((await load('/src/article/view/writeText.ts')) as typeof WriteText) })
}

async function write(way: Way) {
  const { html, writeText } = window as unknown as typeof WriteText & { html: string }
  const text = document.body.appendChild(document.createElement('div'))
  text.className = 'editor-content-body'
  const startedAt = performance.now()
  if (way === 'innerHTML') text.innerHTML = html
  else await writeText(text, html, undefined, new AbortController().signal)
  text.getBoundingClientRect() // lays it out
  const waited = performance.now() - startedAt
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))) // painted
  return waited
}
