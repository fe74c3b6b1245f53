import { watch } from 'vue'
import { useGlobalStore } from '@/service/state/globalStore'
import { keepPlace } from './scroll/keepPlace'

const USUAL_SIZE = 16

/** Gives the texts of articles the size that the reader has chosen. Until then a book's own layout decides. */
export function useArticleFontSize() {
  const globalStore = useGlobalStore()
  const { style } = document.documentElement
  watch(
    () => globalStore.articleFontSize,
    size =>
      keepPlace(() => style.setProperty('--style1-text-fontSize', size === USUAL_SIZE ? '' : `${size}px`)),
    { immediate: true },
  )
}
