import { nextTick, watch } from 'vue'
import { findCurrentBlock } from '@/article/readingPosition'
import { turnToBlock } from '@/service/nav/turnToBlock'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'

/** Keeps the same words on the screen when the scrolling text turns into pages, and back. */
export function usePageTurnPlace() {
  const store = useGlobalStore()
  const focusStore = useFocusStore()

  watch(
    () => focusStore.isTurnPageMode,
    async isTurning => {
      if (!isTurning) store.setRefreshArticlePage(true)
      const block = findCurrentBlock(true)
      if (!block) return
      if (!isTurning) return focusStore.setTranslateXNum(block.dataset.blockId ?? '')
      await nextTick() // the text lies in columns now
      await turnToBlock(block)
    },
    { flush: 'sync' }, // the text still lies as it was read
  )
  // narrow screens have no place for what ends these modes
  watch(
    () => store.isNarrow,
    isNarrow => isNarrow && focusStore.isFocusMode && focusStore.toggleFocusMode(),
    { flush: 'sync' },
  )
}
