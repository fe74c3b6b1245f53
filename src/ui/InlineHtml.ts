import { h, type FunctionalComponent } from 'vue'
import { keepSigns } from '@/service/web/tags'
import DOMPurify from './purify'

/** What names and headings are written with. */
const INLINE_TAGS = 'b big br code del em i img ins mark s small span strong sub sup u'.split(' ')

/** No colours and sizes of its own: it stands in lists, and in every theme. */
const onlyInline = {
  ALLOWED_TAGS: INLINE_TAGS,
  ALLOWED_ATTR: ['alt', 'class', 'src'],
}
/** Anything but bare tags that only form words. Cleaning takes its time, and lists are long. */
const needsCleaning = /<(?!\/?(b|em|i|small|strong|sub|sup|u)>)/i

/** A name, heading or excerpt that came as HTML. */
export const InlineHtml: FunctionalComponent<{ html: string }> = props => {
  const html = keepSigns(props.html)
  const innerHTML = needsCleaning.test(html) ? DOMPurify.sanitize(html, onlyInline) : html
  return h('span', { class: 'inline-html', innerHTML })
}
InlineHtml.props = ['html']
