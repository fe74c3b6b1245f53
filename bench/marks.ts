/**
 * Whether readers' marks on and beside formulas lie on the same words at the next visit: they are made on a desktop, and
 * looked for on a phone. `npx tsx bench/marks.ts article.html…`: articles in the form that authors give them.
 */
import { readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { chromium, devices, type Page } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'

const MARKS = 40

buildWhenChanged()
const platform = await startStandIn()
const browser = await chromium.launch(launchOptions)

async function openArticle(htmlBody: string, device: object) {
  const page = await (await browser.newContext(device)).newPage()
  await page.addInitScript('globalThis.__name = work => work') // tsx puts it into what runs in the page
  await page.route(/\/article\/details/, async route => {
    const response = await route.fetch()
    const article = (await response.json()) as object
    await route.fulfill({ response, json: { ...article, htmlBody } })
  })
  await page.goto(`${platform.origin}/index.html#/reader/12/read/1222`)
  await page.locator('#text-wrap [data-block-id]').first().waitFor()
  await page.waitForTimeout(500)
  await page.waitForFunction(
    () => ![...document.querySelectorAll('#text-wrap .mathjax-pending')].some(one => one.checkVisibility()),
  )
  return page
}

/** Selects a formula with the words before it, one with those behind it, or only the words behind it, in turn; `n` counts on. */
function select([n, all]: [number, number]) {
  const formulas = [...document.querySelectorAll('#text-wrap p .math-tex:not(:first-child, :last-child)')]
  const alone = formulas.filter(
    ({ previousSibling: before, nextSibling: after }) =>
      before instanceof Text && after instanceof Text && before.length > 3 && after.length > 6,
  )
  const formula = alone[Math.ceil((n * alone.length) / all)]
  if (!formula || formula.matches('[data-highlight-id]')) return false
  formula.scrollIntoView({ block: 'center' })
  const [before, after] = [formula.previousSibling as Text, formula.nextSibling as Text]
  const range = new Range()
  if (n % 3 === 0) range.setStart(before, before.length - 3)
  else if (n % 3 === 1) range.setStartBefore(formula)
  else range.setStart(after, 1)
  if (n % 3 === 0) range.setEndAfter(formula)
  else range.setEnd(after, 5)
  const selection = getSelection()!
  selection.removeAllRanges()
  selection.addRange(range)
  return true
}

/** What each mark covers, in the words and formulas of its blocks. */
function readMarks() {
  const marks: Record<string, string> = {}
  for (const block of document.querySelectorAll('#text-wrap [data-block-id]')) {
    const parts = document.createTreeWalker(block, NodeFilter.SHOW_ALL)
    let place = 0
    while (parts.nextNode()) {
      const node = parts.currentNode
      const isFormula = node instanceof Element && node.matches('.math-tex')
      if (!isFormula && (!(node instanceof Text) || node.parentElement!.closest('.math-tex'))) continue
      const id = (isFormula ? node : node.parentElement!).closest<HTMLElement>('[data-highlight-id]')?.dataset
        .highlightId
      const words = isFormula ? '∑' : node.textContent!
      if (id) marks[id] = `${marks[id] ?? ''}${(block as HTMLElement).dataset.blockId}:${place} ${words};`
      place += words.length
    }
  }
  return marks
}

async function mark(page: Page) {
  for (let n = 0; n < MARKS; n++) {
    if (!(await page.evaluate(select, [n, MARKS] as [number, number]))) continue
    const button = page.getByRole('button', { name: '高亮', exact: true })
    await button.click({ timeout: 1000 }).catch(() => {}) // already marked
    await page.waitForTimeout(50)
  }
  await page.waitForTimeout(500)
  return page.evaluate(readMarks)
}

for (const file of process.argv.slice(2)) {
  platform.reset()
  platform.db.notes.length = 0
  platform.signIn('lin')
  const html = readFileSync(file, 'utf8')
  const desktop = await openArticle(html, { viewport: { width: 1440, height: 900 } })
  const made = Object.entries(await mark(desktop))
  const phone = await openArticle(html, devices['Pixel 5'])
  const found = await phone.evaluate(readMarks)
  const moved = made.filter(([id, place]) => found[id] !== place)
  console.log(`${basename(file)}: ${made.length} marks, ${moved.length} lie elsewhere`)
  for (const [id, place] of moved) console.log(`  ${place} → ${found[id] ?? 'nowhere'}`)
}
await browser.close()
await platform.close()
