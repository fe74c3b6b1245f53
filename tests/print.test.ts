import { expect, test } from 'vitest'
import { visit } from './setup/visit.ts'

test.each([
  ['roster', 1440, '/#/room/roomdetails/201/2?semesterId=51'],
  ['report', 1440, '/#/prepare/12/roomreport/student?semesterId=51'],
  ['report', 1000, '/#/prepare/12/roomreport/student?semesterId=51'],
])(
  'on paper the %s of a class is whole, printed from a window of %s px: nothing lies over a student, no column is cut off',
  async (_what, width, address) => {
    const page = await visit(address, { as: 'wang', device: { viewport: { width, height: 900 } } })
    await page.getByRole('row', { name: '林小满' }).waitFor()
    await page.emulateMedia({ media: 'print' })
    const inTheWay = await page.evaluate(() => {
      document.body.style.width = '794px' // A4
      const table = document.querySelector('table')!
      return [...document.querySelectorAll<HTMLElement>('body *')].flatMap(one => {
        const { position, overflowX } = getComputedStyle(one)
        const isOnEachPage = position === 'fixed' && one.offsetHeight && one.textContent
        const isCutOff = one.contains(table) && overflowX !== 'visible' && one.scrollWidth > one.clientWidth
        return isOnEachPage || isCutOff ? one.className : []
      })
    })
    expect(inTheWay).toEqual([])
  },
)
