import { chromium, devices } from 'playwright'
import { afterAll, beforeEach, expect, onTestFinished, test } from 'vitest'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from './setup/browser.ts'

const server = await startStandIn()
const browser = await chromium.launch(launchOptions)
beforeEach(() => server.reset())
afterAll(async () => {
  await browser.close()
  await server.close()
})

const phone = { entry: '/m/index.html', options: devices['Pixel 5'] }
const desktop = { entry: '/index.html', options: { viewport: { width: 1440, height: 900 } } }

test.each([phone, desktop])(
  'a visitor finds a book from the home ($entry), opens it, and comes back to the same place of the list',
  async ({ entry, options }) => {
    const context = await browser.newContext({ ...options, locale: 'zh-CN' })
    onTestFinished(() => context.close())
    const page = await context.newPage()
    const faults: string[] = []
    page.on('pageerror', error => faults.push(error.message))

    await page.goto(server.origin + entry)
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
    const lastOfFirstPage = page.locator('.book-card').nth(14)
    await lastOfFirstPage.scrollIntoViewIfNeeded()
    const book = page.locator('.book-card').nth(17) // from the second page
    await book.scrollIntoViewIfNeeded()
    const place = await page.evaluate(() => scrollY)
    const name = await book.locator('b').innerText()

    await book.click()
    await page.getByRole('heading', { name }).waitFor()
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
  const page = await browser.newPage({ ...devices['Pixel 5'], locale: 'zh-CN' })
  onTestFinished(() => page.close())
  await page.goto(`${server.origin}/m/index.html#/organization/details/2`)
  await page.locator('.book-card').nth(14).scrollIntoViewIfNeeded()
  const book = page.locator('.book-card').nth(20) // from the second page
  await book.scrollIntoViewIfNeeded()
  const findPlace = () => page.evaluate(() => scrollY)
  const place = await findPlace()
  await book.click()
  await page.waitForURL('**/vizuDive/details/*')
  await page.goBack()
  await expect.poll(findPlace).toBe(place)
})
