import { h, type FunctionalComponent } from 'vue'
import { cleanHtml } from './cleanHtml'
import './richContent.css'

/** What somebody wrote in the editor, or as plain text with line breaks. Formulas: `useTypesetMath`. */
export const RichText: FunctionalComponent<{ html: string }> = ({ html }) => {
  const isPlain = !/<[a-z!/]/i.test(html) // between blocks, line breaks say nothing
  const style = isPlain ? 'white-space: pre-line' : undefined
  return h('div', { class: 'rich-editor-content', style, innerHTML: cleanHtml(html) })
}
RichText.props = ['html']
