/*
 * Keeps the store's current page number in step with the scroll position. The callback of
 * useTextResize lists the printed pages anew and looks up the present position at once; later
 * scrolling is looked up in that same list.
 */
import { onBeforeUnmount, type Ref } from 'vue'
import { useGlobalStore } from '@/service/state/globalStore'
import { useContentReady } from '@/service/book/contentReady'
import { findPrintedPage, listPrintedPages, type PrintedPage } from '../scroll/printedPages'
import { useTextResize } from '../scroll/useTextResize'
import { measurePageScroll, watchPageScroll, type PageScroll } from '../scroll/watchPageScroll'

/** Publishes which page of the printed book is on the screen. */
export function usePrintedPages(text: Readonly<Ref<HTMLElement | null>>) {
  const globalStore = useGlobalStore()
  const { articleReady } = useContentReady()
  let pages: PrintedPage[] = []

  // An empty string is published when the lookup finds no printed page.
  const showPage = (scroll: PageScroll) =>
    globalStore.setCurPageNum(findPrintedPage(pages, scroll)?.page ?? '')
  useTextResize(text, () => {
    pages = listPrintedPages(text.value!)
    showPage(measurePageScroll())
  })
  // watchPageScroll returns what unmounting calls to stop it.
  onBeforeUnmount(watchPageScroll(scroll => articleReady.value && showPage(scroll)))
}
