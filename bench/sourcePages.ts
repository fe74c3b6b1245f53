import { chromium } from 'playwright'
import { createServer } from 'vite'
import { launchOptions } from '../tests/setup/browser.ts'

/** Empty pages of a phone's size that can import parts of the source, to measure them by themselves. */
export async function startSourcePages() {
  const vite = await createServer({ server: { port: 3196, hmr: false }, logLevel: 'error' })
  await vite.listen()
  const browser = await chromium.launch(launchOptions)
  return {
    async openPage() {
      const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
      await page.route('**/blank', route =>
        route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }),
      )
      await page.addInitScript('globalThis.__name = work => work') // tsx puts it into what runs in the page
      await page.goto(`${vite.resolvedUrls!.local[0]}blank`)
      return { page, devTools: await page.context().newCDPSession(page) }
    },
    async close() {
      await browser.close()
      await vite.close()
    },
  }
}
