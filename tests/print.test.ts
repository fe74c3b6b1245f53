import { expect, test } from 'vitest'
import { desktop, server, visit } from './setup/visit.ts'

const report = '/#/prepare/12/roomreport/student?semesterId=51'
test.each([
  ['roster of a class', 1440, '/#/room/roomdetails/201/2?semesterId=51'],
  ['report of a class', 1440, report],
  ['report of a class', 1000, report],
  ['list of an exam’s marks', 1440, '/#/prepare/12/exam?semesterId=51', '学员答题记录'],
])(
  'on paper the %s is whole, printed from a window of %s px: nothing lies over a student, or is cut off',
  async (_what, width, address, button = '') => {
    const page = await visit(address, { as: 'wang', device: { viewport: { width, height: 600 } } })
    if (button) await page.getByRole('button', { name: button }).first().click()
    await page.getByRole('row', { name: '林小满' }).waitFor()
    await page.emulateMedia({ media: 'print' })
    const inTheWay = await page.evaluate(() => {
      document.body.style.width = '794px' // A4
      const table = document.querySelector('table')!
      return [...document.querySelectorAll<HTMLElement>('body *')].flatMap(one => {
        const { position, overflowX } = getComputedStyle(one)
        const isOnEachPage = position === 'fixed' && one.offsetHeight && one.textContent
        const isLonger = one.scrollWidth > one.clientWidth || one.scrollHeight > one.clientHeight
        const isCutOff = one.contains(table) && overflowX !== 'visible' && isLonger
        return isOnEachPage || isCutOff ? one.className : []
      })
    })
    expect(inTheWay).toEqual([])
  },
)

test('on paper the roster of a large class says that it goes on, until all students are there', async () => {
  const { accounts, rooms } = server.db
  const lin = accounts.find(({ userName }) => userName === 'lin')!
  const others = Array.from({ length: 120 }, (_, n) => ({ ...lin, id: 5000 + n, userName: `other${n}` }))
  accounts.push(...others)
  rooms.find(({ id }) => id === 201)!.studentIds = others.map(({ id }) => id)
  const page = await visit('/#/room/roomdetails/201/2?semesterId=51', { as: 'wang', device: desktop })
  await page.getByRole('row').nth(100).waitFor()
  const note = page.getByText('列表未完，请滚动到末尾后再打印')
  expect(await note.isVisible()).toBe(false)
  await page.emulateMedia({ media: 'print' })
  expect(await note.isVisible()).toBe(true)
  await page.getByRole('row').nth(100).scrollIntoViewIfNeeded()
  await page.getByRole('row').nth(120).waitFor()
  await note.waitFor({ state: 'detached' })
})
