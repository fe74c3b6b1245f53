const PARAGRAPH = 'p, h1, h2, h3, h4, h5, h6, li, td, th, figcaption'

/** A triple click chooses a paragraph, but browsers take a formula that can be scrolled for its end. */
export function chooseParagraph({ detail, target }: MouseEvent) {
  if (detail !== 3 || !(target instanceof HTMLElement) || target.isContentEditable) return
  const paragraph = target.closest(PARAGRAPH)
  if (!paragraph?.querySelector('mjx-container') || paragraph.querySelector(PARAGRAPH)) return
  setTimeout(() => {
    const selection = getSelection()!
    if (paragraph.contains(selection.anchorNode)) selection.selectAllChildren(paragraph) // as the browser has chosen it
  })
}
