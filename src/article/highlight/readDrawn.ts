/** Names that are drawn as they are written. */
const FUNCTIONS =
  /^(log|ln|lg|exp|(arc)?(sin|cos|tan|cot|sec|csc)h?|lim|limsup|liminf|max|min|sup|inf|gcd|det|dim|ker|deg|hom|arg|Pr)$/
/** What changes the look or the place of others, and draws nothing itself. */
const UNSEEN =
  /^(left|right|middle|[bB]igg?[lrm]?|[dtc]?frac|[dt]?binom|math\w+|text\w*|operatorname|boldsymbol|bm|rm|bf|it|(display|text|script|scriptscript)style|(no)?limits|q?quad|hspace|vspace|phantom|smash|label|tag|nonumber|notag|begin|end|hline|color|substack|stackrel|overset|underset)$/
const GREEK =
  'alpha beta gamma delta epsilon zeta eta theta iota kappa lambda mu nu xi omicron pi rho final sigma tau upsilon phi chi psi omega'.split(
    ' ',
  )
/** Letters of formulas are slanted, which makes each of them two units long. */
const slant = (text: string) =>
  text.replace(/[A-Za-z]/g, letter =>
    letter === 'h'
      ? 'ℎ'
      : String.fromCodePoint(letter.charCodeAt(0) + (letter < 'a' ? 0x1d434 - 65 : 0x1d44e - 97)),
  )

function drawCommand(name: string) {
  if (name === 'pmod') return '(mod)'
  if (/^b?mod$/.test(name)) return 'mod'
  if (FUNCTIONS.test(name)) return name
  if (UNSEEN.test(name)) return ''
  const letter = GREEK.indexOf(name.replace(/^var/, ''))
  return letter < 0 ? '·' : String.fromCodePoint(0x1d6fc + letter)
}

/** Their letters stand upright, or slanted as in a text: each is one unit long. */
const AS_TEXT =
  /(\\(?:mathrm|mathit|mathcal|text|textrm|mbox|operatorname\*?)(?:\s*\{(?:[^{}]|\{[^{}]*\})*\}|\s+[A-Za-z])|\\[A-Za-z]+|\\.)/s
/** A function stands before its argument with an unseen sign between them. */
const APPLIED =
  /\\(?:operatorname\s*\{[^{}]*\}|log|ln|lg|exp|(?:arc)?(?:sin|cos|tan|cot|sec|csc)h?|max|min|det|dim|ker|deg|arg)(?=\s*(?:_\w|_\{[^{}]*\})?\s*(?:[\w(]|\\[A-Za-z]))(?![A-Za-z])/g

/** About what TeX reads like once it is drawn: its letters and digits, and one sign for any other. */
export const readDrawn = (tex: string): string =>
  tex
    .replace(/\\(begin|end|label|tag|color|hspace)\*?\{[^{}]*\}|\\[[\]()]/g, '')
    .replace(/\\sqrt\s*\[([^\]]*)\]/g, '$1\\sqrt ')
    .replace(APPLIED, '$&\u2061')
    .split(AS_TEXT)
    .map((piece, index) => {
      if (index % 2 === 0) return slant(piece.replace(/[{}^_&$\s]/g, ''))
      const [, words] = /^\\\w+\*?\s*(?:\{(.*)\}|[A-Za-z])$/s.exec(piece) ?? []
      if (words !== undefined) return readDrawn(words).normalize('NFKC')
      const name = piece.slice(1)
      if (/[A-Za-z]/.test(name)) return drawCommand(name)
      return '{}|%#&_ '.includes(name) ? name : ''
    })
    .join('')
