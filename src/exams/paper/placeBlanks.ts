/** Makes room for an element in the place of each "[[1]]" of a text. Formulas and pictures beside them stay as they are. */
export function placeBlanks(root: HTMLElement) {
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts.flatMap(text => {
    const pieces = text.data.split(/\[\[(\d+)\]\]/) // every second one is a blank's number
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
