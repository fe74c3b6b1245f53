import { readFormula } from '@/ui/formulaText'
import { selectTextParts } from '../textParts'

/** Typeset while the article is read. Its text changes then, and must not be parted before. */
export const FORMULA = '.math-tex'

/** What authors have put into the text without being text that can be marked: cards and the explanations of terms. */
const NO_WORDS =
  '.ebook-card:not([data-ebook-type="mark"]), [data-ebook-type="mark"] > :first-child:not(:last-child)'

/** A text node, or a formula or something foreign as a whole. */
interface Part {
  node: Text | HTMLElement
  /** Offsets in the text of the passage. */
  start: number
  end: number
}

/** A stretch of `text`, which stands in `parts`. */
export interface Passage {
  parts: Part[]
  text: string
  start: number
  end: number
}

/** What comes after a node and all that is in it. */
function findNext(node: Node): Node | null {
  for (let last: Node | null = node; last; last = last.parentNode)
    if (last.nextSibling) return last.nextSibling
  return null
}

/** The text from the beginning of one node to the end of another, which lies behind the first or around it. */
export function readText(first: Node, last: Node): Omit<Passage, 'start' | 'end'> {
  const end = findNext(last)
  const wholes = `${FORMULA}, ${NO_WORDS}, ${selectTextParts()}`
  const parts: Part[] = []
  let text = ''
  for (let node: Node | null = first; node && node !== end;) {
    if (node instanceof Text || (node instanceof HTMLElement && node.matches(wholes))) {
      const start = text.length
      text += node.textContent
      parts.push({ node, start, end: text.length })
      node = findNext(node)
    } else node = node.firstChild ?? findNext(node)
  }
  return { parts, text }
}

export const getSelectedParts = ({ parts, start, end }: Passage) =>
  parts.filter(part => part.start < end && part.end > start)

/** As text, a drawn formula loses its form: fractions and powers are gone. What is taken along has it as TeX. */
export type FormulaWords = 'as drawn' | 'as TeX'

/** The element in whose lines a node stands. */
function findBlock(node: Node) {
  let element = node.parentElement!
  while (/^(inline|contents)/.test(getComputedStyle(element).display)) element = element.parentElement!
  return element
}
/** Folds may be closed. */
const isShown = (node: Node) => findBlock(node).getClientRects().length > 0

/** What one reads there. The text also has what lies between the words: cards, explanations, and what is folded away. */
const listWords = (passage: Passage, formulas: FormulaWords) =>
  getSelectedParts(passage)
    .filter(({ node }) => (node instanceof Text || node.matches(FORMULA)) && isShown(node))
    .map(({ node, start, end }) => ({
      node,
      words:
        formulas === 'as TeX' && !(node instanceof Text)
          ? readFormula(node)
          : passage.text.slice(Math.max(start, passage.start), Math.min(end, passage.end)),
    }))

export const readWords = (passage: Passage, formulas: FormulaWords) =>
  listWords(passage, formulas)
    .map(({ words }) => words)
    .join('')

/**
 * The words to take along: each block on a line of its own, which no formula breaks, and the cells of a table's row
 * side by side.
 */
export function readLines(passage: Passage, formulas: FormulaWords) {
  let lines = ''
  let block: Element | undefined
  for (const { node, words } of listWords(passage, formulas)) {
    const ownBlock = findBlock(node)
    const isCode = getComputedStyle(ownBlock).whiteSpace.startsWith('pre')
    const piece = isCode ? words : words.replace(/\s+/g, ' ')
    if (ownBlock !== block) {
      if (!piece.trim()) continue // between the blocks
      const row = ownBlock.closest('tr')
      if (block) lines += row && row === block.closest('tr') ? '\t' : '\n'
      block = ownBlock
    } else if (node.previousSibling instanceof HTMLBRElement) lines += '\n'
    lines += piece
  }
  return lines.trim()
}

/** Selections that begin behind a formula, or end before it, may still have an end at its edge. */
function isFormulaSelected(formula: HTMLElement, range: Range) {
  if (!formula.matches(FORMULA)) return false
  const selected = document.createRange()
  selected.selectNodeContents(formula)
  if (formula.contains(range.startContainer)) selected.setStart(range.startContainer, range.startOffset)
  if (formula.contains(range.endContainer)) selected.setEnd(range.endContainer, range.endOffset)
  return selected.toString() !== ''
}

/**
 * The text that a selection covers in `root`; nothing if that is blank or foreign. Browsers let a selection end in the
 * block behind the last selected word: a triple click does.
 */
export function readSelection(range: Range, root: HTMLElement): Passage | undefined {
  const findTopNode = (node: Node) => {
    let top: Node | null = node
    while (top && top.parentNode !== root) top = top.parentNode
    return top ?? root
  }
  const [first, last] = [range.startContainer, range.endContainer].map(findTopNode) as [Node, Node]
  const { parts, text } = readText(first, last)

  const selected = parts.flatMap(({ node, start, end }) => {
    if (!range.intersectsNode(node)) return []
    if (!(node instanceof Text)) return isFormulaSelected(node, range) ? [{ start, end }] : []
    const from = node === range.startContainer ? start + range.startOffset : start
    const to = node === range.endContainer ? start + range.endOffset : end
    return text.slice(from, to).trim() ? [{ start: from, end: to }] : []
  })
  return selected[0] && { parts, text, start: selected[0].start, end: selected.at(-1)!.end }
}
