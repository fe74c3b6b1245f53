/*
 * Checks which text extractSelectionContext returns for a selection. Each row puts its HTML into
 * one shared root that is attached to the page, selects from one piece of text to another and
 * compares the result exactly, blank lines between paragraphs included.
 */
import { afterEach, expect, test } from 'vitest'
import { selectText } from '../../../tests/setup/selectText'
import { extractSelectionContext } from './selectionContext'

const root = document.createElement('div')
afterEach(() => root.remove())

/**
 * With 始 before it the paragraph has 4501 characters, so the cut at 4000 keeps 始 and 3999 of
 * these.
 */
const long = '长'.repeat(4500)
test.each<[name: string, html: string, from: string, to: string, context: string]>([
  ['one paragraph', '<p data-block-id="a"> 一 \n 二<b>三</b></p>', '二', '二', '一 二三'],
  [
    'all paragraphs that it touches, each id once',
    '<p data-block-id="a">甲</p>\n<p data-block-id="b">一二</p>\n<p data-block-id="c">三</p>\n<p data-block-id="c">四</p>\n<p data-block-id="d">五六</p><p data-block-id="e">乙</p>',
    '二',
    '五',
    '一二\n\n三\n\n五六',
  ],
  [
    'the block around a block',
    '<ul data-block-id="a"><li data-block-id="b">一</li><li>二</li></ul>',
    '一',
    '一',
    '一二',
  ],
  [
    'formulas as they were written',
    '<p data-block-id="a">设 <span class="math-tex"><mjx-math data-latex="n^2">𝑛2</mjx-math></span> 大</p>',
    '设',
    '设',
    '设 \\(n^2\\) 大',
  ],
  ['a list item of a text without blocks', '<ul><li>一二</li><li>三</li></ul>', '二', '二', '一二'],
  [
    '4000 characters of a long one',
    `<p data-block-id="a">始${long}</p>`,
    '始',
    '始',
    `始${long}`.slice(0, 4000),
  ],
])('a selection is read in the context of %s', (_name, html, from, to, context) => {
  // Replaces what the row before has left, so block ids that occur in several rows can't meet.
  root.innerHTML = html
  document.body.append(root)
  expect(extractSelectionContext(selectText(root, from, to), root)).toBe(context)
})
