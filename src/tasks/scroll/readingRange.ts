import './readingRange.css'

/** The element directly in the text that a block lies in: lists, tables and fold-outs are framed as a whole. */
function findTopElement(text: Element, blockId: string) {
  let element = text.querySelector(`[data-block-id="${CSS.escape(blockId)}"]`)
  while (element && element.parentElement !== text) element = element.parentElement
  return element
}

/** Newer browsers move embedded pages and films without starting them again. */
function move(node: Node, parent: Element, before: Node | null) {
  if (parent.moveBefore) parent.moveBefore(node, before)
  else parent.insertBefore(node, before)
}

/** Frames the blocks of the text from one to another. Nothing when one of them is gone. */
export function frameRange(text: Element, startBlockId: string, endBlockId: string) {
  const start = findTopElement(text, startBlockId)
  const end = findTopElement(text, endBlockId)
  if (!start || !end) return undefined
  const elements = [...text.children]
  const framed = elements.slice(elements.indexOf(start), elements.indexOf(end) + 1)
  const frame = document.createElement('div')
  frame.className = 'wrapper-div'
  start.before(frame)
  for (const element of framed) move(element, frame, null)
  return frame
}

/** Puts the framed blocks back in their places. */
export function unframe(frame: Element) {
  const text = frame.parentElement
  if (text) for (const element of [...frame.children]) move(element, text, frame)
  frame.remove()
}
