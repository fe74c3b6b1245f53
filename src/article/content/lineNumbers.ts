import { CODE_BLOCKS } from './codeBlocks'

const SAMPLE_LINES = 20
const lineHeights = new Map<string, number>()
/** As it is drawn: some browsers round the height that the styles ask for. */
function measureLine({ font, lineHeight }: CSSStyleDeclaration) {
  const look = `font: ${font}; line-height: ${lineHeight}`
  const known = lineHeights.get(look)
  if (known) return known
  const lines = document.createElement('span')
  lines.style.cssText = `${look}; position: fixed; visibility: hidden; white-space: pre`
  lines.textContent = Array(SAMPLE_LINES).fill('x').join('\n')
  document.body.append(lines) // in the columns of an opened book it would be broken
  const height = lines.getBoundingClientRect().height / SAMPLE_LINES
  lines.remove()
  lineHeights.set(look, height)
  return height
}

/**
 * Lines as they are laid out, so that numbers stay level where long lines wrap: how many there are by the end of each
 * column, which may have space left for more.
 */
function countCodeLines(code: HTMLElement) {
  const style = getComputedStyle(code)
  const line = measureLine(style)
  const columns = [...code.getClientRects()]
  const scrollbar = columns.length > 1 ? 0 : code.offsetHeight - code.clientHeight
  const text = new Range()
  text.selectNodeContents(code)
  const rows = code.querySelector('.line-numbers-rows')
  if (rows) text.setEndBefore(rows)
  const words = columns.length > 1 ? [...text.getClientRects()] : []
  let count = 0
  return columns.map(({ top, bottom, left, right }, n) => {
    const start = top + (n ? 0 : parseFloat(style.paddingTop))
    if (n === columns.length - 1)
      count += Math.round((bottom - scrollbar - parseFloat(style.paddingBottom) - start) / line)
    else {
      const end = words.filter(word => word.left >= left && word.left <= right).at(-1)
      if (end) count += Math.ceil((end.top + end.height / 2 - start) / line)
    }
    return Math.max(1, count)
  })
}

function writeRows(code: HTMLElement, first: number, columnEnds: number[]) {
  const old = code.querySelector('.line-numbers-rows')
  const rows = document.createElement('div')
  rows.className = 'line-numbers-rows'
  for (let n = 0; n < (columnEnds.at(-1) ?? 1); n++) {
    const row = document.createElement('span')
    row.dataset.line = String(first + n)
    if (columnEnds.includes(n)) row.style.breakBefore = 'column'
    rows.append(row)
  }
  if (old?.isEqualNode(rows)) return
  old?.remove()
  code.append(rows)
}

/** Numbers the lines of code samples that ask for it, some going on from the sample before. Folded ones get theirs when they open. */
export function numberCodeLines(root: HTMLElement) {
  const isThemed = root.matches('.tech-2, .communications-1')
  const hasStoredNumbers = (pre: HTMLElement) => !!pre.querySelector('.line-numbers-rows > [data-line]')
  const isNumbered = (pre: HTMLElement) =>
    !hasStoredNumbers(pre) &&
    (isThemed
      ? !('lineNumbersChoice' in pre.dataset) || pre.classList.contains('line-numbers')
      : pre.matches('.new-textbook.line-numbers'))

  const samples = [...root.querySelectorAll<HTMLElement>(CODE_BLOCKS)].flatMap(pre => {
    const code = pre.querySelector('code')
    return code && !pre.matches('.richcodesample-empty') ? { pre, code, isNumbered: isNumbered(pre) } : []
  })
  function number() {
    // read all, then write: one layout instead of one for each sample
    const counts = samples.map(({ code }) => countCodeLines(code))
    let last = 0
    samples.forEach(({ pre, code, isNumbered }, n) => {
      const first = 'continueNumbering' in pre.dataset ? last + 1 : 1
      if (isNumbered) writeRows(code, first, counts[n]!)
      if (pre.classList.contains('line-numbers')) last = first + (counts[n]!.at(-1) ?? 1) - 1
    })
  }
  const observer = new ResizeObserver(number)
  for (const { pre, code, isNumbered } of samples) {
    if (!isNumbered && !hasStoredNumbers(pre)) continue
    code.classList.add('has-line-numbers') // makes room for them
    code.tabIndex = 0 // long lines scroll
    if (isNumbered) observer.observe(code)
  }
  return () => observer.disconnect()
}
