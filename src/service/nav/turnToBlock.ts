import { nextTick } from 'vue'
import { useFocusStore } from '../state/focusStore'
import { useGlobalStore } from '../state/globalStore'

/** Turns an article that lies in pages to the one that holds a block. */
export async function turnToBlock(block: HTMLElement) {
  const focusStore = useFocusStore()
  focusStore.setTranslateXNum(0) // the text follows a change: it may have been turned by hand since
  await nextTick()
  const width = document.getElementById('article-wrap')!.clientWidth + useGlobalStore().columnGap
  focusStore.setTranslateXNum(width * Math.floor(block.offsetLeft / width) || 1) // 0 turns to nothing
}
