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

/** Whether a dollar sign stands outside of braces: those around "x$ 与 $y" are no pair. */
function hasOwnSigns(text: string) {
  let depth = 0
  return (text.match(/\\.|[{}$]/g) ?? []).some(sign => {
    if (sign === '{') depth++
    if (sign === '}') depth--
    return sign === '$' && !depth
  })
}

/** What stands between the outermost delimiters. */
export function stripLatexDelimiters(text: string) {
  const pair = findPair(text)
  const content = pair && text.slice(pair[0].length, -pair[1].length).trim()
  return content === undefined || hasOwnSigns(content) ? text : content
}
