import { isPress } from '@/ui/actAsButton'
import type { HighlightEngine } from './engine'
import { listPieces } from './painter'

/** Lets the keyboard stop once at each note or discussion in the text. To call after marks have changed. */
export function placeTabStops(engine: HighlightEngine) {
  const reached = new Set<string>()
  for (const piece of listPieces(engine.root)) {
    const begins = engine
      .getMarks(piece)
      .filter(({ source: { id, extra } }) => (extra === 'note' || extra === 'discuss') && !reached.has(id))
    begins.forEach(({ source }) => reached.add(source.id))
    const isStop = begins.length > 0
    if (isStop === piece.hasAttribute('tabindex')) continue
    if (isStop) {
      piece.tabIndex = 0
      piece.setAttribute('role', 'button')
    } else {
      piece.removeAttribute('tabindex')
      piece.removeAttribute('role')
    }
  }
}

/** What a tap on the mark would do. */
export function pressMark(event: KeyboardEvent) {
  const piece = event.target as HTMLElement
  if (!isPress(event) || !piece.matches('[data-highlight-id][tabindex]')) return
  event.preventDefault() // else it would also press the button that takes the focus now
  const { left, width } = piece.getBoundingClientRect()
  piece.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, clientX: left + width / 2 }))
}
