import { selectTextParts } from '../../textParts'

/** A selection that isn't made with the mouse is finished once it has rested for so long. */
const REST_MS = 200

/** Whether a selection lies in a card, a blank or the like, which have their own use for it. */
function isWithinPart({ commonAncestorContainer: node }: Range) {
  const element = node instanceof Element ? node : node.parentElement
  return !!element?.closest(selectTextParts())
}

/** The selected text. It may end behind `root`, at the beginning of what follows: that of a triple click does. */
function findRange(root: HTMLElement) {
  const selection = getSelection()
  const range = selection && !selection.isCollapsed && selection.getRangeAt(0)
  if (!range || !root.contains(range.startContainer) || isWithinPart(range)) return null
  return root.contains(range.endContainer) || !range.endOffset ? range : null
}

const isSame = (one: Range | null, other: Range | null) =>
  one && other
    ? !one.compareBoundaryPoints(Range.START_TO_START, other) &&
      !one.compareBoundaryPoints(Range.END_TO_END, other)
    : one === other

/**
 * Reports what has been selected in `root` when the reader lets go of it, and null as soon as that changes. Selections
 * that a tap on `toolbar` ends count on: phones give them up before the toolbar hears of the tap. Returns the way to
 * stop.
 */
export function watchSelection(
  root: HTMLElement,
  toolbar: HTMLElement,
  report: (range: Range | null) => void,
) {
  let reported: Range | null = null
  let isMouseDown = false
  let isToolbarInUse = false
  let timer: ReturnType<typeof setTimeout>

  function tell(range: Range | null) {
    if (isSame(range, reported)) return
    reported = range && range.cloneRange()
    report(reported)
  }
  function finish() {
    clearTimeout(timer)
    tell(findRange(root))
  }
  /** Comes with every character that is dragged over: nothing here may lay out the page. */
  function onChange() {
    clearTimeout(timer)
    const range = findRange(root)
    if (isSame(range, reported) || (isToolbarInUse && !range)) return
    tell(null)
    if (range && !isMouseDown) timer = setTimeout(finish, REST_MS)
  }
  function onDown({ pointerType, target }: PointerEvent) {
    isMouseDown = pointerType === 'mouse'
    isToolbarInUse = toolbar.contains(target as Node)
    if (!isToolbarInUse && !findRange(root)) tell(null)
  }
  function onUp() {
    isMouseDown = false
    if (!isToolbarInUse) finish()
  }

  const listeners = [
    ['selectionchange', onChange],
    ['pointerdown', onDown],
    ['pointerup', onUp],
  ] as [string, EventListener][]
  for (const [name, listener] of listeners) document.addEventListener(name, listener, true)
  return () => {
    clearTimeout(timer)
    for (const [name, listener] of listeners) document.removeEventListener(name, listener, true)
  }
}
