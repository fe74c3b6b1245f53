export const escapeHtml = (text: string) =>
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

/**
 * Words with formulas in brackets, as HTML whose formulas can be typeset and edited. Brackets that were also there for
 * the reader, who saw formulas drawn, are the text's own: `sed 's/\(a*\)b/\1/'`.
 */
export function writeFormulas(words: string, asSeen = '') {
  const seen = escapeHtml(asSeen)
  return escapeHtml(words).replace(BRACKETED, brackets =>
    seen.includes(brackets)
      ? brackets
      : `<span class="math-tex math-${brackets[1] === '(' ? 'inline' : 'block'}">${brackets}</span>`,
  )
}

/** What the clipboard needs beside the words so that their formulas stay formulas; nothing when there are none. */
export function writeForClipboard(words: string, asSeen: string) {
  if (words === asSeen) return undefined
  if (!words.includes('\n')) return writeFormulas(words, asSeen)
  const writeLine = (line: string) => `<p style="white-space: pre-wrap">${writeFormulas(line, asSeen)}</p>` // of code, too
  return words.split('\n').map(writeLine).join('')
}
