import { findBlock } from '@/ui/findBlock'

/** Words of the text that are found again when it has been laid out anew. */
export interface TextPlace {
  blockId?: string
  /** The share of the block that lies before them. */
  passed: number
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
export function findColumn(text: HTMLElement, { blockId, passed }: TextPlace) {
  const columns = findBlock(blockId, text)?.getClientRects() ?? []
  const column = columns[Math.floor(passed * columns.length + 0.001)] // 15 of 22 would become 14
  return column && column.left - text.getBoundingClientRect().left
}
