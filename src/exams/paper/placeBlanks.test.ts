import { expect, test } from 'vitest'
import { placeBlanks } from './placeBlanks'

test('blanks stand where the text has their marks, and leave attributes alone', () => {
  const root = document.createElement('div')
  root.innerHTML = '<p>先[[1]]，再<b>[[12]]</b>。<img alt="[[2]] onerror=alert(1)"></p>'
  const blanks = placeBlanks(root, '选词填空')
  expect(blanks.map(({ blank }) => blank)).toEqual([1, 12])
  for (const { blank, place } of blanks) place.append(String(blank))
  expect(root.innerHTML).toBe(
    '<p>先<span>1</span>，再<b><span>12</span></b>。<img alt="[[2]] onerror=alert(1)"></p>',
  )
})

test.each([
  ['选词填空', 'x⬚与⬚'],
  ['填空题', 'x[[1]]与⬚'],
  ['单选题', 'x[[1]]与[[2]]'],
])('in a question of type %s one reads %s', (questionType, words) => {
  const root = document.createElement('div')
  root.textContent = 'x[[1]]与[[2]]'
  for (const { place } of placeBlanks(root, questionType)) place.append('⬚')
  expect(root.textContent).toBe(words)
})
