import { joinAround } from './highlight/painter'
import { readText } from './highlight/passage'

const BLOCK = '[data-block-id]'
/** Stands between blocks and in place of formulas and cards, so that no words reach across. */
const GAP = '\n'

/** Readers' marks are found again beside this one: their engine looks through its class. */
function markPart(node: Text, start: number, end: number) {
  if (end < node.length) node.splitText(end)
  const words = start > 0 ? node.splitText(start) : node
  const mark = document.createElement('mark')
  mark.className = 'mark-bg'
  words.replaceWith(mark)
  mark.append(words)
  return mark
}

/**
 * Marks each place in an article where some words stand, letter case aside. Returns the marks of each place, in
 * reading order: bold text and the like part a place into several.
 */
export function markWords(text: HTMLElement, words: string) {
  const parts: { node: Text; start: number }[] = []
  let all = ''
  let block: Element | null = null
  for (const { node } of readText(text, text).parts) {
    const parent = node.parentElement!
    if (parent.closest(BLOCK) !== block) all += GAP
    block = parent.closest(BLOCK)
    const isWords = node instanceof Text && !parent.matches('style')
    if (isWords) parts.push({ node, start: all.length })
    all += isWords ? node.data : GAP
  }

  const pattern = new RegExp(words.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'gi')
  const places = Array.from(all.matchAll(pattern), ({ index }) => ({
    start: index,
    marks: [] as HTMLElement[],
  }))
  // from the end, so that what is left of a parted text keeps its offsets
  let n = places.length - 1
  for (const { node, start } of parts.reverse()) {
    for (; n >= 0 && places[n]!.start + words.length > start; n--) {
      const place = places[n]!
      const from = place.start - start
      place.marks.unshift(markPart(node, Math.max(from, 0), Math.min(from + words.length, node.length)))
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
