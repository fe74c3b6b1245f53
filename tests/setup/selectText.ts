/** The range from the beginning of some words to the end of others, as a reader drags over the text in `root`. */
export function selectText(root: Node, from: string, to = from) {
  const range = document.createRange()
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  let hasStart = false
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    if (!hasStart && text.data.includes(from)) {
      range.setStart(text, text.data.indexOf(from))
      hasStart = true
    }
    if (hasStart && text.data.includes(to)) {
      range.setEnd(text, text.data.indexOf(to) + to.length)
      return range
    }
  }
  throw new Error(`“${from}” to “${to}” isn't in the text`)
}
