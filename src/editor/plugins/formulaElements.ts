import { isDisplayed, readTex } from '@/ui/formulaText'
import { delimitLatex, normalizeLatexFromHtml } from './latex'

export const FORMULA = 'math-tex'
/** Holds the source, and after typesetting the drawing. */
export const SOURCE = `${FORMULA}-original`

/**
 * Brings a formula into the form that it has while one writes: it can't be typed into, and its drawing belongs neither
 * to the content nor to the steps that can be undone.
 */
export function checkElement(element: HTMLElement) {
  const copied = element.querySelector(':scope > mjx-container') && readTex(element)
  if (copied) return writeFormula(element, copied, !isDisplayed(element)) // from a page on which one reads it

  const source = element.querySelector(`:scope > .${SOURCE}`)
  const text = element.dataset.latex || (source ?? element).textContent
  const latex = delimitLatex(normalizeLatexFromHtml(text.trim()), element.classList.contains('math-inline'))
  element.contentEditable = 'false'
  element.dataset.latex = latex
  if (source?.getAttribute('data-drawn') === latex) return
  const made = element.ownerDocument.createElement('span')
  made.className = SOURCE
  made.dataset.mceBogus = 'all'
  made.textContent = latex
  element.replaceChildren(made)
}

export const findFormulas = (root: ParentNode) => root.querySelectorAll<HTMLElement>(`.${FORMULA}`)

/** Formulas as they are stored: the delimited LaTeX as text, and once more as attribute. */
export function writeStoredFormulas(html: string) {
  if (!html.includes(FORMULA)) return html
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of findFormulas(body)) {
    const latex = normalizeLatexFromHtml((element.dataset.latex || element.textContent).trim())
    for (const name of ['contenteditable', 'style']) element.removeAttribute(name)
    element.dataset.latex = latex
    element.textContent = latex
  }
  return body.innerHTML
}

export function createFormula(latex: string, isInline: boolean) {
  const element = document.createElement('span')
  writeFormula(element, latex, isInline)
  return element
}

/** Gives a formula another LaTeX. */
export function writeFormula(element: HTMLElement, latex: string, isInline: boolean) {
  element.className = `${FORMULA} ${isInline ? 'math-inline' : 'math-block'}`
  element.dataset.latex = delimitLatex(latex, isInline) || (isInline ? '$$' : '$$$$')
  element.replaceChildren()
  checkElement(element)
}
