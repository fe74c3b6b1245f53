import DOMPurify from 'dompurify'
import { h, type FunctionalComponent } from 'vue'

/** No colours and sizes of its own: it stands in lists, and in every theme. */
const onlyInline = {
  ALLOWED_TAGS: 'b big br code del em i img ins mark s small span strong sub sup u'.split(' '),
  ALLOWED_ATTR: ['alt', 'class', 'src'],
}

/** A name, heading or excerpt that came as HTML. */
export const InlineHtml: FunctionalComponent<{ html: string }> = ({ html }) =>
  h('span', { innerHTML: html.includes('<') ? DOMPurify.sanitize(html, onlyInline) : html })
InlineHtml.props = ['html']
