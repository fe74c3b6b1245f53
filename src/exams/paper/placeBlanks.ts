import { SPACES_TO_FILL } from './questions'

/**
 * Makes room for an element in the place of each "[[1]]" of a text. Formulas and pictures beside them stay as they are. In a
 * question with a word bank all are blanks. Others have their fields below: there a formula keeps its marks, to be drawn
 * whole, and "x[[1]]" is code if the blanks have enough places without it.
 */
export function placeBlanks(root: HTMLElement, questionType: string, blankCount = 0) {
  if (!/选词|填空/.test(questionType)) return []
  const hasWordBank = questionType.includes('选词')
  const html = root.innerHTML.replace(SPACES_TO_FILL, '__').replace(/<[^>]*>|[a-z\d]\[\[\d+\]\]/gi, ' ')
  const places = html.match(/_*\[\[\d+\]\]_*|__+/g) ?? []
  const hasCode = !hasWordBank && places.length >= (blankCount || 1)
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts.flatMap(text => {
    const pieces = text.data.split(/\[\[(\d+)\]\]/) // every second one is a blank's number
    if (pieces.length === 1 || (!hasWordBank && text.parentElement!.closest('.math-tex'))) return []
    const blanks: { blank: number; place: HTMLElement }[] = []
    const nodes = pieces.map((piece, index) => {
      if (index % 2 === 0) return piece
      if (hasCode && /[a-z\d]$/i.test(pieces[index - 1]!)) return `[[${piece}]]`
      const place = document.createElement('span')
      blanks.push({ blank: Number(piece), place })
      return place
    })
    text.replaceWith(...nodes)
    return blanks
  })
}
