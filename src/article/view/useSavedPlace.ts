import { onBeforeUnmount, type Ref } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { getLeftTop } from '@/service/nav/leftTop'
import { unfold } from '@/service/nav/unfold'
import { useDomListener } from '@/ui/useDomListener'
import { findBlock } from '@/ui/findBlock'
import { getPageTop, getScrollTop } from '@/ui/pagePosition'
import { holdPlace } from '../scroll/holdPlace'
import { getScrollTopOf } from '../scroll/scrollToBlock'

const HOLD_MS = 5000
/** So near to the top nothing needs to be remembered, px. */
const LEAST_TOP = 100

/** Where a page was read when it went out of sight, with its address. */
const HIDDEN_KEY = 'hiddenScrollPosition'
function takeHiddenTop() {
  const [top, address] = sessionStorage.getItem(HIDDEN_KEY)?.split(' ') ?? []
  sessionStorage.removeItem(HIDDEN_KEY)
  return address === location.hash ? Number(top) : 0
}

/**
 * Where the reader is in the text. `findTop` finds the same lines when it has been written anew: they stand elsewhere while
 * formulas are still to be drawn, and when folds are closed again.
 */
function notePlace() {
  const top = getScrollTop()
  const blocks = [...document.querySelectorAll<HTMLElement>('#text-wrap [data-block-id]')]
  const first = blocks.find(block => block.getBoundingClientRect().top > 0)
  const [blockId, below] = [first?.dataset.blockId, first?.getBoundingClientRect().top ?? 0]
  const findTop = (text: Element) => {
    const block = findBlock(blockId, text)
    return block ? getPageTop(unfold(block)) - below : top
  }
  return { top, findTop }
}
/** For each article that was left. */
const leftPlaces = new Map<Id, ReturnType<typeof notePlace>>()

/** Opens an article where the reader wants to be, and remembers where they left the book. */
export function useSavedPlace(
  place: { bookId: Id; articleId: Id; anchor?: string; _translateXNum?: number | string },
  isTurning: Readonly<Ref<boolean>>,
) {
  const getKey = () => `savedScrollPosition_${place.bookId}`
  /** Beside the place: the article that it belongs to. */
  const getArticleKey = () => `savedScrollArticle_${place.bookId}`
  function takeBookTop() {
    const [top, articleId] = [getKey(), getArticleKey()].map(key => {
      const value = sessionStorage.getItem(key)
      sessionStorage.removeItem(key) // in any case: the articles that follow begin at their top
      return value
    })
    return articleId === String(place.articleId) ? Number(top) : 0
  }

  /** The article whose text is there. */
  let openId: Id | undefined
  /** The one whose text was there last. */
  let lastId: Id | undefined
  let stopHolding = () => {}
  /** For an article that has just been written. */
  function openPlace(text: HTMLElement) {
    const bookTop = takeBookTop()
    openId = place.articleId
    if (isTurning.value) return
    const { anchor, _translateXNum: blockId } = place
    const left = leftPlaces.get(openId)
    const same = lastId === openId ? left : undefined // it was only written anew
    const top = same ? same.top : takeHiddenTop() || getLeftTop() || (anchor ? 0 : bookTop)
    const block =
      typeof blockId === 'string'
        ? findBlock(blockId, text)
        : !same && !top && anchor && text.querySelector(`#${CSS.escape(anchor)}`)
    if (!block && !top) return window.scrollTo({ top: 0, behavior: 'instant' })
    const shown = block && unfold(block)
    const findTop = () => (left && Math.abs(left.top - top) < 2 ? left.findTop(text) : top)
    const release = holdPlace(text, () => (shown ? getScrollTopOf(shown) : findTop()))
    const timer = setTimeout(release, HOLD_MS)
    stopHolding = () => {
      clearTimeout(timer)
      release()
    }
  }
  /** To call before the text gives way to another. */
  function leavePlace() {
    stopHolding()
    if (openId === undefined) return // another try after a failure
    leftPlaces.set(openId, notePlace())
    lastId = openId
    openId = undefined
  }

  onBeforeUnmount(() => {
    const top = getScrollTop()
    if (top <= LEAST_TOP) return
    sessionStorage.setItem(getKey(), String(top))
    sessionStorage.setItem(getArticleKey(), String(place.articleId))
  })
  // it may be loaded anew when it is shown again: phones need the memory, and readers reload pages
  useDomListener(document, 'visibilitychange', () => {
    if (document.hidden) sessionStorage.setItem(HIDDEN_KEY, `${getScrollTop()} ${location.hash}`)
    else sessionStorage.removeItem(HIDDEN_KEY)
  })
  return { openPlace, leavePlace }
}
