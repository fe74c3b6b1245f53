/** How fast the mind map of a large book opens and follows an edit: `npx tsx bench/mindMap.ts` */
import { chromium } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'

const CHAPTERS = 20

buildWhenChanged()
const platform = await startStandIn()
const browser = await chromium.launch(launchOptions)

/** Opens the first map of a book with so many headings, or a stored one of which all shows, and adds a node to it. */
async function measure(headingCount: number, isStored = false) {
  platform.signIn('lin')
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 } })
  const page = await context.newPage()
  await page.route('**/book/contents?id=12', async route => {
    const answer = await route.fetch()
    const book = (await answer.json()) as object
    // The chapters share this one list, so heading ids repeat from chapter to chapter. For 300
    // headings it has 300 / 20 = 15 entries: ranks 0, 5 and 10 are H2, the other 12 are H3.
    const structure = Array.from({ length: headingCount / CHAPTERS }, (_, rank) => ({
      id: `h${rank}`,
      tagName: rank % 5 ? 'H3' : 'H2',
      text: `第${rank + 1}个小标题`,
      rank,
    }))
    const contents = Array.from({ length: CHAPTERS }, (_, rank) => ({
      id: 9000 + rank,
      name: `第${rank + 1}章`,
      rank,
      structure,
    }))
    await route.fulfill({ response: answer, json: { ...book, contents } })
  })
  const nodes = Array.from({ length: CHAPTERS }, (_, chapter) => ({
    data: { text: `第${chapter + 1}章` },
    children: Array.from({ length: headingCount / CHAPTERS }, (_, rank) => ({
      data: { text: `第${rank + 1}条：${'线性表里每个元素都有自己的位置，'.repeat(3)}` },
    })),
  }))
  const raw = JSON.stringify({ root: { data: { text: '复习' }, children: nodes } })
  if (isStored) platform.db.mindMaps.push({ id: 99, userId: 5, bookId: 12, raw, noteIds: '[]' })
  await page.goto(`${platform.origin}/index.html#/reader/12/notebook`)
  const open = page.getByRole('button', { name: '思维导图', exact: true })
  await open.click()
  await page.locator('.smm-node').first().waitFor() // the engine has loaded by now
  await page.locator('.map-toolbar').getByRole('button', { name: '关闭' }).click()
  // The first map must be gone before the clock starts, or the wait for `.smm-node` would end at
  // once on its old nodes.
  await page.locator('.editContainer').waitFor({ state: 'detached' })
  // The start is kept in the page, so both readings come from the same clock; `action` must not
  // load another document, which would lose it.
  const countAfter = (selector: string, action: () => Promise<unknown>) =>
    page
      .evaluate(() => void Object.assign(window, { startedAt: performance.now() }))
      .then(action)
      .then(() => page.waitForSelector(selector))
      .then(() =>
        page.evaluate(() => performance.now() - (window as unknown as { startedAt: number }).startedAt),
      )
  const openMs = await countAfter('.smm-node', () => open.click())
  await page.locator('.smm-node').first().click()
  await page.waitForTimeout(500)
  const editMs = await countAfter('.smm-node-edit-wrap', () => page.keyboard.press('Tab'))
  await context.close()
  return { openMs, editMs }
}

for (const [what, count, isStored] of [
  ['headings', 300, false],
  ['headings', 1100, false],
  ['stored nodes', 800, true],
] as const) {
  platform.reset()
  const { openMs, editMs } = await measure(count, isStored)
  console.log(
    `${count} ${what}: shown after ${Math.round(openMs)} ms, a new node after ${Math.round(editMs)} ms`,
  )
}
await browser.close()
await platform.close()
