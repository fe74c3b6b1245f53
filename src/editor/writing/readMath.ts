const ACCENTS: Record<string, string> = {
  '^': 'hat',
  ˆ: 'hat',
  '~': 'tilde',
  '˜': 'tilde',
  '‾': 'overline',
  '―': 'overline',
  '¯': 'bar',
  ˉ: 'bar',
  '→': 'vec',
  '⃗': 'vec',
  '˙': 'dot',
}

/** What can't be seen, such as "applied to" between a function and its argument, is left out. */
const readText = ({ textContent }: Element) =>
  textContent
    .trim()
    .replace(/[\u200b\u2061-\u2064]/g, '')
    .replaceAll('\\', '\\backslash ')
    .replace(/[{}$&#%_]/g, '\\$&')

/** Brackets that grow with what they hold. */
const FENCE = '[fence="true"], [data-mjx-texclass="OPEN"], [data-mjx-texclass="CLOSE"]'

/** MathML as TeX. */
function toTex(element: Element): string {
  const children = [...element.children]
  const parts = children.map(toTex)
  const [base = '', first = '', second = ''] = parts
  switch (element.localName) {
    case 'mi':
    case 'mo':
      return readText(element).replace(/^[a-z]{2,}$/i, '\\operatorname{$&}')
    case 'mtext':
      return `\\text{${readText(element)}}`
    case 'mspace':
      return '\\ '
    case 'msup':
      return `{${base}}^{${first}}`
    case 'msub':
      return `{${base}}_{${first}}`
    case 'msubsup':
      return `{${base}}_{${first}}^{${second}}`
    case 'mfrac':
      return /^0/.test(element.getAttribute('linethickness') ?? '')
        ? `{${base} \\atop ${first}}`
        : `\\frac{${base}}{${first}}`
    case 'msqrt':
      return `\\sqrt{${parts.join(' ')}}`
    case 'mroot':
      return `\\sqrt[${first}]{${base}}`
    case 'mover':
      return ACCENTS[first] ? `\\${ACCENTS[first]}{${base}}` : `\\mathop{${base}}\\limits^{${first}}`
    case 'munder':
      return `\\mathop{${base}}\\limits_{${first}}`
    case 'munderover':
      return `\\mathop{${base}}\\limits_{${first}}^{${second}}`
    case 'mtable':
      return `\\begin{matrix}${parts.join(' \\\\ ')}\\end{matrix}`
    case 'mtr':
      return parts.join(' & ')
    case 'annotation':
    case 'mphantom':
      return ''
    default:
      if (!parts.length) return readText(element)
      return parts.length > 1 && children[0]!.matches(FENCE) && children.at(-1)!.matches(FENCE)
        ? `\\left${base || '.'} ${parts.slice(1, -1).join(' ')} \\right${parts.at(-1) || '.'}`
        : parts.join(' ')
  }
}

/**
 * Formulas of other sites become ours. They are drawn there in many pieces, of which only the letters would arrive: "n2"
 * for a square, and "2n" for a half of n.
 */
export function readMath(body: Element) {
  for (const math of body.querySelectorAll('math')) {
    const isBlock = math.getAttribute('display') === 'block' || !!math.closest('.katex-display')
    const formula = document.createElement('span')
    formula.className = `math-tex ${isBlock ? 'math-block' : 'math-inline'}`
    formula.textContent = isBlock ? `\\[${toTex(math)}\\]` : `\\(${toTex(math)}\\)`
    const drawn = math.closest('.katex-display') ?? math.closest('.katex, mjx-container') ?? math
    drawn.replaceWith(formula)
  }
}
