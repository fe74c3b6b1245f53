/*
 * Pins down both directions of a formula's address: what the picture service is asked for, and
 * what a page reads back from its own query.
 */
import { expect, test } from 'vitest'
import { buildFormulaAddress, formula4Raw, readFormula } from './formulaImage'

test.each([
  ['a\\lt 3', 'a%3C%203'],
  ['x^{2}', 'x%5E%7B2%7D%20'],
  ['\\inline 速\n度', '%5Cinline%20%u901F%20%u5EA6'],
])('the picture of %j is asked for as %j', (latex, query) => {
  expect(buildFormulaAddress('https://tex.test', latex)).toBe(`https://tex.test/svg.image?${query}`)
})

test.each(['\\frac{a}{b} [c] (d)', '100\\%', ''])('%j comes back from the address of its page', latex => {
  expect(readFormula(`?id=1&c=${encodeURIComponent(formula4Raw(latex))}`)).toBe(latex)
})

// The cut-off %E4% makes decodeURIComponent throw, which readFormula answers with an empty text.
test('an address that cannot be read opens the page empty', () => {
  expect(readFormula('?c=%E4%')).toBe('')
})
