import { onBeforeUnmount, type Ref } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { getLeftTop } from '@/service/nav/leftTop'
import { unfold } from '@/service/nav/unfold'
import { persist, readStored } from '@/service/state/persist'
import { useDomListener } from '@/ui/useDomListener'
import { findBlock } from '@/ui/findBlock'
import { getPageTop, getScrollTop } from '@/ui/pagePosition'
import { readTurnedOffset } from '../readingPosition'
import { holdPlace } from '../scroll/holdPlace'
import { getReadingLine, getScrollTopOf } from '../scroll/scrollToBlock'
import { findFirstWords, type TextPlace } from './textPlace'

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

/** Where the reader is in a text. */
interface LeftPlace extends TextPlace {
  /** How far the text has been scrolled, or its pages turned, px. */
  top: number
  /** How far down in the window the words stand, px. */
  below: number
}
function notePlace(text: HTMLElement): LeftPlace {
  const turned = readTurnedOffset(text)
  if (turned) return { top: turned, below: getReadingLine(), ...findFirstWords(text, turned) }
  const blocks = [...text.querySelectorAll<HTMLElement>('[data-block-id]')]
  const first = blocks.find(block => block.getBoundingClientRect().top > 0)
  const below = first?.getBoundingClientRect().top ?? 0
  return { top: getScrollTop(), below, blockId: first?.dataset.blockId, passed: 0 }
}
/**
 * Finds the same lines when the text has been written anew: they stand elsewhere while formulas are still to be drawn, and
 * when folds are closed again.
 */
function findTop({ top, below, blockId, passed }: LeftPlace, text: Element) {
  const block = findBlock(blockId, text)
  if (!block) return top
  const shown = unfold(block)
  return getPageTop(shown) + passed * shown.clientHeight - below
}

/** For each article that was left, or went out of sight. */
const LEFT_KEY = 'leftPlaces'
const leftPlaces = readStored<Record<Id, LeftPlace>>(LEFT_KEY, {}, sessionStorage)
function noteLeft(articleId: Id, text: HTMLElement) {
  const place = notePlace(text)
  leftPlaces[articleId] = place
  persist(LEFT_KEY, JSON.stringify(leftPlaces), sessionStorage)
  return place
}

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

  /** The article that can be read. */
  let open: { id: Id; text: HTMLElement } | undefined
  /** The one that could be read last. */
  let lastId: Id | undefined
  let stopHolding = () => {}
  /** To call before an article is written: a long one can be read before all of it is there. */
  const startAtTop = () => window.scrollTo({ top: 0, behavior: 'instant' })
  /** For an article that has just been written. */
  function openPlace(text: HTMLElement) {
    const bookTop = takeBookTop()
    const id = place.articleId
    open = { id, text }
    if (isTurning.value) return
    const { anchor, _translateXNum: blockId } = place
    const left = leftPlaces[id]
    const same = lastId === id ? left : undefined // it was only written anew
    const top = same ? same.top : takeHiddenTop() || getLeftTop() || (anchor ? 0 : bookTop)
    const block =
      typeof blockId === 'string'
        ? findBlock(blockId, text)
        : !same && !top && anchor && text.querySelector(`#${CSS.escape(anchor)}`)
    if (!block && !top) return // it has begun at its top, and may have been scrolled since
    const shown = block && unfold(block)
    const lines = left && Math.abs(left.top - top) < 2 ? left : undefined
    const release = holdPlace(text, () =>
      shown ? getScrollTopOf(shown) : lines ? findTop(lines, text) : top,
    )
    const timer = setTimeout(release, HOLD_MS)
    stopHolding = () => {
      clearTimeout(timer)
      release()
    }
  }
  /** To call before the text gives way to another. */
  function leavePlace() {
    stopHolding()
    if (!open) return // another try after a failure
    noteLeft(open.id, open.text)
    lastId = open.id
    open = undefined
  }

  onBeforeUnmount(() => {
    const top = open ? notePlace(open.text).top : 0
    if (top <= LEAST_TOP) return
    sessionStorage.setItem(getKey(), String(top))
    sessionStorage.setItem(getArticleKey(), String(open!.id))
  })
  // it may be loaded anew when it is shown again: phones need the memory, and readers reload pages
  useDomListener(document, 'visibilitychange', () => {
    if (!document.hidden) sessionStorage.removeItem(HIDDEN_KEY)
    else if (open) sessionStorage.setItem(HIDDEN_KEY, `${noteLeft(open.id, open.text).top} ${location.hash}`)
  })
  return { startAtTop, openPlace, leavePlace }
}
