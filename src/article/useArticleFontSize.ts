import { watch } from 'vue'
import { useContentReady } from '@/service/book/contentReady'
import { useGlobalStore } from '@/service/state/globalStore'
import { keepPlace } from './scroll/keepPlace'

const CHOSEN_SIZE = '--style1-text-fontSize'

/** Gives the texts of articles the size that the reader has chosen. Until then a book's own layout decides. */
export function useArticleFontSize() {
  const globalStore = useGlobalStore()
  const { articleReady } = useContentReady()
  const { style } = document.documentElement
  const apply = () => style.setProperty(CHOSEN_SIZE, `${globalStore.articleFontSize}px`)
  if (localStorage.getItem('articleFontSize')) apply() // chosen at an earlier visit

  /** What the book has decided, px. The reader's first choice starts from there. */
  let ownSize: number | undefined
  watch(articleReady, isReady => {
    const text = document.getElementById('text-wrap')
    if (!isReady || !text || style.getPropertyValue(CHOSEN_SIZE)) return
    ownSize = Math.round(parseFloat(getComputedStyle(text).fontSize))
    globalStore.$patch({ articleFontSize: ownSize })
  })
  watch(
    () => globalStore.articleFontSize,
    size => {
      if (size === ownSize) return
      ownSize = undefined
      keepPlace(apply)
    },
  )
}
