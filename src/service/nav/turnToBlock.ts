import { nextTick } from 'vue'
import { useFocusStore } from '../state/focusStore'
import { unfold } from './unfold'

/** Turns an article that lies in pages to the one that holds a block. */
export async function turnToBlock(block: HTMLElement) {
  const focusStore = useFocusStore()
  const place = unfold(block)
  focusStore.setTranslateXNum(0) // the text follows a change: it may have been turned by hand since
  await nextTick()
  // windows and zoom make widths that are no whole numbers of pixels: one that is rounded is a page off somewhere
  const width = parseFloat(document.documentElement.style.getPropertyValue('--page-width'))
  const { left } = document.getElementById('text-wrap')!.getBoundingClientRect()
  const page = Math.floor((place.getClientRects()[0]!.left - left + 1) / width)
  focusStore.turnedTo = place.getAttribute('data-block-id')
  focusStore.setTranslateXNum(width * page || 1) // 0 turns to nothing
}
