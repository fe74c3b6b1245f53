/**
 * A live lesson on a phone four times slower than this machine: a question that comes up over a long article, a deck of
 * 150 slides, and a roll-call of 300 students. `npx tsx bench/classroom.ts`, production build. The question is also told
 * beside a page with three words, as `oldPhone.ts` explains.
 */
import { chromium } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import type { SlideConversion } from '../src/service/api/courseware.ts'
import { LONG_ARTICLE } from '../stand-in/seed/books/readTextbook.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'
import { seedLargeClass } from './largeClass.ts'
import { measureBlocking } from './measureBlocking.ts'
import { startOldPhone } from './oldPhone.ts'

buildWhenChanged()
const { db, enrol } = seedLargeClass()
const platform = await startStandIn(0, { db })
const browser = await chromium.launch(launchOptions)
const questionMs = await measureQuestion()
const phone = await startOldPhone(platform.origin)
// A question that takes 450 ms beside a bare page of 300 ms gives 1.5 times.
console.log(
  `A question, beside a bare page: ${(questionMs / (await phone.measureBarePage())).toFixed(1)} times (goal: 1)`,
)
// Closed before the other measurements, so that it takes no processor time from them.
await phone.close()
// The values are worked out from top to bottom, each awaited before the next starts, so the
// measurements never run at the same time.
console.table({
  'A question is readable after its answer': { ms: Math.round(questionMs), goal: 300 },
  'Scrolling 150 slides, longest task': { ms: Math.round(await measureSlides()), goal: 50 },
  'Rolling 300 students, longest task': { ms: Math.round(await measureRollcall()), goal: 50 },
})
await browser.close()
await platform.close()

/**
 * Signing in comes before the page exists, so its first requests are already this user's. The
 * processor is slowed only after three seconds, when loading is over.
 */
async function open(userName: string, address: string) {
  platform.signIn(userName)
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(`${platform.origin}/m/index.html#${address}`)
  await page.waitForTimeout(3000)
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return page
}

async function measureQuestion() {
  const page = await open('lin', `/reader/12/read/${LONG_ARTICLE}`)
  // Planted before the question is published, so that its first choice can't appear unseen. The
  // time is taken after the frame that shows it.
  await page.evaluate(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('.q-dialog [role="radio"]')) return
      observer.disconnect()
      requestAnimationFrame(() => setTimeout(() => Object.assign(window, { readableAt: performance.now() })))
    }).observe(document, { childList: true, subtree: true })
  })
  const question = { bookId: 12, semesterId: 51, roomIds: [201], isPublish: true, type: 'Question' }
  // Sent as the teacher by name, while the open page remains the student's.
  await platform.callAs('wang', 'POST', '/teaching', {
    ...question,
    name: '插入',
    questionId: 1,
    duration: 600,
  })
  await page.getByRole('button', { name: '去完成' }).click()
  await page.waitForFunction(() => 'readableAt' in window)
  const waited = await page.evaluate(() => {
    const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // The digits leave out calls to `/teaching` without a number, and the last match is the one
    // that brought the question.
    const { responseEnd } = calls.filter(({ name }) => /\/teaching\/\d+/.test(name)).at(-1)!
    return (window as unknown as { readableAt: number }).readableAt - responseEnd
  })
  await page.close()
  return waited
}

async function measureSlides() {
  // The lesson has to exist first, because its id goes into the address of the page below.
  const { id } = await platform.callAs('wang', 'POST', '/classroom/begin', {
    coursewareId: 1,
    roomIds: [201],
  })
  const deck = (await platform.callAs(
    'wang',
    'GET',
    '/courseware/imagelist?coursewareId=1&convert=false',
  )) as unknown as SlideConversion
  // Repeats the deck's own slides until there are 150: with a deck of 4, slide 149 would be a copy
  // of slide 1. The deck must have at least one.
  const slideItems = Array.from({ length: 150 }, (_, n) => deck.slideItems![n % deck.slideItems!.length]!)
  // Has to be set before the page opens, or the page would be given the short deck.
  platform.answer('/courseware/imagelist', { ...deck, slideItems })
  const page = await open('wang', `/classppt/1?state=class&classroomId=${id}`)
  const action = JSON.stringify({ type: 'PLAY_PPT', metadata: { play: true } })
  // Comes after `open` with its three seconds, which give the page time to connect to the hub; a
  // page that isn't connected yet wouldn't hear it.
  platform.hubs.push(({ hub }) => hub.endsWith('controlhub'), 'ReceiveAction', action)
  // Counted from 0, so this is the last of 150. It lies far below the screen, so being in the page
  // is enough.
  await page.locator('.slide').nth(149).waitFor({ state: 'attached' })
  const longest = await measureBlocking(page, async () => {
    // Forty steps of 1000 pixels, 50 ms apart, make 40,000 pixels in at least two seconds.
    for (let n = 0; n < 40; n++) {
      await page.mouse.move(195, 600)
      await page.mouse.wheel(0, 1000)
      await page.waitForTimeout(50)
    }
  })
  await page.close()
  return longest
}

async function measureRollcall() {
  // Done only now, so that the question and the slides before it meet the room with its usual
  // students.
  enrol(201, 300)
  const page = await open('wang', '/rollcall?bookId=12&semesterId=51')
  await page.getByText('软件工程1班', { exact: true }).click()
  await page.getByRole('button', { name: '开始点名' }).click()
  await page.getByRole('button', { name: '随机点名' }).waitFor()
  const longest = await measureBlocking(page, async () => {
    await page.getByRole('button', { name: '随机点名' }).click()
    // The roll goes on after the click, and its tasks count only while this waits.
    await page.waitForTimeout(3000)
  })
  await page.close()
  return longest
}
