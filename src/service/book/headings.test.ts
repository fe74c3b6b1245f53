/*
 * Builds one small catalogue and looks up the paths of its headings, then turns single headings
 * into HTML without a catalogue. The path cases run through the same escaping and formula search
 * as the later ones, so a change to either can show up in both places.
 */
import { expect, test } from 'vitest'
import { buildContentsTree } from './contents'
import { headingToHtml, joinName, processedHeader } from './headings'

const contents = buildContentsTree([
  { id: 10, name: '第1章', structure: [{ id: 'a', tagName: 'H3', text: '导学' }] },
  {
    id: 11,
    name: '1.1 链表',
    parentId: 10,
    structure: [
      { id: 'h1', tagName: 'H1', text: '1.1 链表' },
      { id: 'b', tagName: 'H2', text: '结点' },
      { id: 'c', tagName: 'H3', text: '指针' },
    ],
  },
  { id: 12, name: '1.2 栈', parentId: 10, structure: [{ id: 'd', tagName: 'H3', text: '入栈' }] },
  {
    id: 13,
    name: '1.3 队列',
    parentId: 10,
    structure: [
      { id: 'e', tagName: 'H2', text: '1.3 队列' },
      { id: 'f', tagName: 'H3', text: '出队' },
    ],
  },
  {
    id: 14,
    name: '1.4 a<b 与<strong>树</strong>',
    parentId: 10,
    structure: [
      { id: 'g', tagName: 'H2', text: '头文件<stdio.h>' },
      { id: 'h', tagName: 'H2', text: '<i>n</i> &lt; 2', version: 2 },
      { id: 'i', tagName: 'H2', text: '和 $x<y$' },
    ],
  },
  {
    id: 15,
    name: '1.5 &lt; 与 &amp;',
    parentId: 10,
    structure: [
      { id: 'j', tagName: 'H2', text: '1.5 &lt; 与 &amp;' },
      { id: 'k', tagName: 'H3', text: '写法' },
    ],
  },
])

// Block c takes the nearest H2 before it in its own article as its section; the H1 is never one.
// In g a plain "<" is escaped, while h has version 2 and passes unchanged. In i the escaping comes
// first, so the formula is found around "&lt;".
test.each([
  ['a', '第1章 > 导学'],
  ['b', '1.1 链表 > 结点'],
  ['c', '1.1 链表 > 结点 > 指针'],
  ['d', '1.2 栈 > 入栈'], // not below the section of the article before
  ['f', '1.3 队列 > 出队'], // its title stands among its headings
  ['g', '1.4 a&lt;b 与树 > 头文件&lt;stdio.h&gt;'],
  ['h', '1.4 a&lt;b 与树 > <i>n</i> &lt; 2'],
  ['i', '1.4 a&lt;b 与树 > 和 <span class="math-tex">$x&lt;y$</span>'],
  ['k', '1.5 &amp;lt; 与 &amp;amp; > 写法'],
  ['gone', ''],
])('the heading of block %s is found under "%s"', (blockId, path) => {
  expect(joinName(contents, blockId)).toBe(path)
})

test('a heading keeps its formatted characters and shows every other "<"', () => {
  // Only the bare tags strong, em, sub and sup survive. An attribute is enough to have a tag
  // escaped, as with the last one here.
  expect(processedHeader('H<sub>2</sub>O <img src=x onerror=alert(1)> <b>1</b> <strong class="x">')).toBe(
    'H<sub>2</sub>O &lt;img src=x onerror=alert(1)&gt; &lt;b&gt;1&lt;/b&gt; &lt;strong class="x"&gt;',
  )
})

// "$30，共$55" is no formula because a digit follows the second dollar sign, and "$_GET 与 $" fails
// on the blank before its closing one. "$_2$" may touch the letter O, since an underscore with a
// digit can only be TeX.
test.each([
  ['$_GET 与 $_POST', []],
  ['价格 $25 与 $30，共$55', []],
  ['$a、$b和$this', []],
  ['US$ 5 - US$ 10，$1 $2，${HOME}/${PATH}，用 $ 与 $', []],
  ['绝对引用 $A$1:$B$5 与混合引用 $A1、A$1', []],
  ['$.get()和$.post()', []],
  ['$F_合=ma$，$ \\alpha $ 粒子的 $x^2 $与 $ n $ 阶', ['$F_合=ma$', '$ \\alpha $', '$x^2 $', '$ n $']],
  ['H$_2$O，3$\\times$3，$k$NN', ['$_2$', '$\\times$', '$k$']],
  ['变量$n 与 $x^2$', ['$x^2$']],
  ['$x$与$\\alpha+1$、\\(y\\)和$$z$$', ['$x$', '$\\alpha+1$', '\\(y\\)', '$$z$$']],
])('of the plain heading "%s", formulas are %j', (heading, formulas) => {
  // Splitting by a pattern with a group puts the captured formulas at odd indexes and the words
  // between them at even ones. Joined again they must give the heading, so nothing was lost or
  // doubled; this works because no heading here contains "<" or ">".
  const pieces = headingToHtml(heading).split(/<span class="math-tex">(.*?)<\/span>/)
  expect(pieces.filter((_, index) => index % 2)).toEqual(formulas)
  expect(pieces.join('')).toBe(heading)
})
