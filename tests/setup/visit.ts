import { chromium, devices, type BrowserContextOptions, type Page } from 'playwright'
import { afterAll, beforeEach, onTestFinished } from 'vitest'
import { startStandIn } from '../../stand-in/startStandIn.ts'
import { launchOptions } from './browser.ts'

/** The platform with the built application, as at its first start for each test. */
export const server = await startStandIn()
const browser = await chromium.launch(launchOptions)
beforeEach(() => server.reset())
afterAll(async () => {
  await browser.close()
  await server.close()
})

export const phone = devices['Pixel 5']
export const desktop = { viewport: { width: 1440, height: 900 } }

interface Visit {
  /** Who is signed in: lin studies, wang teaches (stand-in/seed/accounts.ts). Nobody unless it is said. */
  as?: string
  device?: BrowserContextOptions
  /** For what has to happen before the page loads. */
  prepare?: (page: Page) => unknown
}

/** Opens an address of the site in a browser of its own, a phone's unless it is said. */
export async function visit(address: string, { as: userName, device = phone, prepare }: Visit = {}) {
  if (userName) server.signIn(userName)
  const context = await browser.newContext({ locale: 'zh-CN', ...device })
  onTestFinished(() => context.close())
  const page = await context.newPage()
  await prepare?.(page)
  await page.goto(server.origin + address)
  return page
}
