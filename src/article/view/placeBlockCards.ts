import { getPageTop } from '@/ui/pagePosition'
import { findBlock } from '@/ui/findBlock'

/** How much higher than its block a group of cards starts, px. */
const ABOVE_BLOCK = 14
const GAP = 15
/** Room below the column's last card, px. */
const BELOW = 57

/**
 * Puts each group of task cards beside its block, or below the group before it where there is no room,
 * or lets them all follow each other.
 */
export function placeBlockCards(column: HTMLElement, isBesideBlocks: boolean) {
  const groups = [...column.querySelectorAll<HTMLElement>('.blockIdWrap')]
  const position = isBesideBlocks ? 'absolute' : 'static'
  for (const element of [...groups, ...column.querySelectorAll<HTMLElement>('.blockIdCard')])
    element.style.position = position
  if (!isBesideBlocks) {
    column.style.height = 'auto'
    return
  }

  // everything is measured first: reading between the changes would lay the page out for each group
  const columnTop = getPageTop(column)
  const measured = groups.map(group => {
    const block = findBlock(group.dataset.blockId)
    const lastCard = group.lastElementChild as HTMLElement | null
    return {
      group,
      blockTop: block ? getPageTop(block) - columnTop : 0,
      height: lastCard ? lastCard.offsetTop + lastCard.offsetHeight : 0,
    }
  })
  const articleHeight = document.getElementById('article')?.offsetHeight ?? 0

  let bottom = -GAP
  for (const { group, blockTop, height } of measured) {
    const top = Math.max(blockTop - ABOVE_BLOCK, bottom + GAP)
    group.style.top = `${top}px`
    bottom = top + height
  }
  column.style.height = `${Math.max(bottom + BELOW, articleHeight)}px`
}
