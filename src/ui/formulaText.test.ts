/*
 * Compares the marked words with what the reader saw: equal texts need no HTML, and otherwise only
 * brackets missing from the seen text become formula spans. The `<` is escaped inside formulas and
 * outside them.
 */
import { expect, test } from 'vitest'
import { writeForClipboard } from './formulaText'

test.each([
  ["sed 's/\\(a*\\)b/'", "sed 's/\\(a*\\)b/'", undefined],
  [
    'if \\[0-9\\]+<1：求 \\(x<2\\)',
    'if \\[0-9\\]+<1：求 𝑥<2',
    'if \\[0-9\\]+&lt;1：求 <span class="math-tex math-inline">\\(x&lt;2\\)</span>',
  ],
])('of the marked words %s, only what was drawn as a formula is copied as one', (words, asSeen, html) => {
  expect(writeForClipboard(words, asSeen)).toBe(html)
})
