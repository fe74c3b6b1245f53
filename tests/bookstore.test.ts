/*
 * Follows a visitor through the bookstore in a browser, and checks above all that the way back
 * from a book restores the place in the list. The scroll position is noted before a book is opened
 * and compared after going back. The first test covers a list that is still at hand, on phone and
 * desktop; the second covers one that must be fetched again.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { desktop, phone, visit } from './setup/visit.ts'

test.each([
  { entry: '/m/index.html', device: phone },
  { entry: '/index.html', device: desktop },
])(
  'a visitor finds a book from the home ($entry), opens it, and comes back to the same place of the list',
  async ({ entry, device }) => {
    // Errors thrown by the page are gathered from before it loads and checked at the very end, so
    // one that leaves no visible trace still fails the test.
    const faults: string[] = []
    const prepare = (page: Page) => page.on('pageerror', error => faults.push(error.message))
    const page = await visit(entry, { device, prepare })
    await page.getByRole('heading', { name: '新书上架' }).scrollIntoViewIfNeeded()
    const pinned = page.getByRole('link', { name: '去学习' }).last()
    await pinned.scrollIntoViewIfNeeded()
    const homePlace = await page.evaluate(() => scrollY)
    await pinned.click()
    await page.waitForURL('**/vizuDive/details/*')
    await page.goBack()
    await pinned.waitFor()
    expect(await page.evaluate(() => scrollY)).toBe(homePlace)

    await page.getByRole('link', { name: '工匠出版社' }).click()
    await page.getByText('现有数字教材').waitFor()
    await page.getByRole('navigation').getByText('数字教材').click()
    await page.getByRole('button', { name: '最热' }).click()
    // `nth` counts from 0, so this is the fifteenth card. Scrolling to it makes the list fetch
    // more, without which the eighteenth card below would not exist.
    const lastOfFirstPage = page.locator('.book-card').nth(14)
    await lastOfFirstPage.scrollIntoViewIfNeeded()
    const book = page.locator('.book-card').nth(17) // from the second page
    await book.scrollIntoViewIfNeeded()
    const place = await page.evaluate(() => scrollY)
    const name = await book.locator('b').innerText()

    await book.click()
    await page.getByRole('heading', { name }).waitFor()
    // Requests are gathered from here on, after the list was loaded, so a call for `/book/list`
    // among them would mean that going back fetched it anew.
    const requests: string[] = []
    page.on('request', request => requests.push(request.url()))
    await page.goBack()
    await book.waitFor()
    expect(await page.evaluate(() => scrollY)).toBe(place)
    expect(requests.filter(address => address.includes('/book/list'))).toEqual([])

    await page.getByPlaceholder('输入书名').fill('数据结构')
    await page.getByText('共1本数字教材').waitFor()
    await page.getByRole('link', { name: '数据结构与算法基础' }).click()
    await page.getByRole('heading', { name: '数据结构与算法基础' }).waitFor()
    expect(faults).toEqual([])
  },
)

test('the way back leads to the same place of a list that has to load again', async () => {
  const page = await visit('/m/index.html#/organization/details/2')
  await page.locator('.book-card').nth(14).scrollIntoViewIfNeeded()
  const book = page.locator('.book-card').nth(20) // from the second page
  await book.scrollIntoViewIfNeeded()
  const findPlace = () => page.evaluate(() => scrollY)
  const place = await findPlace()
  await book.click()
  await page.waitForURL('**/vizuDive/details/*')
  await page.goBack()
  // The place can be reached again once enough cards have loaded to make the page tall enough, so
  // the position is polled instead of read once.
  await expect.poll(findPlace).toBe(place)
})
