/** A part of a formula as the typesetter has read it: MathML, with TeX's groups beside it. */
export interface FormulaNode {
  kind: string
  childNodes: (FormulaNode | null)[]
  /** Of letters, numbers and signs. */
  getText?: () => string
  attributes?: { get: (name: string) => unknown }
}

const POWERS: Record<string, string> = { 2: '的平方', 3: '的立方', '∘': '度', '′': '撇', '″': '两撇' }
const ACCENTS: Record<string, string> = { '¯': '横线', '→': '箭头', '^': '尖号', '~': '波浪号', '˙': '点' }

/** Keeps several signs together: "2分之(n+1)". */
const group = (words: string) => (/^([\w.]*|.|\([^()]*\))$/u.test(words) ? words : `(${words})`)

/** Letters side by side aren't a word, and what follows an index doesn't belong to it. */
const join = (parts: string[]) =>
  parts.reduce((all, part) => all + (/([a-z]|下标\w+)$/i.test(all) && /^\w/.test(part) ? ' ' : '') + part, '')

const addPower = (base: string, power: string) => base + (POWERS[power] ?? `的${power}次方`)

/** A formula in the words in which a teacher would read it out. */
export function sayFormula(node: FormulaNode): string {
  if (node.kind === 'mphantom') return ''
  if (node.getText)
    return node
      .getText()
      .replace(/[\u2061-\u2064]/g, '')
      .trim() // signs that nobody sees
  const parts = node.childNodes.map(child => (child ? sayFormula(child) : ''))
  const [base = '', next = '', last = ''] = parts
  switch (node.kind) {
    case 'mfrac': {
      const hasLine = parseFloat(String(node.attributes!.get('linethickness'))) !== 0
      return hasLine ? `${group(next)}分之${group(base)}` : `上${group(base)}下${group(next)}`
    }
    case 'msup':
      return addPower(base, next)
    case 'msub':
      return `${base}下标${group(next)}`
    case 'msubsup':
    case 'munderover':
      return /^[∏∑∫∮⋂⋃]$/.test(base)
        ? `${base}从${next}到${last}，`
        : addPower(`${base}下标${group(next)}`, last)
    case 'munder':
      return `${base}(${next})`
    case 'mover':
      return `${base}上${ACCENTS[next] ?? next}`
    case 'msqrt':
      return `根号${group(join(parts))}`
    case 'mroot':
      return `${next}次根号${group(base)}`
    case 'mtr':
      return parts.join('，')
    case 'mtable':
      return parts.join('；')
    default:
      return join(parts)
  }
}
