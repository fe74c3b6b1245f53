import { forEachMatch } from '@/ui/forEachMatch'

/** The editor cuts headings into pieces, which some layouts would set apart. */
export const joinHeadingParts = (root: HTMLElement) =>
  forEachMatch(root, 'h2, h3', heading => {
    const parts = [...heading.querySelectorAll('span')].filter(part => part.attributes.length === 0)
    const first = parts.find(part => parts.includes(part.nextSibling as HTMLSpanElement))
    const second = first?.nextSibling
    if (!first || !second) return
    first.append(...second.childNodes)
    second.remove()
  })

/** Lets a layout draw something behind the words alone. */
export const wrapAuxiliaryHeadings = (root: HTMLElement) =>
  forEachMatch(root, '.auxiliary-h1', heading => {
    const words = document.createElement('span')
    words.append(...heading.childNodes)
    heading.append(words)
  })

export const writePageNumbers = (root: HTMLElement) =>
  forEachMatch(root, '.ebook-page .ebook-page-num', number => {
    number.textContent = number.closest<HTMLElement>('.ebook-page')!.dataset.page ?? ''
  })
