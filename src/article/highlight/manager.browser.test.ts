/*
 * Runs the highlight manager in a real browser, since selections, computed display, hovering and
 * tab stops need one. Before each test a small component is mounted and its text filled in; the
 * tests then draw marks, from stored records or from a selection, and compare the resulting
 * pieces, the returned sources and the words read back. The store and localStorage are shared by
 * all tests.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, useTemplateRef } from 'vue'
import type { NoteRecord } from '@/service/api/articles'
import { useGlobalStore } from '@/service/state/globalStore'
import { selectText } from '../../../tests/setup/selectText'
import { useHighlightManager } from './manager'
import { readLines, readSelection } from './passage'

/**
 * The character at offset n is the numeral n, so offsets can be read off the words: 4 to 6 is
 * "四五".
 */
const words = '零一二三四五六七八九十'
const store = useGlobalStore()
let text: HTMLElement
let manager: ReturnType<typeof useHighlightManager>

beforeEach(() => {
  const setup = () => {
    // Has to run within setup, as the manager registers lifecycle hooks; its engine exists only
    // once the component is mounted.
    manager = useHighlightManager(useTemplateRef<HTMLElement>('text'))
    return () => h('div', { id: 'text-wrap', ref: 'text' })
  }
  text = mount({ setup }, { attachTo: document.body }).element as HTMLElement
  text.innerHTML = `<p data-block-id="a">${words}</p><p data-block-id="b">${'长'.repeat(300)}</p>`
})

const underline = (from: string, to: string) =>
  manager.renderFromRange('solid-line-highlight', selectText(text, from, to))

/**
 * Empty color and lineType make the manager fall back to the first color and line. What is in
 * `more` comes last and so can replace even the location.
 */
const record = (id: number, type: NoteRecord['type'], from: number, to: number, more = {}) => {
  const place = { blockId: 'a', parentTagName: 'P', parentIndex: -2 }
  const location = {
    startMeta: { ...place, textOffset: from },
    endMeta: { ...place, textOffset: to },
    text: words.slice(from, to),
    id: `mark-${id}`,
  }
  return { id, type, color: '', lineType: '', location, ...more } as NoteRecord
}
/**
 * Class names are sorted because their order depends on which mark was drawn first.
 */
const readPieces = () =>
  Array.from(text.querySelectorAll('i'), piece =>
    [piece.textContent, ...[...piece.classList].sort()].join(' '),
  )

test('an underline takes in those that it overlaps, with the look of the first, and leaves its neighbours', () => {
  // The selection from 3 to 7 touches marks 2 (1 to 4) and 3 (6 to 8), so the joined line runs
  // from 1 to 8. Mark 1 ends where that begins and stays.
  manager.reHighlightAll([
    record(1, 'line', 0, 1),
    record(2, 'line', 1, 4, { color: 'pink-color-highlight', lineType: 'wavy-line-highlight' }),
    record(3, 'line', 6, 8),
    record(4, 'note', 4, 5),
  ])
  expect(underline('三', '六')).toMatchObject({
    createLine: { text: '一二三四五六七', extra: 'line' },
    removeLines: [{ id: 'mark-2' }, { id: 'mark-3' }],
    color: 'pink-color-highlight',
    lineType: 'wavy-line-highlight',
  })
  // "四" also bears the note, so it remains a piece of its own and parts the line into three.
  expect(readPieces()).toEqual([
    '零 bg-line-highlight yellow-color-highlight',
    '一二三 pink-color-highlight wavy-line-highlight',
    '四 dashed-line-highlight note-color-highlight pink-color-highlight wavy-line-highlight',
    '五六七 pink-color-highlight wavy-line-highlight',
  ])
  const line = manager.curLocation.value!
  // A selection wholly within a line draws nothing and yields that line.
  expect(underline('二', '四')).toEqual({ largeLine: line })
  expect(readPieces()).toHaveLength(4)
})

test('the words of an underline are those that one reads', () => {
  text.innerHTML =
    '<p data-block-id="a">前面的<span class="ebook-card" data-ebook-type="mark"><span>解释</span><span>术语</span></span>，</p>' +
    `<div class="card-mount-point">${'任务'.repeat(200)}</div><p data-block-id="b">和后面的</p>`
  // The card between the paragraphs holds 400 characters, which would exceed the limit of 300 if
  // they counted.
  const result = underline('面的', '后')
  expect(result).toMatchObject({ text: '面的术语，和后' })
  expect(manager.readWords(manager.curLocation.value!, 'as TeX')).toBe('面的术语，\n和后')
})

test('what is folded away is neither counted nor taken along, but belongs to the mark', () => {
  const hidden = '解'.repeat(400)
  text.innerHTML =
    `<p data-block-id="a">折叠之前</p><div style="display: none"><p data-block-id="b">${hidden}</p></div>` +
    '<p data-block-id="c">折叠之后</p>'
  // The result has what is shown, while the stored line keeps the folded words too.
  expect(underline('之前', '之后')).toMatchObject({
    text: '之前折叠之后',
    createLine: { text: `之前${hidden}折叠之后` },
  })
  expect(manager.readWords(manager.curLocation.value!, 'as drawn')).toBe('之前\n折叠之后')
})

test('words are taken along as they stand: a line for each block, and formulas as TeX', () => {
  // The formula counts as one part of its paragraph, so neither its flex display nor the line
  // break in it starts a new line.
  const formula = (lines: string) =>
    `<span class="math-tex"><mjx-math data-latex="\\frac{3}{3}" style="display: flex">${lines}</mjx-math></span>`
  text.innerHTML =
    `<p data-block-id="a">始 在基下\n是 ${formula('(3,\n3)')}，<b>就</b> <i>是</i>它<br>换行</p>\n` +
    '<ul data-block-id="b">\n<li>一</li>\n<li>二</li></ul>' +
    '<table data-block-id="c"><tr><td>甲</td> <td><p>乙</p></td></tr><tr><td>丙</td></tr></table>' +
    '<pre data-block-id="d">if (x)\n    y</pre><p>末</p>'
  const passage = readSelection(selectText(text, '在', '末'), text)!
  const read = (formula: string) =>
    `在基下 是 ${formula}，就 是它\n换行\n一\n二\n甲\t乙\n丙\nif (x)\n    y\n末`
  expect(readLines(passage, 'as drawn')).toBe(read('(3, 3)'))
  expect(readLines(passage, 'as TeX')).toBe(read('\\(\\frac{3}{3}\\)'))
})

test('a joined underline has 300 characters at most', () => {
  underline('八', '十')
  const range = selectText(text, '十', '长')
  const drawn = text.innerHTML
  // "十" and 298 more are 299 characters, which alone would fit; joined with "八九" they are 301.
  // With 297 the sum is exactly 300.
  range.setEnd(range.endContainer, 298)
  expect(manager.renderFromRange('bg-line-highlight', range)).toEqual({
    error: '合并后的划线文字不能超过300字',
  })
  expect(text.innerHTML).toBe(drawn)
  range.setEnd(range.endContainer, 297)
  expect(manager.renderFromRange('bg-line-highlight', range)).toHaveProperty('createLine')
})

test('an unreadable mark spoils no other', () => {
  const records = [
    record(1, 'line', 1, 2),
    record(2, 'note', 3, 4, { location: '{broken' }),
    record(3, 'note', 4, 5, { location: null }),
    record(4, 'discuss', 5, 6),
  ]
  manager.reHighlightAll(records)
  expect(readPieces()).toHaveLength(2)
  const mirror = () =>
    JSON.parse(localStorage.getItem('highlight-lumex')!) as { hs: { id: string; extra: string } }[]
  expect(mirror().map(({ hs }) => [hs.id, hs.extra])).toEqual([
    ['mark-1', 'line'],
    ['mark-4', 'discuss'],
  ])

  // The store holds the engine itself, whose change callback rewrites the stored copy.
  store.highlighter.remove!('mark-4')
  expect(readPieces()).toHaveLength(1)
  expect(mirror()).toHaveLength(1)
})

test('a note under the pointer lights up as a whole', async () => {
  // The line splits the note into "一", "二" and "三"; "二" bears both marks.
  manager.reHighlightAll([record(1, 'note', 1, 4), record(2, 'line', 2, 3)])
  const [first, second] = text.querySelectorAll('i')
  await userEvent.hover(second!)
  expect(text.querySelectorAll('.high-note')).toHaveLength(3)
  await userEvent.hover(text.lastElementChild!)
  expect(first!.className).toBe('note-color-highlight dashed-line-highlight')
})

test('the keyboard stops once at each note, and presses it', async () => {
  // The pieces are "一", "二", "三", "四五" and "六七". The note begins at the first and the discussion
  // at the fourth, and the underline gets no stop.
  manager.reHighlightAll([record(1, 'note', 1, 6), record(2, 'line', 2, 3), record(3, 'discuss', 4, 8)])
  const pressed: string[] = []
  text.addEventListener('click', ({ target }) => pressed.push((target as Element).textContent))
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  expect(pressed).toEqual(['一', '四五'])
  manager.removeRange('mark-1')
  expect(text.querySelectorAll('[tabindex]')).toHaveLength(1)
})
