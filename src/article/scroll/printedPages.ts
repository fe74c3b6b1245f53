/** A page of the printed book, and where in the text it begins, in px. */
export interface PrintedPage {
  page: string
  top: number
}

/** A marker stands at the end of its page: the page after it begins there. */
export function listPrintedPages(text: Element): PrintedPage[] {
  const markers = [...text.querySelectorAll<HTMLElement>('.ebook-page')]
  return markers.map((marker, index) => ({
    page: marker.dataset.page ?? '',
    top: markers[index - 1]?.offsetTop ?? 0,
  }))
}

export const findPrintedPage = (pages: PrintedPage[], scrollTop: number) =>
  pages.filter(({ top }) => top < scrollTop).at(-1) ?? pages[0]
