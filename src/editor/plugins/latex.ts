/** Character references that are still in a text that was read from HTML, such as "&amp;" between a matrix's columns. */
const REFERENCE = /&(?:#\d+|#x[\da-f]+|[a-z][a-z\d]*);/gi

export const normalizeLatexFromHtml = (text: string) =>
  text.replace(REFERENCE, one => new DOMParser().parseFromString(one, 'text/html').body.textContent)

const PAIRS = [
  ['$$', '$$'],
  ['\\[', '\\]'],
  ['\\(', '\\)'],
  ['$', '$'],
] as const

const findPair = (text: string) =>
  PAIRS.find(([start, end]) => text.length > start.length && text.startsWith(start) && text.endsWith(end))

/** LaTeX with its dollar signs, unless it has delimiters of its own. */
export function delimitLatex(text: string, isInline: boolean) {
  if (!text || findPair(text)) return text
  return isInline ? `$${text}$` : `$$${text}$$`
}

/** What stands between the outermost delimiters. */
export function stripLatexDelimiters(text: string) {
  const pair = findPair(text)
  return pair ? text.slice(pair[0].length, -pair[1].length).trim() : text
}
