import { findShown } from '@/service/nav/unfold'
import { findBlock } from '@/ui/findBlock'
import { getPageTop, getScrollTop } from '@/ui/pagePosition'
import { readTurnedOffset } from '../readingPosition'
import { getReadingLine } from '../scroll/scrollToBlock'

/** Words of the text that are found again when it has been laid out anew. */
export interface TextPlace {
  blockId?: string
  /** The share of the block that lies before them. Beside the block there is less than none, or more than all. */
  passed?: number
  /** How far the text was scrolled, or its pages turned, px. Texts without blocks have only that. */
  top?: number
}

/** A block, or anything else that an address names. */
export const findNamed = (text: Element, id?: string) =>
  id ? text.querySelector<HTMLElement>(`[data-block-id="${CSS.escape(id)}"], [id="${CSS.escape(id)}"]`) : null

/** What stands first in the columns that begin `start` px from the text's beginning. */
export function findFirstWords(text: HTMLElement, start: number): TextPlace {
  const left = text.getBoundingClientRect().left + start - 1
  let found: HTMLElement | undefined
  let passed = 0
  for (const block of text.querySelectorAll<HTMLElement>('[data-block-id]')) {
    const columns = [...block.getClientRects()]
    const index = columns.findIndex(column => column.left >= left)
    if (index < 0) continue
    if ((!found || found.contains(block)) && columns[index]!.left < left + text.clientWidth) {
      found = block
      passed = index / columns.length
    }
    if (index === 0) break // all others come later
  }
  return { blockId: found?.dataset.blockId, passed }
}

/** How far from the text's beginning the column with these words stands, px. */
export function findColumn(text: HTMLElement, { blockId, passed = 0 }: TextPlace) {
  const columns = findBlock(blockId, text)?.getClientRects() ?? []
  const index = Math.floor(passed * columns.length + 0.001) // 15 of 22 would become 14
  const column = columns[Math.max(0, Math.min(index, columns.length - 1))] // of a scrolled text, it may lie beside the block
  return column && column.left - text.getBoundingClientRect().left
}

/** What stands at the line where one reads. */
function findReadWords(text: HTMLElement): TextPlace {
  const line = getReadingLine()
  let found: TextPlace = {}
  for (const block of text.querySelectorAll<HTMLElement>('[data-block-id]')) {
    const { top, height } = block.getBoundingClientRect()
    if (!height) continue // folded away
    if (found.blockId && top > line) break // all others come later
    found = { blockId: block.dataset.blockId, passed: (line - top) / height }
  }
  return found
}

/** Where the reader is in the text, be it scrolled or turned page by page. */
export function readPlace(text: HTMLElement) {
  const turned = readTurnedOffset(text)
  if (turned) return { top: turned, ...findFirstWords(text, turned) }
  const top = getScrollTop()
  return { top, ...(top && findReadWords(text)) }
}

/** Where the window has to stand for a place to be read. While formulas are still to be drawn, that is elsewhere. */
export function findTop(text: HTMLElement, { blockId, passed = 0, top }: TextPlace) {
  const block = findNamed(text, blockId)
  if (!block) return top
  const shown = findShown(block)
  return getPageTop(shown) + passed * shown.getBoundingClientRect().height - getReadingLine()
}
