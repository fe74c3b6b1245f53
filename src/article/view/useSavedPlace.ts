import { onBeforeUnmount, type Ref } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { getLeftTop } from '@/service/nav/leftTop'
import { findShown, unfold } from '@/service/nav/unfold'
import { getPageOwner } from '@/service/session/pageOwner'
import { persist, readStored } from '@/service/state/persist'
import { useDomListener } from '@/ui/useDomListener'
import { getPageTop, getScrollTop } from '@/ui/pagePosition'
import { readTurnedOffset } from '../readingPosition'
import { holdPlace } from '../scroll/holdPlace'
import { getReadingLine } from '../scroll/scrollToBlock'
import { findFirstWords, findNamed, type TextPlace } from './textPlace'

const HOLD_MS = 5000
/** So near to the top nothing needs to be remembered, px. */
const LEAST_TOP = 100

/** Whose places the tab keeps. Where another reader was, nobody has read: the place would count as their progress. */
const READER_KEY = 'placesReader'
const formerReader = sessionStorage.getItem(READER_KEY)
if (formerReader && getPageOwner() && formerReader !== String(getPageOwner()))
  for (const key of Object.keys(sessionStorage))
    if (/^(savedScroll|hiddenScroll|leftPlaces)/.test(key)) sessionStorage.removeItem(key)

/** Where a page was read when it went out of sight, with its address. */
const HIDDEN_KEY = 'hiddenScrollPosition'
function readHiddenTop() {
  const [top, address] = sessionStorage.getItem(HIDDEN_KEY)?.split(' ') ?? []
  return address === location.hash ? Number(top) : 0
}

/** Where the reader is in a text. */
interface LeftPlace extends TextPlace {
  /** How far the text has been scrolled, or its pages turned, px. */
  top: number
  /** How far down in the window the words stand, px. */
  below: number
  /** Numbers of the folds that were open. */
  folds?: number[]
}
const listFolds = (text: HTMLElement) => [...text.querySelectorAll('.content-collapse')]
function notePlace(text: HTMLElement): LeftPlace {
  const turned = readTurnedOffset(text)
  if (turned) return { top: turned, below: getReadingLine(), ...findFirstWords(text, turned) }
  const blocks = [...text.querySelectorAll<HTMLElement>('[data-block-id]')]
  const first = blocks.find(block => block.getBoundingClientRect().top > 0)
  const below = first?.getBoundingClientRect().top ?? 0
  return { top: getScrollTop(), below, blockId: first?.dataset.blockId, passed: 0 }
}
/** Where the window has to stand for the same lines. While formulas are still to be drawn, that is elsewhere. */
function findTop({ top, below, blockId, passed }: LeftPlace, text: HTMLElement) {
  const block = findNamed(text, blockId)
  if (!block) return top
  const shown = findShown(block)
  return getPageTop(shown) + passed * shown.clientHeight - below
}

/** For each article that was left, or went out of sight. */
const LEFT_KEY = 'leftPlaces'
const leftPlaces = readStored<Record<Id, LeftPlace>>(LEFT_KEY, {}, sessionStorage)
function noteLeft(articleId: Id, text: HTMLElement) {
  const isOpen = (fold: Element) => getComputedStyle(fold).display !== 'none'
  const folds = listFolds(text).flatMap((fold, index) => (isOpen(fold) ? [index] : []))
  const place = { ...notePlace(text), folds }
  leftPlaces[articleId] = place
  persist(LEFT_KEY, JSON.stringify(leftPlaces), sessionStorage)
  const reader = getPageOwner() // a guest may be the same one, whose session has ended
  if (reader) sessionStorage.setItem(READER_KEY, String(reader))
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
  const readBookTop = () =>
    sessionStorage.getItem(getArticleKey()) === String(place.articleId)
      ? Number(sessionStorage.getItem(getKey()))
      : 0

  /** The article that can be read. */
  let open: { id: Id; text: HTMLElement } | undefined
  /** The one that could be read last. */
  let lastId: Id | undefined
  /** Where the reader begins. */
  let openedAt: LeftPlace | undefined
  /** What the address named then. */
  let openedFor: string | undefined
  let release = () => {}
  let timer: ReturnType<typeof setTimeout>

  /** To call before an article is asked for: a long one can be read before all of it is there. */
  const startAtTop = () => window.scrollTo({ top: 0, behavior: 'instant' })
  /** For an article that is about to be written. Gives the block that is to be read first. */
  function openPlace(text: HTMLElement) {
    const { articleId, anchor = '', _translateXNum: jump } = place
    const left = leftPlaces[articleId]
    /** What was an opened book then, whose pages Back would turn to, may be scrolled now. */
    const wasTurned = !!left?.blockId && left.blockId === history.state.turnedTo?.blockId
    const isWrittenAnew = lastId === articleId && openedFor === anchor
    const same = isWrittenAnew || wasTurned ? left : undefined
    release()
    openedAt = undefined
    openedFor = anchor
    if (isTurning.value) return
    const top = same ? same.top : readHiddenTop() || getLeftTop() || (anchor ? 0 : readBookTop())
    const wanted = typeof jump === 'string' ? jump : same || top ? '' : anchor
    if (!wanted && !top) return
    const isLeft = !wanted && left && Math.abs(left.top - top) < 2
    const target = isLeft ? left : { top, below: getReadingLine(), blockId: wanted, passed: 0 }
    release = holdPlace(text, () => findTop(target, text))
    openedAt = target
    return target.blockId
  }
  /** For the same article, now that all of it is there. */
  function settlePlace(text: HTMLElement) {
    open = { id: place.articleId, text }
    if ((place.anchor ?? '') !== openedFor) openPlace(text) // another place was chosen meanwhile
    const folds = listFolds(text).filter((_, index) => openedAt?.folds?.includes(index))
    for (const wanted of [...folds, findNamed(text, openedAt?.blockId)]) if (wanted) unfold(wanted)
    timer = setTimeout(release, HOLD_MS)
    // only now: who has left before comes back to the same place. The articles that follow begin at their top
    for (const key of [HIDDEN_KEY, getKey(), getArticleKey()]) sessionStorage.removeItem(key)
  }
  /** To call before the text gives way to another. */
  function leavePlace() {
    clearTimeout(timer)
    release()
    if (!open) return // another try after a failure
    noteLeft(open.id, open.text)
    lastId = open.id
    openedFor = place.anchor ?? ''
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
  return { startAtTop, openPlace, settlePlace, leavePlace }
}
