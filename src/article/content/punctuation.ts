import { beginsWithMark } from '@/ui/beginsWithMark'
import { forEachMatch } from '@/ui/forEachMatch'

/** A mark right after a picture, such as that of a formula, never begins the next line on its own. */
export const keepPunctuation = (root: HTMLElement) =>
  forEachMatch<HTMLImageElement>(root, 'img', image => {
    const text = image.nextSibling
    if (!(text instanceof Text) || !beginsWithMark(text.data)) return
    text.splitText(1)
    const together = Object.assign(document.createElement('span'), { className: 'image-with-punct' })
    const mark = Object.assign(document.createElement('span'), { className: 'hang' })
    image.replaceWith(together)
    mark.append(text)
    together.append(image, mark)
  })
