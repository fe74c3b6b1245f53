import { h, type FunctionalComponent } from 'vue'
import { cleanHtml } from './cleanHtml'

/** What somebody wrote in the editor, or as plain text with line breaks. */
export const RichText: FunctionalComponent<{ html: string }> = ({ html }) =>
  h('div', { style: 'white-space: pre-line', innerHTML: cleanHtml(html) })
RichText.props = ['html']
