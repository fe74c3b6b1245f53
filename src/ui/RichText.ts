import { h, type FunctionalComponent, type VNode } from 'vue'
import { cleanHtml } from './cleanHtml'
import { holdPicture } from './holdPicture'
import { toReadable } from './toReadable'
import { widenCells } from './widenCells'
import './richContent.css'

/**
 * Wide tables move sideways by themselves, the dark theme gets colours that can be read on it, and code samples have
 * those in which they were written.
 */
async function finish({ el }: VNode) {
  const root = el as HTMLElement
  const coloured = ':is([style*="color"], [style*="background"], [color], [bgcolor]):not(.math-tex *)' // formulas have theirs turned round
  for (const element of root.querySelectorAll<HTMLElement>(coloured)) {
    const colour = element.style.color || element.getAttribute('color')
    element.style.setProperty('--in-the-dark', toReadable(colour ?? '') || 'currentcolor')
  }
  for (const table of root.querySelectorAll('table')) {
    if (table.parentElement!.className === 'table-box') continue // since it was shown last
    const box = document.createElement('div')
    box.className = 'table-box'
    table.replaceWith(box)
    box.append(table)
  }
  for (const formula of root.querySelectorAll('math:not(.math-tex *)')) {
    const box = document.createElement('span')
    box.className = 'math-tex' // browsers of old phones don't draw them
    formula.replaceWith(box)
    box.append(formula)
  }
  widenCells(root)
  root.querySelectorAll('img').forEach(holdPicture)
  const samples = [...root.querySelectorAll('pre[class*="language-"]')].filter(
    sample => !sample.querySelector('.token'),
  )
  if (!samples.length) return
  const colours = await import('./colourCode').catch(() => undefined) // code can be read without
  for (const sample of samples) {
    const [, language = ''] = /language-(\w+)/.exec(sample.className) ?? []
    const code = colours?.colourCode(sample.textContent, language)
    if (code) sample.innerHTML = `<code>${code}</code>`
  }
}

/** What somebody wrote in the editor, or as plain text with line breaks. Formulas: `useTypesetMath`. */
export const RichText: FunctionalComponent<{ html: string }> = ({ html }) => {
  const innerHTML = cleanHtml(html)
  const isPlain = !innerHTML.includes('<') // between blocks, line breaks say nothing
  return h('div', {
    class: ['rich-editor-content', { typed: isPlain }],
    style: { contain: 'paint' }, // its own styles could lay it over the buttons of the page
    innerHTML,
    onVnodeMounted: finish,
    onVnodeUpdated: finish,
  })
}
RichText.props = ['html']
