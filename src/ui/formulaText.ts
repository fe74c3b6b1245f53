const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')

/** A formula without its brackets; nothing until it is typeset. */
export const readTex = (formula: Element) => formula.querySelector('mjx-math')?.getAttribute('data-latex')

export const isDisplayed = (formula: Element) => !!formula.querySelector('mjx-container[display="true"]')

/** A formula in its brackets, typeset or not. */
export function readFormula(formula: Element) {
  const tex = readTex(formula)
  if (!tex) return formula.textContent
  return isDisplayed(formula) ? `\\[${tex}\\]` : `\\(${tex}\\)`
}

const BRACKETED = /\\\(.+?\\\)|\\\[.+?\\\]/g

/** Words with formulas in brackets, as HTML whose formulas can be typeset and edited. */
export const writeFormulas = (words: string) =>
  escapeHtml(words).replace(
    BRACKETED,
    formula => `<span class="math-tex math-${formula[1] === '(' ? 'inline' : 'block'}">${formula}</span>`,
  )

/** Code that stands among them keeps its indents. */
const writeLine = (line: string) => `<p style="white-space: pre-wrap">${writeFormulas(line)}</p>`

/** What the clipboard needs beside the words so that their formulas stay formulas; nothing when there are none. */
export function writeForClipboard(words: string) {
  if (words.search(BRACKETED) < 0) return undefined
  return words.includes('\n') ? words.split('\n').map(writeLine).join('') : writeFormulas(words)
}
