import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { useRoute } from 'vue-router'
import { useGlobalStore } from '@/service/state/globalStore'
import { useContentReady } from '../contentReady'
import { findPrintedPage, listPrintedPages, type PrintedPage } from '../scroll/printedPages'
import { getScrollTop, watchPageScroll } from '../scroll/watchPageScroll'

/** Publishes which page of the printed book is on the screen. */
export function usePrintedPages(text: Readonly<Ref<HTMLElement | null>>) {
  const route = useRoute()
  const globalStore = useGlobalStore()
  const { articleReady } = useContentReady()
  let pages: PrintedPage[] = []

  function showPage(scrollTop: number) {
    const found = findPrintedPage(pages, scrollTop)
    if (found) globalStore.setCurPageNum(found.page)
  }

  // formulas, pictures, task cards and another font size move the markers
  const observer = new ResizeObserver(() => {
    const found = text.value ? listPrintedPages(text.value) : []
    if (found.length === 0) return
    pages = found
    globalStore.setArticlePage(pages)
    if (!route.params.pagenum) showPage(getScrollTop()) // else the reader is being taken to that page
  })
  onMounted(() => text.value && observer.observe(text.value))
  const stopWatching = watchPageScroll(({ top }) => articleReady.value && showPage(top))
  onBeforeUnmount(() => {
    observer.disconnect()
    stopWatching()
  })
}
