/**
 * What teachers open for a whole class or book: the publishing list of a book with 500 tasks.
 * `npx tsx bench/teaching.ts`: production build, this machine's speed, then that of a phone four times slower.
 */
import { chromium } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import type { TaskTree, TreeTask } from '../src/service/api/tasks.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'
import { measureBlocking } from './measureBlocking.ts'

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('wang')
const browser = await chromium.launch(launchOptions)
for (const rate of [1, 4]) {
  console.log(rate === 1 ? 'This machine' : 'A phone')
  console.table(await measurePublishing(rate))
}
await browser.close()
await platform.close()

/** Five chapters of five articles with 20 tasks each. */
function makeTree(): TaskTree {
  const range = (length: number) => Array.from({ length }, (_, n) => n + 1)
  return range(5).map(chapter => ({
    id: 1200 + 10 * chapter,
    name: `第${chapter}章`,
    children: range(5).map(section => {
      // Chapter 3, section 1 gives 1200 + 30 + 1 = 1231, the article that is opened below; its
      // tasks are 123101 to 123120. Of the 20, those with n = 5, 10, 15 and 20 are exams, and the
      // six whose n divides by 3 are unpublished.
      const articleId = 1200 + 10 * chapter + section
      const children = range(20).map((n): TreeTask => ({
        id: articleId * 100 + n,
        articleId,
        taskType: n % 5 ? 'work' : 'exam',
        name: `${chapter}.${section}的第${n}个任务`,
        isPublished: n % 3 > 0,
        startTime: '2099-03-05T08:00:00',
        endTime: '2099-03-05T09:30:00',
        studentCount: 300,
        studentCompleteCount: n,
      }))
      return { id: articleId, name: `${chapter}.${section}节`, children }
    }),
  }))
}

async function measurePublishing(rate: number) {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  platform.answer('/task/listofbook', makeTree())
  await page.goto(`${platform.origin}/index.html#/prepare/12/read/1231`)
  await page.getByText('后进先出').first().waitFor()
  await page.waitForTimeout(1000)
  const devTools = await page.context().newCDPSession(page)
  // Comes after the page has loaded and settled, so only the three actions are slowed.
  await devTools.send('Emulation.setCPUThrottlingRate', { rate })
  const list = page.locator('.teach-task')
  const open = () => page.getByRole('button', { name: '互动教学' }).click()
  // The properties are worked out from top to bottom, and each action needs the list as the one
  // before left it. Every call collects tasks in an array of its own, so the figures don't mix.
  const figures = {
    'Opening the list': await measureBlocking(page, async () => {
      platform.answer('/task/listofbook', makeTree())
      await open()
      await list.getByText('3.1的第20个任务').waitFor()
    }),
    'Unfolding an article': await measureBlocking(page, () =>
      list.getByRole('button', { name: '3.2' }).first().click(),
    ),
    'Publishing a chapter': await measureBlocking(page, async () => {
      platform.answer('/task/hasScore', [])
      platform.answer('/task/publishbytask', null)
      await list.getByRole('checkbox', { name: '发布第3章' }).click()
      await page.getByText('发布成功！').waitFor()
    }),
  }
  await page.close()
  return Object.fromEntries(
    Object.entries(figures).map(([name, ms]) => [name, { 'longest task, ms': Math.round(ms), goal: 100 }]),
  )
}
