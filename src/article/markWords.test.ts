/*
 * Checks that markWords finds words across bold and italic text but not across blocks or foreign
 * cards, and that unmarkWords restores the text as it was. Both work on elements that are never
 * attached to the page.
 */
import { expect, test } from 'vitest'
import { markWords, unmarkWords } from './markWords'

function write(html: string) {
  const text = document.createElement('div')
  text.innerHTML = html
  return text
}
/**
 * One string for each place, with | between its marks: 后进先出, parted by bold and italic text, reads
 * 后|进|先出.
 */
const read = (places: HTMLElement[][]) => places.map(marks => marks.map(mark => mark.textContent).join('|'))

test.each([
  ['栈', '<p data-block-id="a">栈是栈</p>', ['栈', '栈']],
  ['stack', '<p data-block-id="a">Stack与stack</p>', ['Stack', 'stack']],
  ['a+b(', '<p data-block-id="a">aab a+b(c)</p>', ['a+b(']],
  ['后进先出', '<p data-block-id="a">它<b>后<i>进</i></b>先出，后进先出</p>', ['后|进|先出', '后进先出']],
  ['两块', '<p data-block-id="a">这是两</p><p data-block-id="b">块</p>', []],
  ['top', '<p data-block-id="a">t<div class="ebook-card">top</div>op<style>top</style></p>', []],
  [
    '栈帧',
    '<p data-block-id="a"><span class="ebook-card" data-ebook-type="mark"><i>栈帧是内存块</i><b>栈帧</b></span>',
    ['栈帧', '栈帧'], // the platform finds the explanation too
  ],
  [
    'n',
    '<p data-block-id="a">n<span class="math-tex">\\(n+n\\)</span>，n</p>',
    ['n', '\\(n+n\\)', '\\(n+n\\)', 'n'], // a formula is marked as a whole
  ],
])('%s stands in %s', (words, html, expected) => {
  expect(read(markWords(write(html), words))).toEqual(expected)
})

test('the text is as before when the marks have gone, with what was underlined meanwhile', () => {
  const html = '<p data-block-id="a">顺序<b>栈的</b>栈顶</p>'
  const text = write(html)
  markWords(text, '栈')
  unmarkWords(text)
  expect(text.innerHTML).toBe(html)
  // Equal HTML wouldn't reveal a text that stays split. Marking parted 栈顶 into 栈 and 顶, which must
  // be one node again beside 顺序 and the bold element.
  expect(text.firstElementChild!.childNodes).toHaveLength(3)

  markWords(text, '栈')
  const underline = document.createElement('i')
  // Puts an element between the mark and its word, so that unmarking has to keep what it finds
  // inside.
  underline.append(...text.querySelector('mark')!.childNodes)
  text.querySelector('mark')!.append(underline)
  unmarkWords(text)
  expect(text.innerHTML).toBe('<p data-block-id="a">顺序<b><i>栈</i>的</b>栈顶</p>')
})
