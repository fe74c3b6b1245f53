import { Notify } from 'quasar'
import { computed, nextTick, onBeforeUnmount, onMounted, shallowRef, watch, type Ref } from 'vue'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { useGlobalStore } from '@/service/state/globalStore'
import { writeForClipboard } from '@/ui/formulaText'
import { useDomListener } from '@/ui/useDomListener'
import type { HighlightManager } from '../../highlight/manager'
import { readLines, readSelection, type FormulaWords } from '../../highlight/passage'
import { useTextResize } from '../../scroll/useTextResize'
import { findTappedMark } from '../findTappedMark'
import { placeToolbar, type Spot } from './placeToolbar'
import { watchSelection } from './watchSelection'

/** Characters that can be selected. */
const LONGEST = 300
/** Phones show a menu above what is selected (the phone app has switched it off), and handles below it, px. */
const [SYSTEM_MENU, HANDLES] = platformFlags.isMobile ? [platformFlags.isNativeMobile ? 0 : 60, 20] : [0, 0]

/** What the reader has selected in the text, or else the mark that was tapped, and the place of the toolbar for it. */
export function useChosenText(
  text: HTMLElement,
  toolbar: Readonly<Ref<HTMLElement | null>>,
  highlights: HighlightManager,
) {
  const { curLocation, getDoms, readWords } = highlights
  const globalStore = useGlobalStore()
  const selected = shallowRef<{ range: Range; words: Record<FormulaWords, string> }>()
  const passage = computed(() => selected.value?.range ?? curLocation.value)

  const findSpot = shallowRef<() => Spot>()
  const place = shallowRef({ isBelow: false, left: '', top: '' })
  function updatePlace() {
    if (passage.value && findSpot.value) place.value = placeToolbar(toolbar.value!, findSpot.value())
  }
  watch(findSpot, () => nextTick(updatePlace)) // it has to be shown to be measured
  useDomListener(window, 'resize', updatePlace)
  useTextResize(text, updatePlace)

  function close() {
    getSelection()?.removeAllRanges()
    selected.value = undefined
    curLocation.value = undefined
  }

  watch(
    () => globalStore.turnPageData,
    () => passage.value && close(), // the text slides away from under the toolbar
  )
  watch(passage, isChosen => {
    // iOS has shown it again together with its own menu
    if (!isChosen && platformFlags.isIosNative && globalStore.isNarrow) void native.statusBar.hide()
  })

  function choose(range: Range | null) {
    selected.value = undefined
    if (!range) return
    curLocation.value = undefined
    if (!String(getSelection()).trim()) {
      Notify.create({ type: 'negative', message: '请重新选择文字' })
      return
    }
    const passage = readSelection(range, text)
    const drawn = passage ? readLines(passage, 'as drawn') : ''
    if (drawn.length > LONGEST) {
      Notify.create({ type: 'warning', message: '选中的文字不超过300字！', position: 'top' })
      getSelection()!.removeAllRanges()
    } else if (drawn) {
      selected.value = { range, words: { 'as drawn': drawn, 'as TeX': readLines(passage!, 'as TeX') } }
      findSpot.value = () => {
        const { left, width, top, bottom } = range.getBoundingClientRect()
        return { x: left + width / 2, top: top - SYSTEM_MENU, bottom: bottom + HANDLES }
      }
    }
  }
  let stopWatching = () => {}
  onMounted(() => (stopWatching = watchSelection(text, toolbar.value!, choose)))
  onBeforeUnmount(() => stopWatching())

  // the browser's own copy has the same words as the toolbar's
  useDomListener(text, 'copy', event => {
    if (!selected.value) return
    const { 'as TeX': words, 'as drawn': drawn } = selected.value.words
    event.clipboardData?.setData('text/plain', words)
    const html = writeForClipboard(words, drawn)
    if (html) event.clipboardData?.setData('text/html', html)
    event.preventDefault()
  })

  useDomListener(text, 'click', event => {
    const mark = findTappedMark(highlights, event)
    if (!mark || (globalStore.isNarrow && mark.extra !== 'line')) return // a sheet shows those
    const { clientX: x, detail: clicks } = event
    curLocation.value = mark
    if (!clicks) void nextTick(() => toolbar.value!.querySelector('button')?.focus()) // it was a key
    findSpot.value = () => {
      const boxes = getDoms(mark.id).map(piece => piece.getBoundingClientRect())
      return {
        x,
        top: Math.min(...boxes.map(box => box.top)),
        bottom: Math.max(...boxes.map(box => box.bottom)),
      }
    }
  })
  useDomListener(document, 'pointerdown', ({ target }) => {
    if (!toolbar.value!.contains(target as Node)) curLocation.value = undefined
  })

  return {
    passage,
    /** For whatever takes them along: one line for each block. */
    getWords: (formulas: FormulaWords) =>
      selected.value?.words[formulas] ?? readWords(curLocation.value!, formulas),
    place,
    close,
  }
}
