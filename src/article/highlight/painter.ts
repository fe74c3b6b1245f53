import { FORMULA, getSelectedParts, type Passage } from './passage'

/** Marks stand on pieces: wraps of one text node each, and formulas. */
const PIECE = '[data-highlight-id]'
const WRAP = `i${PIECE}`

export const listPieces = (root: HTMLElement) => root.querySelectorAll<HTMLElement>(PIECE)

/** The marks on a place in the text, the latest first. */
export function getIds(node: Node) {
  const piece = (node instanceof Element ? node : node.parentElement)?.closest<HTMLElement>(PIECE)
  const { highlightId = '', highlightIdExtra = '' } = piece?.dataset ?? {}
  return [highlightId, ...highlightIdExtra.split(';')].filter(Boolean)
}

/** Tells on which sides of a wrap text was cut off. */
const getSplitType = (isCutBefore: boolean, isCutAfter: boolean) =>
  isCutBefore ? (isCutAfter ? 'both' : 'head') : isCutAfter ? 'tail' : 'none'

/** Moves what stands beside `text` in a wrap into wraps of its own. */
function isolate(text: Text, wrap: HTMLElement) {
  const { previousSibling, nextSibling } = text
  if (!previousSibling && !nextSibling) return
  if (previousSibling) {
    const before = wrap.cloneNode() as HTMLElement
    while (wrap.firstChild !== text) before.append(wrap.firstChild!)
    wrap.before(before)
  }
  if (nextSibling) {
    const after = wrap.cloneNode() as HTMLElement
    while (text.nextSibling) after.append(text.nextSibling)
    wrap.after(after)
  }
  wrap.dataset.highlightSplitType = getSplitType(!!previousSibling, !!nextSibling)
}

function wrapText(node: Text, start: number, end: number) {
  const isCutBefore = start > 0
  const isCutAfter = end < node.length
  if (isCutAfter) node.splitText(end)
  const text = isCutBefore ? node.splitText(start) : node
  const parent = text.parentElement!
  if (parent.matches(WRAP)) {
    isolate(text, parent)
    return parent
  }
  const wrap = document.createElement('i')
  wrap.dataset.highlightSplitType = getSplitType(isCutBefore, isCutAfter)
  text.replaceWith(wrap)
  wrap.append(text)
  return wrap
}

/** The pieces that cover a passage exactly. New wraps bear no mark yet. Blanks between blocks get none. */
export function cutPieces(passage: Passage) {
  return getSelectedParts(passage).flatMap(({ node, start, end }) => {
    if (!(node instanceof Text)) return node.matches(FORMULA) ? [node] : []
    const [from, to] = [Math.max(start, passage.start), Math.min(end, passage.end)]
    return passage.text.slice(from, to).trim() ? [wrapText(node, from - start, to - start)] : []
  })
}

/** Joins neighbours that only marks have parted. Others must stay: components in the text hold on to their nodes. */
function join(left: Node | null, right: Node | null) {
  if (left instanceof Text && right instanceof Text) {
    left.appendData(right.data)
    right.remove()
  } else if (left instanceof HTMLElement && right instanceof HTMLElement) {
    const areWraps = left.matches(WRAP) && right.matches(WRAP)
    if (!areWraps || getIds(left).join() !== getIds(right).join()) return
    const [end, beginning] = [left.lastChild, right.firstChild]
    left.append(...right.childNodes)
    right.remove()
    join(end, beginning)
  }
}

/** To call after a piece has changed, with it as both arguments, or with what has stood in it. */
export function joinAround(first: Node, last: Node) {
  join(last, last.nextSibling)
  join(first.previousSibling, first)
}

/** Gives a piece other marks and the look of all of them. Without any it is plain text again. */
export function setIds(piece: HTMLElement, ids: string[], getClasses: (id: string) => string[]) {
  piece.classList.remove(...getIds(piece).flatMap(getClasses))
  piece.classList.add(...ids.flatMap(getClasses))
  piece.dataset.highlightId = ids[0] ?? ''
  piece.dataset.highlightIdExtra = ids.slice(1).join(';')
  if (ids.length > 0) return

  if (piece.matches(FORMULA)) {
    for (const name of ['data-highlight-id', 'data-highlight-id-extra', 'tabindex', 'role'])
      piece.removeAttribute(name)
  } else {
    const { firstChild, lastChild } = piece
    piece.replaceWith(...piece.childNodes)
    joinAround(firstChild!, lastChild!)
  }
}
