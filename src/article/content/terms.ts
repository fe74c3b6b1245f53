import { autoUpdate, computePosition, flip, offset, shift } from '@floating-ui/dom'
import { actAsButton } from '@/ui/actAsButton'
import { forEachMatch } from '@/ui/forEachMatch'

const TERM = '.ebook-card[data-ebook-type="mark"]'

/** Time to move the pointer from a term to its explanation, ms. */
const CROSSING_MS = 200

/** The text is clipped at its edges, explanations aren't: they lie above the page, where browsers can do that. */
function raise(popup: HTMLElement, root: HTMLElement) {
  popup.removeAttribute('style') // only a small box may lie there
  if (popup.showPopover) {
    popup.popover = 'manual'
    popup.showPopover()
  } else root.style.contain = 'none'
  return () => {
    popup.removeAttribute('popover')
    root.style.contain = ''
  }
}

/** Keeps `popup` beside `term` while the page scrolls. Returns the way to hide it. */
function showPopup(popup: HTMLElement, term: HTMLElement, root: HTMLElement) {
  popup.classList.add('is-open')
  const lower = raise(popup, root)
  const place = async () => {
    const { x, y } = await computePosition(term, popup, {
      strategy: 'fixed',
      middleware: [
        offset(10),
        flip({ crossAxis: false, fallbackPlacements: ['top', 'right', 'left'] }),
        shift({ boundary: root, padding: 8 }),
      ],
    })
    Object.assign(popup.style, { left: `${x}px`, top: `${y}px` })
  }
  const stop = autoUpdate(term, popup, place)
  return () => {
    stop()
    lower()
    popup.classList.remove('is-open')
  }
}

/** Terms explain themselves: cards of type "mark" with an explanation and the words in the text. */
export function watchTerms(root: HTMLElement, openBy: 'click' | 'hover') {
  let open: Element | undefined
  let hide = () => {}
  let timer: ReturnType<typeof setTimeout>
  function close() {
    hide()
    hide = () => {}
    open = undefined
  }

  function onEvent({ target }: Event) {
    clearTimeout(timer)
    const card = (target as Element).closest?.(TERM)
    const [popup, term] = (card && root.contains(card) ? card.children : []) as HTMLElement[]
    if (popup && term?.contains(target as Element)) {
      if (card === open) return
      close()
      open = card!
      hide = showPopup(popup, term, root)
    } else if (openBy === 'click') close()
    else if (!open?.contains(target as Element)) timer = setTimeout(close, CROSSING_MS)
  }

  if (openBy === 'click') forEachMatch(root, `${TERM} > :nth-child(2)`, actAsButton)
  const name = openBy === 'click' ? 'click' : 'pointerover'
  document.addEventListener(name, onEvent, true) // foldable blocks keep their clicks to themselves
  return () => {
    document.removeEventListener(name, onEvent, true)
    clearTimeout(timer)
    close()
  }
}
