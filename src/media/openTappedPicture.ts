import { openImageViewer } from './openImageViewer'

/** Photos have more points than anybody needs to read them. */
const WIDE_ENOUGH = 800

/** The screen leaves it less than half of its width. Formulas have one written down: they hold more points than that. */
function isTiny(image: HTMLImageElement) {
  const written = parseFloat(image.style.width || image.getAttribute('width') || '')
  return image.width < Math.min(written || image.naturalWidth, WIDE_ENOUGH) / 2
}

/** For clicks around texts that somebody wrote: a picture opens large, with the others of its text beside it. */
export function openTappedPicture(event: MouseEvent) {
  const { target } = event
  if (!(target instanceof HTMLImageElement) || target.closest('button')) return
  // in an option, a tap on a picture chooses it; one that is too small to be read opens, and its letter chooses it
  if (target.closest('label') && !isTiny(target)) return
  const text = target.closest('.rich-editor-content')
  if (!text) return
  event.stopPropagation()
  event.preventDefault()
  const pictures = [...text.querySelectorAll('img')]
  openImageViewer(
    pictures.indexOf(target),
    pictures.map(({ src }) => src),
  )
}
