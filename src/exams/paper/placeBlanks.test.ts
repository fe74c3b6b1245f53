/*
 * Checks which marks in a question's text become places for blanks and which stay as text, by
 * putting something into each place and reading the result.
 */
import { expect, test } from 'vitest'
import { placeBlanks } from './placeBlanks'

test('blanks stand where the text has their marks, and leave attributes alone', () => {
  const root = document.createElement('div')
  // The mark in `alt` is no text node, so it can't become an element or break out of its
  // attribute.
  root.innerHTML = '<p>先[[1]]，再<b>[[12]]</b>。<img alt="[[2]] onerror=alert(1)"></p>'
  const blanks = placeBlanks(root, '选词填空')
  expect(blanks.map(({ blank }) => blank)).toEqual([1, 12])
  for (const { blank, place } of blanks) place.append(String(blank))
  expect(root.innerHTML).toBe(
    '<p>先<span>1</span>，再<b><span>12</span></b>。<img alt="[[2]] onerror=alert(1)"></p>',
  )
})

// In a 填空题, x[[1]] stays code when the other places are enough for `blankCount`, or for one blank
// without it. H[[1]]O is a blank, since ____[[2]]____ is a single place and two are needed.
// Formulas give up their marks only to a word bank.
test.each([
  ['选词填空', 'x[[1]]与[[2]]', 'x⬚与⬚'],
  ['填空题', 'x[[1]]与[[2]]', 'x[[1]]与⬚'],
  ['填空题', 'x[[1]] 与 x[1] 的区别是____', 'x[[1]] 与 x[1] 的区别是____'],
  ['填空题', 'x[[1]] 的值是<u> </u>', 'x[[1]] 的值是 '],
  ['填空题', '<p class="text__line">She is a t[[1]]</p>', 'She is a t⬚'],
  ['填空题', 'H[[1]]O 由____[[2]]____组成', 'H⬚O 由____⬚____组成', 2],
  ['单选题', 'x[[1]]与[[2]]', 'x[[1]]与[[2]]'],
  ['填空题', '<i class="math-tex">\\(3[[1]]=x\\)</i>，[[2]]', '\\(3[[1]]=x\\)，⬚'],
  ['选词填空', '<i class="math-tex">\\(3[[1]]=x\\)</i>，[[2]]', '\\(3⬚=x\\)，⬚'],
])('in a question of type %s, "%s" is read as "%s"', (questionType, stem, words, blankCount?: number) => {
  const root = document.createElement('div')
  root.innerHTML = stem
  for (const { place } of placeBlanks(root, questionType, blankCount)) place.append('⬚')
  expect(root.textContent).toBe(words)
})
