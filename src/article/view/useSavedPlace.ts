import { onBeforeUnmount, watch, type Ref } from 'vue'
import { useRouter } from 'vue-router'
import type { Id } from '@/service/http/apiTypes'
import { keepHere, readKept } from '@/service/nav/keepInHistory'
import { unfold } from '@/service/nav/unfold'
import { getPageOwner } from '@/service/session/pageOwner'
import { persist, readStored } from '@/service/state/persist'
import { holdPlace } from '@/ui/holdPlace'
import { startPageAtTop } from '@/ui/pagePosition'
import { useDomListener } from '@/ui/useDomListener'
import { findNamed, findTop, readPlace, type TextPlace } from './textPlace'

/** So near to the top nothing needs to be remembered, px. */
const LEAST_TOP = 100

interface LeftPlace extends TextPlace {
  /** Each visit of an article has a place of its own. */
  visit: number
  articleId: Id
  /** Numbers of the folds that were open. */
  folds: number[]
}
const KEY = 'readPlaces'
const kept = readStored<{ reader?: Id; places: LeftPlace[] }>(KEY, { places: [] }, sessionStorage)
/** Where another reader was, nobody has read: the place would count as their progress. */
function getPlaces() {
  const reader = getPageOwner() ?? kept.reader // a guest may be the same one, whose session has ended
  if (kept.reader && kept.reader !== reader) kept.places = []
  kept.reader = reader
  return kept.places
}
function keep(left: LeftPlace) {
  kept.places = [...getPlaces().filter(({ visit }) => visit !== left.visit), left]
  persist(KEY, JSON.stringify(kept), sessionStorage)
}

/** Names the open entry of the tab's history. */
function readVisit() {
  const visit = readKept<number>('visit') ?? Date.now()
  keepHere('visit', visit)
  return visit
}

const listFolds = (text: HTMLElement) => [...text.querySelectorAll('.content-collapse')]
function listOpenFolds(text: HTMLElement) {
  const isOpen = (fold: Element) => getComputedStyle(fold).display !== 'none'
  return listFolds(text).flatMap((fold, index) => (isOpen(fold) ? [index] : []))
}

/** Opens an article where the reader wants to be, and remembers where they left it. */
export function useSavedPlace(
  place: { bookId: Id; articleId: Id; anchor?: string; _translateXNum?: number | string },
  isTurning: Readonly<Ref<boolean>>,
  turnToPlace: (place?: TextPlace) => void,
) {
  /** Under this stands how far down the reader was when they left the book, px. */
  const getBookKey = () => `savedScrollPosition_${place.bookId}`

  let visit = 0
  /** The article that can be read. */
  let open: { id: Id; text: HTMLElement } | undefined
  /** Where the reader begins, and what the address named then. */
  let begin: Partial<LeftPlace> | undefined
  let begunFor: string | undefined
  let release = () => {}

  /** What the layout's change has asked for, else where this visit was, else what the address names or the book was left at. */
  function findPlace(): typeof begin {
    const { articleId, anchor, _translateXNum: jump } = place
    if (jump && typeof jump === 'string') return { blockId: jump }
    const own = getPlaces().filter(left => left.articleId === articleId)
    const left = own.find(left => left.visit === visit)
    if (left || isTurning.value) return left // others begin at their first page
    if (anchor) return { blockId: anchor }
    return own.find(({ top }) => String(top) === sessionStorage.getItem(getBookKey()))
  }
  function openAt(wanted: typeof begin, text: HTMLElement) {
    release()
    begin = wanted
    if (isTurning.value) turnToPlace(wanted)
    else release = wanted ? holdPlace(text, () => findTop(text, wanted)) : startPageAtTop()
  }
  function noteLeft() {
    if (!open) return 0 // another try after a failure
    const left = { ...readPlace(open.text), visit, articleId: open.id, folds: listOpenFolds(open.text) }
    keep(left)
    return left.top
  }

  /** To call before an article is asked for: a long one can be read before all of it is there. */
  function startAtTop() {
    window.scrollTo({ top: 0, behavior: 'instant' })
    turnToPlace()
  }
  /** For an article that is about to be written. Gives the block that is to be read first. */
  function openPlace(text: HTMLElement) {
    visit = readVisit()
    begunFor = place.anchor
    openAt(findPlace(), text)
    return begin?.blockId
  }
  /** For the same article, now that all of it is there. */
  function settlePlace(text: HTMLElement) {
    open = { id: place.articleId, text }
    if (place.anchor !== begunFor) openPlace(text) // another place was chosen meanwhile
    const folds = listFolds(text).filter((_, index) => begin?.folds?.includes(index))
    for (const wanted of [...folds, findNamed(text, begin?.blockId)]) if (wanted) unfold(wanted)
    // only now: who has left before comes back to the same place. The articles that follow begin at their top
    sessionStorage.removeItem(getBookKey())
  }
  /** To call before the text gives way to another. */
  function leavePlace() {
    release()
    noteLeft()
    open = undefined
  }

  // links within the text are steps, too
  watch(
    useRouter().currentRoute,
    ({ params }, before) => {
      if (!open || params.articleId !== before.params.articleId) return
      noteLeft()
      visit = readVisit()
      const left = getPlaces().find(left => left.visit === visit)
      if (left) openAt(left, open.text)
    },
    { flush: 'sync' },
  )

  onBeforeUnmount(() => {
    const top = noteLeft()
    if (top > LEAST_TOP) sessionStorage.setItem(getBookKey(), String(top))
  })
  // it may be loaded anew when it is shown again: phones need the memory, and readers reload pages
  useDomListener(document, 'visibilitychange', () => document.hidden && noteLeft())
  return { startAtTop, openPlace, settlePlace, leavePlace }
}
