/*
 * Edits mind maps in one page and checks what becomes of them when that page ends, when another
 * device saves, or when another account signs in. openMap gives the steps for one page, comeBack
 * ends it and opens the map in a new tab of the same browser, and store changes the server's copy
 * behind its back. The tests compare the map on screen with the stored one, to see which of them
 * has won.
 */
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
      // The new node hangs below the chosen one, so 线性表 must be in the map. Its text is typed only
      // once the edit field is there, and is left without a closing Enter.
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
/** The phone ends the page, and the reader comes back. */
async function comeBack({ page }: { page: Page }) {
  // The event is sent by hand before the page is closed, so the page gets its chance to keep
  // unsaved edits.
  await page.evaluate(() => dispatchEvent(new Event('pagehide')))
  const tab = await page.context().newPage()
  await page.close()
  await tab.goto(server.origin + notebook)
  return openMap(tab)
}
const findStored = () => server.db.mindMaps.find(map => map.userId === 5 && map.bookId === 12)
/** As from another device. */
function store(text: string, userId = 5) {
  const raw = JSON.stringify({ root: { data: { text: '复习' }, children: [{ data: { text } }] } })
  // Replaces the whole list: with another user's id, user 5 has no stored map left.
  server.db.mindMaps = [{ id: 90, userId, bookId: 12, raw, noteIds: '[]' }]
}

test('a mind map’s edits outlive their page, and a map that was only looked at replaces nothing', async () => {
  const page = await visit(notebook, { as: 'lin', device: desktop })
  const first = await openMap(page)
  await first.node('栈与队列').waitFor()
  store('线性表')
  await first.close()
  // 复习 is in the copy stored while the map was open. Closing without an edit must not write the
  // older map over it.
  expect(findStored()!.raw).toContain('复习')

  const second = await openMap(page)
  await second.add('先连后断')
  const third = await comeBack(second)
  await third.node('先连后断').waitFor()
  // The server hasn't got the edit yet, so the new tab can only have it from the browser. Closing
  // the map is what sends it.
  expect(findStored()!.raw).not.toContain('先连后断')
  await third.close()
  expect(findStored()!.raw).toContain('先连后断')
})

test('no page replaces unasked what another has saved', async () => {
  store('线性表')
  const first = await openMap(await visit(notebook, { as: 'lin', device: desktop }))
  await first.add('还没存')
  // Comes after the edit, so the edited map is based on a copy that is no longer the server's.
  store('别处写的')
  const { page, node, close } = await comeBack(first)
  await page.getByText('保留哪一份思维导图？').waitFor()
  // Putting the choice off keeps the own edit on screen, and saving then asks again.
  await page.getByRole('button', { name: '以后再选' }).click()
  await node('还没存').waitFor()
  await page.getByRole('button', { name: '保存', exact: true }).click()
  await page.getByText('别处保存的那一份').click()
  await page.getByRole('button', { name: '确认' }).click()
  await node('别处写的').waitFor()
  await close()
  expect(findStored()!.raw).not.toContain('还没存')
})

test('the map of whoever has signed in since isn’t offered in place of the one on the page', async () => {
  const first = await openMap(await visit(notebook, { as: 'lin', device: desktop }))
  await first.add('还没存')
  const { page } = first
  server.signIn('student21')
  store('别人写的', 21)
  const tab = await page.context().newPage()
  await tab.goto(`${server.origin}/index.html#/personal`)
  await page.getByText('现在登录的是另一个账号').waitFor()
  await page.locator('.map-toolbar').getByRole('button', { name: '关闭' }).click()
  // The map must stay open here, as closing it would lose an edit that can't be saved under this
  // account.
  await page.getByText('还没有保存，思维导图没有关闭').waitFor()

  server.signIn('lin')
  const { node } = await comeBack(first)
  await node('还没存').waitFor()
})
