import { h, type FunctionalComponent } from 'vue'
import { cleanHtml } from './cleanHtml'
import './richContent.css'

/** What somebody wrote in the editor, or as plain text with line breaks. Formulas: `useTypesetMath`. */
export const RichText: FunctionalComponent<{ html: string }> = ({ html }) => {
  const isPlain = !/<[a-z!/]/i.test(html) // between blocks, line breaks say nothing
  const style = {
    contain: 'paint', // its own styles could lay it over the buttons of the page
    whiteSpace: isPlain ? 'pre-line' : undefined,
  }
  return h('div', { class: 'rich-editor-content', style, innerHTML: cleanHtml(html) })
}
RichText.props = ['html']
