/** A single letter may be a variable: "i<p and q>0" is no tag, as "and" has no value. */
const NAME = String.raw`(?![a-z]\s+(?!\s|\/?>|[^\s=<>]+=))([a-z][\w:-]*)`
/** All up to the next ">". Where a value is still open there, quotes pair, and hold any sign. */
const ATTRIBUTES = String.raw`(?:(?![^<>]*=\s*(?:"[^"<>]*|'[^'<>]*)>)[^<>]*|[^"'<>]*(?:(?:"[^"]*"|'[^']*')[^"'<>]*)*)`
/** A "<" with all that makes it look like a tag, the beginning of a comment, or a condition of Word's. */
const SIGN = new RegExp(
  `<(?:!--|(?:!\\[(?:end)?if|\\?xml:)[^<>]*>|\\/?${NAME}(?:\\s${ATTRIBUTES}|\\/)?>)?`,
  'gi',
)
/**
 * They have no end. Pictures and the like have a value; behind names without one it is quoted. The last ones are empty parts
 * of formulas.
 */
const ENDLESS =
  /^<(?:!\[|\?|(?:\/?br|hr|wbr)\b|col\s*\/?>|(?:area|col|embed|img|input|link|meta|param|source|track)\s+(?:[^\s=]+=|(?!(?:and|or)\s)[a-z][\w\s:-]*=\s*["'])|m(?:space|prescripts|row|td|[ino])\b.*\/>)/is

/**
 * For texts that may be HTML or plain: decides which "<" begins a tag. An element begins and ends in the text. All others
 * are signs that somebody wrote, as in "i<n", "vector<int>" and "<img> 标签".
 */
export function replaceTags(text: string, replaceTag: (tag: string, name: string) => string, sign = '<') {
  if (typeof text !== 'string' || !text.includes('<')) return text // a name may be missing
  const begun = new Set(text.toLowerCase().match(/<\/?[a-z][\w:-]*/g))
  const lastCommentEnd = text.lastIndexOf('-->')
  return text.replace(SIGN, (found, writtenName: string | undefined, index: number) => {
    const name = writtenName?.toLowerCase() ?? ''
    const hasEnd = name
      ? begun.has(`<${name}`) && begun.has(`</${name}`)
      : found === '<!--' && index < lastCommentEnd
    return hasEnd || ENDLESS.test(found) ? replaceTag(found, name) : found.replaceAll('<', sign)
  })
}

/** HTML whose signs are no tags any more. To be done before it is cleaned: the cleaner would take words along. */
export const keepSigns = (html: string) => replaceTags(html, tag => tag, '&lt;')
