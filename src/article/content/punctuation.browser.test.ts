/*
 * Checks in real layout that keepPunctuation ties a mark to its picture without changing the text.
 */
import { expect, test } from 'vitest'
import './article.css'
import { keepPunctuation } from './punctuation'

test('a mark stays in the line of the picture that it follows', () => {
  // Ten characters of 16px and this 40px fill the 200px line exactly, so a loose comma would have
  // no room left.
  const picture = '<img style="width: 40px; height: 16px">'
  document.body.insertAdjacentHTML(
    'beforeend',
    `<div class="editor-content-body" style="width: 200px; font-size: 16px"><div>一二三四五六七八九十${picture}，后文${picture}再后</div></div>`,
  )
  const root = document.body.lastElementChild as HTMLElement
  const [first] = root.querySelectorAll('img')
  keepPunctuation(root)
  const mark = root.querySelector('.hang')!
  expect([mark.textContent, root.textContent]).toEqual(['，', '一二三四五六七八九十，后文再后'])
  expect(mark.getBoundingClientRect().left).toBeCloseTo(first!.getBoundingClientRect().right, 0)
  root.remove()
})
