import { readFileSync } from 'node:fs'
import type Axe from 'axe-core'
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { walkThrough } from './setup/allScreens.ts'
import { desktop, visit } from './setup/visit.ts'

const script = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')
declare const axe: typeof Axe

/** What is wrong with the page, or with the dialog that covers it. */
async function scan(page: Page) {
  const { violations } = await page.evaluate(() => {
    const dialog = [...document.querySelectorAll('[aria-modal="true"]')].at(-1)
    const off = { enabled: false }
    return axe.run(
      { include: dialog ?? document, exclude: ['iframe', '.q-notification'] }, // notices fade
      {
        resultTypes: ['violations'],
        iframes: false,
        preload: false,
        rules: {
          'meta-viewport': off, // the page's own controls change the size of words
          // heads of pages stand between the bar and the main part, and lists of links have no names
          region: off,
          'landmark-unique': off,
          'landmark-no-duplicate-banner': off,
          // nobody hears the page behind a dialog
          'landmark-no-duplicate-main': { enabled: !dialog },
          'landmark-no-duplicate-contentinfo': { enabled: !dialog },
        },
      },
    )
  })
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(({ target, html }) => `${id}: ${target.join(' ')} ${html.slice(0, 200)}`),
  )
}

test.each(['phone', 'desktop'] as const)(
  'every screen can be used by keyboard and by ear on a %s',
  async device => {
    const faults: string[] = []
    const prepare = (page: Page) => page.addInitScript(script)
    const look = async (page: Page, screen: string) =>
      faults.push(...(await scan(page)).map(fault => `${screen}: ${fault}`))
    const unseen = await walkThrough({ device, prepare, look })
    expect({ faults, unseen }).toEqual({ faults: [], unseen: [] })
  },
  300_000,
)

test('the assistant’s own page can be, too', async () => {
  const page = await visit('/ai-chat/index.html#/lumex/ai-chat', {
    as: 'wang',
    device: desktop,
    prepare: page => page.addInitScript(script),
  })
  await page.getByText('第三章讲义审校').waitFor()
  expect(await scan(page)).toEqual([])
})
