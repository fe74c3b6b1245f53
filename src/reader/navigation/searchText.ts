import { markWords, unmarkWords } from '@/article/markWords'
import { unfold } from '@/service/nav/unfold'
import { findBlock } from '@/ui/findBlock'
import { getPageTop } from '@/ui/pagePosition'

const SHOWN_MS = 3000
/** From the window's top to the hit, px. */
const AIR = 80

let timer: ReturnType<typeof setTimeout>

/**
 * Marks a keyword in an article for a moment, and gives one of its places: the `index`th in its block. A keyword that
 * stands in a card isn't marked, so there the block has to do.
 */
export function markHit(text: HTMLElement, keyword: string, blockId: string, index: number) {
  clearTimeout(timer)
  unmarkWords(text)
  const block = findBlock(blockId, text)
  const hits = markWords(text, keyword).filter(([first]) => block?.contains(first!))
  const hit = hits[Math.min(index, hits.length - 1)]
  for (const mark of hit ?? []) mark.style.background = '#ff9632'

  timer = setTimeout(unmarkWords, SHOWN_MS, text)
  return hit?.[0] ?? block
}

export function searchText(...hit: Parameters<typeof markHit>) {
  const place = markHit(...hit)
  if (place) window.scrollTo({ top: getPageTop(unfold(place)) - AIR, behavior: 'instant' })
}
