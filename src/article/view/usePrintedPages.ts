import { onBeforeUnmount, type Ref } from 'vue'
import { useRoute } from 'vue-router'
import { useGlobalStore } from '@/service/state/globalStore'
import { useContentReady } from '@/service/book/contentReady'
import { findPrintedPage, listPrintedPages, type PrintedPage } from '../scroll/printedPages'
import { useTextResize } from '../scroll/useTextResize'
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
  useTextResize(text, () => {
    const found = listPrintedPages(text.value!)
    if (found.length === 0) return
    pages = found
    if (!route.params.pagenum) showPage(getScrollTop()) // else the reader is being taken to that page
  })
  onBeforeUnmount(watchPageScroll(({ top }) => articleReady.value && showPage(top)))
}
