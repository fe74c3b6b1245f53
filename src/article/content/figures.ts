import { forEachMatch } from '@/ui/forEachMatch'

export const markFigureGroups = (root: HTMLElement) =>
  forEachMatch(root, '.figure-container', group => {
    if (group.querySelectorAll('figure').length > 1) group.classList.add('multi-images')
  })

/** Pictures without words beside them stand in the middle. */
export const markPictureParagraphs = (root: HTMLElement) =>
  forEachMatch(root, 'p > img', ({ parentElement }) => {
    if (!parentElement!.textContent.trim()) parentElement!.classList.add('has-pictures')
  })

/** Frames and covers that state their size keep its proportions at any width. */
export const keepProportions = (root: HTMLElement) =>
  forEachMatch(root, '.vr_iframe', ({ dataset, style }) => {
    if (Number(dataset.width) && Number(dataset.height))
      style.setProperty('aspect-ratio', `${dataset.width} / ${dataset.height}`)
  })

/** A paragraph that is only a picture: as wide as its author made it, and free of the editor's blanks. */
export const settleLonePictures = (root: HTMLElement) =>
  forEachMatch(root, '.img-container.only-img', paragraph => {
    const texts = document.createTreeWalker(paragraph, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const text = texts.currentNode as Text
      text.data = text.data.replaceAll('\u00a0', '')
    }
    const createBlank = () => Object.assign(document.createElement('span'), { textContent: '\u00a0' })
    paragraph.prepend(createBlank()) // lets readers mark the picture
    paragraph.append(createBlank())

    const image = paragraph.querySelector('img')
    const width = Number(image?.style.width.replace('px', '')) || Number(image?.getAttribute('width'))
    if (width) image!.style.setProperty('width', `${width}px`, 'important')
  })
