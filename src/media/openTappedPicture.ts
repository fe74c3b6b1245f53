import { openImageViewer } from './openImageViewer'

/** For clicks around texts that somebody wrote: a picture opens large, with the others of its text beside it. */
export function openTappedPicture(event: MouseEvent) {
  const { target } = event
  // in an option, a tap on a picture chooses it
  if (!(target instanceof HTMLImageElement) || target.closest('label, button')) return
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
