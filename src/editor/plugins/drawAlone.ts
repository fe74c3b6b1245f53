import { FORMULA } from './formulaElements'
import { delimitLatex } from './latex'

/**
 * Draws a formula in `place` out of reach of the page's styles: those of the editor's dialogs reset all that stands in
 * them, fraction lines too. What was drawn before stays until the new drawing is ready.
 */
export async function drawAlone(place: HTMLElement, latex: string) {
  const root = place.shadowRoot ?? place.attachShadow({ mode: 'open' })
  const formula = document.createElement('div')
  const style = document.createElement('style')
  formula.className = FORMULA
  formula.textContent = delimitLatex(latex, false)
  formula.style.cssText = 'position: absolute; visibility: hidden'
  root.append(formula)
  try {
    await window.typesetterLoader.isReady()
    const { MathJax } = window
    await MathJax.typesetPromise([formula])
    MathJax.typesetClear([formula])
    style.textContent = [...MathJax.chtmlStylesheet().sheet!.cssRules].map(rule => rule.cssText).join('')
  } catch {
    // it shows as text
  }
  if (formula !== root.lastElementChild) return formula.remove() // another text has been typed meanwhile
  formula.removeAttribute('style')
  root.replaceChildren(style, formula)
}
