import { unfold } from '@/service/nav/unfold'
import { getPageTop } from '@/ui/pagePosition'

const AIR = 20

const readLength = (name: string) =>
  parseInt(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0

/** How far down in the window one begins to read, below the reader's header, px. */
export const getReadingLine = () =>
  readLength('--safe-top') + readLength('--reader-header-height') + readLength('--reader-article-space') + AIR

/** Where the window has to stand for a block to be read from its first line. */
const getScrollTopOf = (block: Element) => getPageTop(block) - getReadingLine()

export const scrollToBlock = (block: Element) =>
  window.scrollTo({ top: getScrollTopOf(unfold(block)), behavior: 'instant' })
