import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { desktop, server, visit } from './setup/visit.ts'

const notebook = '/index.html#/reader/12/notebook'

async function openMap(page: Page) {
  await page.getByRole('button', { name: '思维导图', exact: true }).click()
  const node = (text: string) => page.locator('.smm-node', { hasText: text }).first()
  return {
    page,
    node,
    async add(text: string) {
      await node('线性表').click()
      await page.keyboard.press('Tab')
      await page.locator('.smm-node-edit-wrap').waitFor()
      await page.keyboard.type(text)
    },
    async close() {
      await page.locator('.map-toolbar').getByRole('button', { name: '关闭' }).click()
      await page.locator('.editContainer').waitFor({ state: 'detached' })
    },
  }
}
const readStored = () => server.db.mindMaps.find(map => map.userId === 5 && map.bookId === 12)!

test('a mind map’s edits outlive their page, and no page replaces what another has saved unasked', async () => {
  const page = await visit(notebook, { as: 'lin', device: desktop })
  const openTab = async () => {
    const tab = await page.context().newPage()
    await tab.goto(server.origin + notebook)
    return openMap(tab)
  }
  const [first, second] = [await openMap(page), await openTab()]
  await second.node('线性表').waitFor()
  await first.add('先连后断')
  await first.close()
  await second.close() // nothing was changed there
  expect(readStored().raw.includes('先连后断')).toBe(true)

  const third = await openTab()
  await third.add('还没存')
  await third.page.evaluate(() => dispatchEvent(new Event('pagehide')))
  await third.page.close()
  const fourth = await openTab()
  await fourth.node('还没存').waitFor()
  await fourth.page.close()

  readStored().raw = readStored().raw.replace('先连后断', '别处写的')
  const fifth = await openTab()
  await fifth.page.getByText('保留哪一份思维导图？').waitFor()
  await fifth.page.getByRole('button', { name: '以后再选' }).click()
  await fifth.node('还没存').waitFor()
  await fifth.page.getByRole('button', { name: '保存', exact: true }).click()
  await fifth.page.getByText('别处保存的那一份').click()
  await fifth.page.getByRole('button', { name: '确认' }).click()
  await fifth.node('别处写的').waitFor()
  await fifth.close()
  expect(readStored().raw.includes('还没存')).toBe(false)
})
