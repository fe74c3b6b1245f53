/**
 * How long readers' marks take on a long article: 3000 blocks, 300 formulas, 600 marks.
 * `npx tsx bench/highlights.ts`: this machine's speed, then that of a phone four times slower.
 */
import type * as Engine from '../src/article/highlight/engine.ts'
import type * as TabStops from '../src/article/highlight/tabStops.ts'
import { LONG_ARTICLE, readArticle } from '../stand-in/seed/books/readTextbook.ts'
import { startSourcePages } from './sourcePages.ts'

const pages = await startSourcePages()
const { page, devTools } = await pages.openPage()

const html = readArticle(LONG_ARTICLE)!.blocks.map(block => block.html)
// Both rounds run in the same page, so `measure` has to leave nothing of its text behind.
for (const rate of [1, 4]) {
  await devTools.send('Emulation.setCPUThrottlingRate', { rate })
  console.log(rate === 1 ? 'This machine, ms' : 'A phone, ms')
  console.table(await page.evaluate(measure, html.join('\n')))
}
await pages.close()

/** Runs in the page. */
async function measure(html: string) {
  const load = (path: string): Promise<unknown> => import(path)
  for (const path of ['ui/tokens', 'article/content/article', 'article/highlight/highlight'])
    await load(`/src/${path}.css`)
  const { HighlightEngine } = (await load('/src/article/highlight/engine.ts')) as typeof Engine
  const { placeTabStops } = (await load('/src/article/highlight/tabStops.ts')) as typeof TabStops
  const text = document.body.appendChild(document.createElement('div'))
  text.id = 'text-wrap'
  text.className = 'editor-content-body'
  text.innerHTML = html
  // Reading `offsetHeight` makes the browser finish its layout. The first reading clears what
  // earlier work left over; the last one puts the layout that `work` caused into a figure of its
  // own.
  const time = (work: () => void) => {
    void text.offsetHeight
    const startedAt = performance.now()
    work()
    const doneAt = performance.now()
    void text.offsetHeight
    return { script: Math.round(doneAt - startedAt), layout: Math.round(performance.now() - doneAt) }
  }

  const engine = new HighlightEngine(text, () => {})
  // More than 30 characters, because the moved places below reach up to 27.
  const blocks = [...text.querySelectorAll<HTMLElement>('p[data-block-id]')].filter(
    ({ textContent }) => textContent.length > 30,
  )
  const step = Math.floor(blocks.length / 600)
  const marks = Array.from({ length: 600 }, (_, n) => {
    const { dataset, textContent } = blocks[n * step]!
    const place = { blockId: dataset.blockId!, parentTagName: 'P', parentIndex: -2 }
    // Lengths vary from 20 characters down to 11: mark-13 starts at 3 and takes 17.
    const [start, end] = [n % 10, 20]
    return {
      source: {
        startMeta: { ...place, textOffset: start },
        endMeta: { ...place, textOffset: end },
        text: textContent.slice(start, end),
        id: `mark-${n}`,
        extra: 'note',
      },
      classes: ['yellow-color-highlight', 'bg-line-highlight'],
    }
  })
  // Each place moves by 7 while the text and the id stay: mark-13 now says 10 to 27, but its words
  // still stand at 3 to 20. The place alone therefore no longer leads to the right words.
  const drifted = marks.map(({ source, classes }) => {
    const [startMeta, endMeta] = [source.startMeta, source.endMeta].map(meta => ({
      ...meta,
      textOffset: meta.textOffset + 7,
    }))
    return { classes, source: { ...source, startMeta: startMeta!, endMeta: endMeta! } }
  })

  // The order counts, as each step starts from what the one before has left. The moved marks are
  // drawn on an empty text, then mark-0 is taken off and put back while 599 stay.
  const figures = {
    'all drawn': time(() => engine.showOnly(marks)),
    'all reached by keyboard': time(() => placeTabStops(engine)),
    'all taken off': time(() => engine.showOnly([])),
    'all drawn, with places that have moved': time(() => engine.showOnly(drifted)),
    'one taken off': time(() => engine.showOnly(drifted.slice(1))),
    'one added': time(() => engine.showOnly(drifted)),
  }
  // Marks that were dropped on the way would make the figures look better than they are, so a
  // wrong number ends the run.
  if (engine.marks.size !== 600) throw new Error(`${engine.marks.size} marks are there`)
  text.remove()
  return figures
}
