import { resolve } from 'node:path'
import type { BrowserCommand } from 'vitest/node'

/** Takes a picture of the window as a user sees it, with its dialogs and fixed bars. */
export const photograph: BrowserCommand<[path: string]> = async ({ page, frame }, path) => {
  const clip = (await (await (await frame()).frameElement()).boundingBox())!
  await page.screenshot({ path: resolve(path), clip, animations: 'disabled' })
}
