import DOMPurify from './purify'
import { h, type FunctionalComponent } from 'vue'

/** What names and headings are written with. */
export const INLINE_TAGS = 'b big br code del em i img ins mark s small span strong sub sup u'.split(' ')

/** No colours and sizes of its own: it stands in lists, and in every theme. */
const onlyInline = {
  ALLOWED_TAGS: INLINE_TAGS,
  ALLOWED_ATTR: ['alt', 'class', 'src'],
}
/** Anything but bare tags that only form words. Cleaning takes its time, and lists are long. */
const needsCleaning = /<(?!\/?(b|em|i|small|strong|sub|sup|u)>)/i

/** Where no tag begins, or one of a bare word that may be none. */
const SIGN = /<(?!!--|\/[a-z]|[a-z][\w:-]*(?:\s[^>]*=[^>]*|[\s\w:-]*\/?)>)|<(?=(\w+)>)/gi
/** Names that somebody has typed hold such signs as "i<n" and "vector<int>": as tags they'd take words along. */
const keepSigns = (html: string) =>
  html.replace(SIGN, (sign, word?: string) =>
    !word || document.createElement(word) instanceof HTMLUnknownElement ? '&lt;' : sign,
  )

/** A name, heading or excerpt that came as HTML. */
export const InlineHtml: FunctionalComponent<{ html: string }> = ({ html }) =>
  h('span', {
    class: 'inline-html',
    innerHTML: needsCleaning.test(html) ? DOMPurify.sanitize(keepSigns(html), onlyInline) : html,
  })
InlineHtml.props = ['html']
