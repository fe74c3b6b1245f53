/*
 * Checks in a real DOM how a selection is stored, how it is found again in a changed text, and how
 * overlapping marks are drawn and taken away. Each call of show writes the HTML into the one
 * shared root and starts an engine without marks, which amounts to a new visit: what is drawn from
 * then on can only come from a stored source. In the table of places, square brackets in the HTML
 * say what is selected, and reading the text back puts brackets around what was marked.
 */
import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { HighlightSource } from '@/service/api/articles'
import { selectText } from '../../../tests/setup/selectText'
import { HighlightEngine } from './engine'

const root = document.createElement('div')
let engine: HighlightEngine

function show(html: string) {
  root.innerHTML = html
  document.body.append(root)
  engine = new HighlightEngine(root, () => {})
}
afterEach(() => root.remove())

const mark = (from: string, to?: string) => engine.fromRange(selectText(root, from, to), ['test'], 'none')!
/**
 * One entry for each piece, in reading order, so it also shows how a mark was split.
 */
const readMarked = ({ id }: HighlightSource) => engine.getDoms(id).map(piece => piece.textContent)

const block = (id: string, html: string) => `<p data-block-id="${id}">${html}</p>`
const tex = '<span class="math-tex">\\(x^2\\)</span>'
/**
 * The same formula after typesetting. Its text has 3 UTF-16 units, as 𝑥 takes two, while the
 * source \(x^2\) has 7. An offset counted behind one such formula is therefore 4 too small once
 * the source stands there again.
 */
const typeset =
  '<span class="math-tex"><mjx-container><mjx-c>𝑥</mjx-c><mjx-c>2</mjx-c></mjx-container></span>'
/** A formula as it is written, and drawn. */
const write = (source: string) => `<span class="math-tex">\\(${source}\\)</span>`
const draw = (words: string) =>
  `<span class="math-tex"><mjx-container><mjx-c>${words}</mjx-c></mjx-container></span>`
const term =
  '<span class="ebook-card" data-ebook-type="mark"><span hidden>解释</span><span>术语</span></span>'
/**
 * Text that belongs to a card and not to the article: it can't be marked, and a mark around it has
 * to leave it out.
 */
const card = '<div class="card-mount-point"><div class="task-component">完成练习</div></div>'

test('a place is stored by its block and element, whatever is laid over the text', () => {
  const text = '甲<i>乙</i>丙<i>丁<b>戊</b>己</i>庚'
  // The mark runs from 己 to 庚. 己 lies in the second i of the block, index 1, behind 丁戊, so its
  // offset is 2. 庚 lies in the block itself, written as -2; six characters precede it and the end
  // comes after it, which gives 7.
  const places = {
    startMeta: { blockId: 'a', parentTagName: 'I', parentIndex: 1, textOffset: 2 },
    endMeta: { blockId: 'a', parentTagName: 'P', parentIndex: -2, textOffset: 7 },
  }
  // Marks are drawn as i elements too. One on 甲 comes before both of the article's own, and would
  // turn index 1 into 2 if it were counted. One on 丁 splits the text inside the parent, which must
  // not change the offset.
  for (const overlay of ['甲', '丁']) {
    show(block('a', text.replace('戊', '<span class="mark-bg">戊</span>')))
    if (overlay) mark(overlay)
    const source = mark('己', '庚')
    expect(source).toEqual({ ...places, text: '己庚', id: source.id, __isHighlightSource: {}, extra: 'none' })
  }
})

/** Shows a text and selects what stands in brackets. */
function showSelected(html: string) {
  show(html)
  // A new range starts at the document, outside of root. The loop relies on this to tell that no
  // start has been set yet.
  const range = document.createRange()
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    // Each bracket is deleted after the range was set at its position. The range is live, but a
    // deletion that begins right at its boundary doesn't move it.
    for (let at; (at = text.data.search(/[[\]]/)) >= 0; text.deleteData(at, 1)) {
      // Each closing bracket moves the end, while only the first opening one sets the start. So
      // 一[二] followed by [三]四 selects from 二 to 三 in one range.
      if (text.data[at] === ']') range.setEnd(text, at)
      else if (!root.contains(range.startContainer)) range.setStart(text, at)
    }
  }
  return range
}
/** The text with brackets around what is marked. */
function readText() {
  // The brackets go into a copy, so that the marked text itself stays as it was drawn.
  const copy = root.cloneNode(true) as HTMLElement
  for (const piece of copy.querySelectorAll('[data-highlight-id]'))
    piece.textContent = `[${piece.textContent}]`
  // Pieces that adjoin read as one mark, however the elements below have split them.
  return copy.textContent.replaceAll('][', '')
}

// The second text is what the next visit finds; without it, the first is shown again. In the row
// with 拴顶元素, seven new characters push the start from 0 to 7 and the first of the four marked ones
// is corrected, so neither the offset nor an exact search would find it. In the row with 左边, the
// new word 右侧 shares no character with the old, and only its surroundings can tell the place.
test.each<[name: string, marked: string, later?: string]>([
  ['over some elements', block('a', '一<b>二[三</b>四]五')],
  ['over two blocks', `${block('a', '一[二]')}\n${block('b', '[三]四')}`],
  ['in the second of two blocks with one id', block('a', '一') + block('a', '[二]')],
  ['behind new words', block('a', '[天地]玄黄'), block('a', '说到[天地]玄黄')],
  [
    'on a corrected word behind new ones',
    block('a', '[拴顶元素]先出'),
    block('a', '先看图3-1，[栈顶元素]先出'),
  ],
  [
    'on a word in place of another',
    block('a', '先看左孩子，再看[左边]'),
    block('a', '先看左孩子，再看[右侧]'),
  ],
  [
    'on words of which the longer part also stands elsewhere',
    block('a', '[常见的都是有理数]的情形，余项都是有理数'),
    block('a', '[常见的都，是有理]数的情形，余项都是有理数'),
  ],
  ['on words that repeat', block('a', '[入栈、出栈]只动栈顶'), block('a', '看图3-1，[入栈、弹栈]只动栈顶')],
  [
    'on one of several equal words',
    block('a', `矩阵${typeset}大于矩阵，所以[矩阵]${typeset}是正的矩阵，矩阵`),
    block('a', `矩阵${tex}大于矩阵，所以[矩阵]${tex}是正的矩阵，矩阵`),
  ],
  [
    'over formulas',
    block('a', `[设${typeset}和${typeset}都大]于零，设${typeset}大于零`),
    block('a', `[设${tex}和${tex}都大]于零，设${tex}大于零`),
  ],
  [
    'behind formulas',
    block('a', `矩阵${typeset}和${typeset}，[它大于零]，设${typeset}`),
    block('a', `矩阵${tex}和${tex}，[它，大于零]，设${tex}`), // the author has added a comma
  ],
  [
    'on a number beside formulas',
    block('a', `约为[3.14]，设${typeset}，再设${typeset}`),
    block('a', `约为[3.15]，设${tex}，再设${tex}`),
  ],
  ['beside a term', block('a', `${term}，[它大于零]`), block('a', `${term}，[它，大于零]`)],
  ['on a formula', block('a', `设${typeset}和[${typeset}]`), block('a', `设${tex}和[${tex}]`)],
  [
    'on one of several letters',
    block('a', `${draw('𝑘')}，${draw('𝑥')}，[${draw('𝑛')}]，${draw('𝑦')}`),
    block('a', `${write('k')}，${write('x')}，[${write('n')}]，${write('y')}`),
  ],
  [
    'on a name with an index',
    block('a', `酸性由[${draw('pKa')}]表示`),
    block('a', `溶液的酸性由[${write('\\mathrm{pK_a}')}]表示`),
  ],
  [
    'on an isotope',
    block('a', `约四分之三是[${draw('𝐴35𝐴2352Cl')}]，四分之一是另一种`),
    block('a', `约四分之三是[${write('\\ce{^{35}Cl}')}]，四分之一是另一种`),
  ],
  [
    'over names in several formulas',
    block('a', `由[${draw('H𝐴2O')}和${draw('SO𝐴3')}]化合`),
    block('a', `硫酸由[${write('\\ce{H2O}')}和${write('\\ce{SO3}')}]化合`),
  ],
  [
    'on formulas side by side',
    block('a', `其中[${draw('𝑥')}${draw('𝑦')}${draw('𝑎𝑏')}]为正数`),
    block('a', `其中[${write('x')}${write('y')}${write('ab')}]为正数`),
  ],
  [
    'behind names of functions',
    block('a', `${draw('log2\u2061𝑛')}和${draw('e𝑖𝑥')}，[它大于零]`),
    block('a', `${write('\\log_2 n')}和${write('\\mathrm{e}^{ix}')}，[恒为正数]`),
  ],
  [
    'on the second of equal words',
    block('a', `${typeset}甲乙丙丁[甲乙]`),
    block('a', `${tex}甲乙丙丁[甲乙]`),
  ],
  [
    'around a card',
    block('a', '一[二]') + block('b', '[三]四'),
    block('a', '一[二]') + card + block('b', '[三]四'),
  ],
])('a mark %s stands in the same place at the next visit', (_name, marked, later = marked) => {
  const source = engine.fromRange(showSelected(marked), ['test'], 'none')!
  // Shown with its brackets just to read the expected text. The next call shows it without them,
  // again with a new engine, so the mark can only come from the source.
  show(later)
  const expected = root.textContent
  show(later.replace(/[[\]]/g, ''))
  engine.fromStore([{ source, classes: ['test'] }])
  expect(readText()).toBe(expected)
})

test.each([
  ['a paragraph', block('b', '下一段')],
  ['a card', card],
  ['the end', ''],
])('a triple click before %s marks one paragraph', async (_name, next) => {
  show(`${block('a', '这一段')}\n${next}`)
  await userEvent.tripleClick(root.querySelector('p')!)
  // After a triple click, a browser may put the end of the selection at the start of whatever
  // follows. The mark must still end in block a, with no piece in the next paragraph or card.
  const source = engine.fromRange(getSelection()!.getRangeAt(0), ['test'], 'none')!
  expect([readMarked(source), source.text, source.endMeta.blockId]).toEqual([['这一段'], '这一段', 'a'])
})

test('words behind a formula are marked without it', () => {
  show(block('a', `设${typeset}大于零`))
  const range = selectText(root, '大于零')
  // The last mjx-c holds the single character 2, so offset 1 is its end: the range begins inside
  // the formula but takes none of its text.
  range.setStart(root.querySelector('mjx-c:last-child')!.firstChild!, 1) // where a drag begins between the two
  engine.fromRange(range, ['test'], 'none')
  expect(readText()).toBe('设𝑥2[大于零]')
})

test('what isn’t text of the article can’t be marked', () => {
  show(card)
  // Nothing may be drawn either, so the HTML is compared as well as the result.
  expect(engine.fromRange(selectText(root, '完成练习'), ['test'], 'none')).toBeUndefined()
  expect(root.innerHTML).toBe(card)
})

test('marks over one another show the looks of all, and leave nothing behind', () => {
  const html = block('a', `一二三四五${tex}六`)
  show(html)
  const [first, second, third] = [
    engine.fromRange(selectText(root, '二', '四'), ['yellow', 'line'], 'line')!,
    engine.fromRange(selectText(root, '四', '六'), ['note', 'line'], 'note')!,
    engine.fromRange(selectText(root, '四'), ['errata'], 'none')!,
  ]
  // The class math-tex is left out because a formula's own element serves as the piece. Sorting
  // makes the order in which classes were added irrelevant.
  const pieces = () =>
    [...root.querySelectorAll<HTMLElement>('[data-highlight-id]')].map(piece => [
      piece.textContent,
      engine.getMarks(piece).map(({ source }) => source),
      [...piece.classList]
        .filter(name => name !== 'math-tex')
        .sort()
        .join(' '),
    ])
  // The three marks meet on 四, which lists the latest first. The formula is a piece of its own, so
  // the second mark is split into four: 四, 五, the formula and 六.
  expect(pieces()).toEqual([
    ['二三', [first], 'line yellow'],
    ['四', [third, second, first], 'errata line note yellow'],
    ['五', [second], 'line note'],
    ['\\(x^2\\)', [second], 'line note'],
    ['六', [second], 'line note'],
  ])
  // The first two marks share the class line, so 四 must keep it when the second goes. Then 二三 and
  // 四 carry the same single mark and have to become one piece again.
  engine.remove(third.id)
  engine.remove(second.id)
  expect(pieces()).toEqual([['二三四', [first], 'line yellow']])
  engine.remove(first.id)
  expect(root.innerHTML).toBe(html)
  // The HTML looks the same when a text is split into several nodes, so the nodes are counted too:
  // the text before the formula, the formula, and 六.
  expect(root.querySelector('p')!.childNodes).toHaveLength(3)
})
