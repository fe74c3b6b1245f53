import { unfold } from '@/service/nav/unfold'
import { getPageTop } from '@/ui/pagePosition'

const AIR = 20

const readLength = (name: string) =>
  parseInt(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0

/** Where the window has to stand for a block to be read from its first line, below the reader's header. */
export const getScrollTopOf = (block: Element) =>
  getPageTop(block) - readLength('--reader-header-height') - readLength('--reader-article-space') - AIR

export const scrollToBlock = (block: Element) =>
  window.scrollTo({ top: getScrollTopOf(unfold(block)), behavior: 'instant' })
