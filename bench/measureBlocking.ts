import type { Page } from 'playwright'

/** The longest time for which the page didn't answer during some work, ms. Below 50 it doesn't count. */
export async function measureBlocking(page: Page, work: () => Promise<unknown>) {
  await page.evaluate(() => {
    const tasks: number[] = []
    Object.assign(window, { tasks })
    new PerformanceObserver(list => tasks.push(...list.getEntries().map(one => one.duration))).observe({
      type: 'longtask',
    })
  })
  await work()
  await page.waitForTimeout(1000)
  return page.evaluate(() => Math.max(0, ...(window as unknown as { tasks: number[] }).tasks))
}
