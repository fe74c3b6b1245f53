import { joinAround } from './highlight/painter'
import { readTex } from '@/ui/formulaText'
import { FORMULA } from './highlight/passage'
import { selectTextParts } from './textParts'

const BLOCK = '[data-block-id]'
/** Stands between blocks and in place of cards, so that no words reach across. */
const GAP = '\n'

/** Some words of the text, or a formula. */
interface Part {
  node: Text | HTMLElement
  words: string
}

/**
 * Reads an article as the platform does when it searches: with the explanations that show at a tap, and with formulas
 * as they were written.
 */
function* listParts(parent: Node, foreign: string): Generator<Part> {
  for (const node of parent.childNodes) {
    if (node instanceof Text) yield { node, words: node.data }
    else if (!(node instanceof HTMLElement)) continue
    else if (node.matches(FORMULA))
      yield { node, words: readTex(node) ?? node.textContent.replace(/\\[()[\]]/g, '') }
    else if (node.matches(foreign)) yield { node, words: GAP }
    else yield* listParts(node, foreign)
  }
}

/** Readers' marks are found again beside this one: their engine looks through its class. */
function wrap(node: Part['node']) {
  const mark = document.createElement('mark')
  mark.className = 'mark-bg'
  node.replaceWith(mark)
  mark.append(node)
  return mark
}
function markPart({ node }: Part, start: number, end: number) {
  if (node instanceof Text) {
    if (end < node.length) node.splitText(end)
    return wrap(start > 0 ? node.splitText(start) : node)
  }
  return node.closest<HTMLElement>('mark.mark-bg') ?? wrap(node) // it may hold the words twice
}

/**
 * Marks each place in an article where some words stand, letter case aside. Returns the marks of each place, in
 * reading order: bold text and the like part a place into several. A formula is marked as a whole.
 */
export function markWords(text: HTMLElement, words: string) {
  const parts: (Part & { start: number })[] = []
  let all = ''
  let block: Element | null = null
  const foreign = `.ebook-card:not([data-ebook-type="mark"]), style, ${selectTextParts()}`
  for (const part of listParts(text, foreign)) {
    const ownBlock = part.node.parentElement!.closest(BLOCK)
    if (ownBlock !== block) all += GAP
    block = ownBlock
    if (part.words !== GAP) parts.push({ ...part, start: all.length })
    all += part.words
  }

  const pattern = new RegExp(words.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'gi')
  const places = Array.from(all.matchAll(pattern), ({ index }) => ({
    start: index,
    marks: [] as HTMLElement[],
  }))
  // from the end, so that what is left of a parted text keeps its offsets
  let n = places.length - 1
  for (const part of parts.reverse()) {
    for (; n >= 0 && places[n]!.start + words.length > part.start; n--) {
      const place = places[n]!
      const from = place.start - part.start
      place.marks.unshift(markPart(part, Math.max(from, 0), Math.min(from + words.length, part.words.length)))
      if (from < 0) break // it begins in the part before
    }
  }
  return places.map(({ marks }) => marks)
}

export function unmarkWords(text: HTMLElement) {
  for (const mark of text.querySelectorAll('mark.mark-bg')) {
    const [first, last] = [mark.firstChild!, mark.lastChild!]
    mark.replaceWith(...mark.childNodes)
    joinAround(first, last)
  }
}
