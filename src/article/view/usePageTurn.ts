import { storeToRefs } from 'pinia'
import { computed, nextTick, onUnmounted, ref, shallowRef, watch, type Ref } from 'vue'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useDomListener } from '@/ui/useDomListener'
import { useContentReady } from '@/service/book/contentReady'
import { watchBlockSizes } from '../scroll/watchBlockSizes'
import { fitPage } from './pageGeometry'
import { findColumn, findFirstWords, type TextPlace } from './textPlace'

/** Somebody writes, or looks at a dialog or a picture over the page. */
const isMeantElsewhere = ({ target }: KeyboardEvent) =>
  (target instanceof HTMLElement &&
    (target.isContentEditable || target.matches('input, textarea, select'))) ||
  document.body.matches('.q-body--dialog, .viewer-open')

/** The text as an opened book, whose pages are turned instead of scrolled. Narrow screens go on scrolling. */
export function usePageTurn(
  place: { _translateXNum?: number | string },
  text: Readonly<Ref<HTMLElement | null>>,
) {
  const globalStore = useGlobalStore()
  const focusStore = useFocusStore()
  const { articleReady, cardsReady } = useContentReady()

  const isTurning = computed(() => focusStore.isTurnPageMode && !globalStore.isNarrow)
  const fit = () => fitPage({ width: innerWidth, height: innerHeight }, globalStore)
  const size = shallowRef(fit())
  useDomListener(window, 'resize', () => (size.value = fit()))

  /** Openings before the one that is shown. */
  const page = ref(0)
  /** Unknown until the text has been measured. */
  const lastPage = ref(Infinity)
  const offset = computed(() => (isTurning.value ? -page.value * size.value.width : 0))
  const isLastPage = computed(() => isTurning.value && page.value >= lastPage.value)

  /** What stays open when the pages change. */
  let shown: TextPlace = {}

  let textWidth = 0
  function measure() {
    const { scrollWidth, clientWidth } = text.value!
    textWidth = scrollWidth
    lastPage.value = Math.ceil((scrollWidth - clientWidth - 1) / size.value.width)
    page.value = Math.min(page.value, lastPage.value)
  }
  /** How much of the text lies before the opening that is shown; all of it at the end. */
  const getPercent = () => (isLastPage.value ? 100 : ((page.value * size.value.width) / textWidth) * 100)

  function open(wanted: number) {
    page.value = Math.max(wanted, 0)
    measure()
    globalStore.setPercentage(getPercent())
    shown = findFirstWords(text.value!, page.value * size.value.width)
  }
  const turn = (direction: 1 | -1) => isTurning.value && open(page.value + direction)

  /** Shows what lies so far from the text's beginning, px. */
  function turnTo(...lefts: number[]) {
    const pages = lefts.map(left => Math.floor(left / size.value.width))
    if (pages.length && !pages.includes(page.value)) open(pages[0]!)
  }
  /**
   * Browsers scroll the clipped text sideways to what gets the focus, or is found on the page. All pages would stand
   * shifted then: the one that is meant opens instead.
   */
  async function showFocused({ target }: FocusEvent) {
    if (!isTurning.value) return
    const { left } = text.value!.getBoundingClientRect()
    turnTo(...Array.from((target as Element).getClientRects(), box => box.left - left))
    await nextTick()
    text.value?.closest('.article-wrap')!.scrollTo(0, 0)
  }
  function undoScroll({ currentTarget }: Event) {
    const wrap = currentTarget as HTMLElement
    const { scrollLeft, scrollTop, clientWidth } = wrap
    if (!isTurning.value || (!scrollLeft && !scrollTop)) return
    wrap.scrollTo(0, 0)
    if (scrollLeft) turnTo(scrollLeft + clientWidth / 2 - offset.value)
  }

  useBusEvent('goNextPage', direction => turn(direction === 'prev' ? -1 : 1))
  useDomListener(document, 'keydown', event => {
    if (isMeantElsewhere(event)) return
    if (event.key === 'ArrowLeft') turn(-1)
    if (event.key === 'ArrowRight') turn(1)
  })

  // the header has looked up the page that holds what was on the screen
  const jump = () => place._translateXNum
  watch(jump, left => {
    if (typeof left !== 'number' || !left) return
    open(Math.round(left / size.value.width))
    const { turnedTo: blockId } = focusStore
    if (blockId) shown = { blockId } // not what stands before it: formulas drawn there may push it to the next page
  })
  const { articleFontSize, resetPageStyle } = storeToRefs(globalStore)
  function update() {
    if (!isTurning.value) return
    const left = findColumn(text.value!, shown)
    if (left !== undefined) page.value = Math.floor((left + 1) / size.value.width)
    if (!articleReady.value) return
    measure()
    globalStore.setPercentage(getPercent())
  }
  watch([jump, isTurning, size, articleReady, cardsReady, articleFontSize, resetPageStyle], update, {
    flush: 'post',
  })
  /** Without a place: to the beginning. */
  function turnToPlace(place: TextPlace = {}) {
    shown = place
    page.value = 0
    lastPage.value = Infinity
    update()
  }
  watch(
    [isTurning, text],
    ([isOn, element], _, onCleanup) => isOn && element && onCleanup(watchBlockSizes(element, update)),
    { flush: 'post' },
  )

  watch([offset, isLastPage], ([xNum, isLast]) => globalStore.setTurnPageData({ xNum, lastPage: isLast }), {
    immediate: true,
  })
  const { style } = document.documentElement
  watch(
    [isTurning, size],
    ([isOn, { width }]) => style.setProperty('--page-width', isOn ? `${width}px` : ''),
    { immediate: true },
  )
  onUnmounted(() => style.setProperty('--page-width', '')) // until then the place can be looked up

  return {
    isTurning,
    offset,
    hasPrevious: computed(() => page.value > 0),
    isLastPage,
    turn,
    turnToPlace,
    showFocused,
    undoScroll,
  }
}
