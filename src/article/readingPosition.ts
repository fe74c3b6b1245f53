import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { getScrollTop } from '@/ui/pagePosition'
import { measurePageScroll, watchPageScroll } from './scroll/watchPageScroll'
import { selectTextParts } from './textParts'

/** How far the bottom of the window has come in the page, 0 to 100. A page that can't be scrolled has been read. */
export function measurePercent({ top, pageHeight, windowHeight } = measurePageScroll()) {
  if (pageHeight <= windowHeight) return 100
  if (top <= 0) return 0
  const percent = ((top + windowHeight) / pageHeight) * 100
  return percent > 99.9 ? 100 : percent
}
/** Reports it whenever the page is scrolled. Returns the way to stop. */
export const watchPercent = (report: (percent: number) => void) =>
  watchPageScroll(scroll => report(measurePercent(scroll)))

function listBlocks(parent: Element) {
  const added = selectTextParts()
  return [...parent.children].filter(child => !child.matches(added)) as HTMLElement[]
}

const TASK_CARDS = ['reading', 'paper', 'file', 'code']
  .map(type => `.ebook-card[data-ebook-type="${type}"]`)
  .join()
const isBlank = (element: Element) => !element.textContent?.trim()

/** How far the text has been moved to the left to show a later page, in px. */
export const readTurnedOffset = (text: HTMLElement) =>
  Number(/-([\d.]+)/.exec(text.style.transform)?.[1] ?? 0)

/**
 * The block at the reading line, or of an opened book the first of the pages that are shown: where bookmarks go, and
 * what stays in sight when the layout changes. An empty one only with `returnRaw`.
 */
export function findCurrentBlock(returnRaw = false) {
  const text = document.getElementById('text-wrap')
  if (!text) return undefined
  const { readerHeaderHeight, readerFocusHeaderHeight } = useGlobalStore()
  const isInColumns = text.closest('.is-turn-page-mode') !== null
  const line = isInColumns
    ? readTurnedOffset(text) - 1 // blocks tell their place in whole pixels
    : getScrollTop() + (useFocusStore().isFocusMode ? readerHeaderHeight : readerFocusHeaderHeight)

  const find = (blocks: HTMLElement[]) =>
    isInColumns
      ? (blocks.find(block => block.offsetLeft >= line) ?? blocks.at(-1))
      : (blocks.filter(block => block.offsetParent && block.offsetTop <= line).at(-1) ?? blocks[0])
  const hasWords = (block: HTMLElement) =>
    !isBlank(block) &&
    !block.querySelector(TASK_CARDS) &&
    (isInColumns ? block.offsetLeft >= line : block.offsetTop > line)

  const blocks = listBlocks(text)
  let found = find(blocks)
  if (found?.classList[0] === 'wrapper-div') found = find(listBlocks(found)) ?? found
  if (found && !returnRaw && !found.matches('.img-container') && isBlank(found)) found = blocks.find(hasWords)
  // a table's frame and the like have no id of their own
  return found?.dataset.blockId ? found : (found?.querySelector<HTMLElement>('[data-block-id]') ?? found)
}
