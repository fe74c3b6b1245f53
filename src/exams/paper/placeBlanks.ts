/**
 * Makes room for an element in the place of each "[[1]]" of a text. Formulas and pictures beside them stay as they are. In a
 * question with a word bank all are blanks. In others "x[[1]]" is code, and only those that fill in have blanks.
 */
export function placeBlanks(root: HTMLElement, questionType: string) {
  if (!/选词|填空/.test(questionType)) return []
  const mark = /选词/.test(questionType) ? /\[\[(\d+)\]\]/ : /\B\[\[(\d+)\]\]/
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts.flatMap(text => {
    const pieces = text.data.split(mark) // every second one is a blank's number
    if (pieces.length === 1) return []
    const blanks: { blank: number; place: HTMLElement }[] = []
    const nodes = pieces.map((piece, index) => {
      if (index % 2 === 0) return piece
      const place = document.createElement('span')
      blanks.push({ blank: Number(piece), place })
      return place
    })
    text.replaceWith(...nodes)
    return blanks
  })
}
