import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { HighlightEngine } from './engine'

let root: HTMLElement
let engine: HighlightEngine

function show(html: string) {
  root?.remove()
  root = Object.assign(document.createElement('div'), { innerHTML: html })
  document.body.append(root)
  engine = new HighlightEngine(root, () => {})
}
afterEach(() => root.remove())

/** From the beginning of the one words to the end of the others, as a reader drags over them. */
function select(from: string, to = from) {
  const range = document.createRange()
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    if (range.collapsed && text.data.includes(from)) range.setStart(text, text.data.indexOf(from))
    if (text.data.includes(to)) range.setEnd(text, text.data.indexOf(to) + to.length)
  }
  return range
}
const mark = (...words: [from: string, to?: string]) => engine.fromRange(select(...words), ['test'], 'none')!
const readMarked = (id: string) => engine.getDoms(id).map(piece => piece.textContent)

const block = (id: string, html: string) => `<p data-block-id="${id}">${html}</p>`
const tex = '<span class="math-tex">\\(a+b\\)</span>'
const typeset = '<span class="math-tex"><mjx-container><mjx-c>𝑎+𝑏</mjx-c></mjx-container></span>'

test.each([
  ['in one paragraph', block('a', '设矩阵可逆，矩阵'), ['可逆'], ['可逆']],
])('a mark %s stands on the same words at the next visit', (_name, html, words, marked) => {
  show(html)
  const source = mark(...(words as [string]))
  expect(readMarked(source.id)).toEqual(marked)
  show(html)
  engine.fromStore([{ source: JSON.parse(JSON.stringify(source)), classes: ['test'] }])
  expect(readMarked(source.id)).toEqual(marked)
})
