import { keepSigns } from '@/service/web/tags'
import DOMPurify from './purify'

const refusedTags = (
  'script iframe frame frameset object embed applet base meta link style form template noscript noembed noframes ' +
  'plaintext xmp svg math foreignobject animate animatetransform animatemotion set use handler listener'
).split(' ')

// a picture that has just been pasted lies in the page's memory
DOMPurify.addHook('uponSanitizeAttribute', (element, attribute) => {
  if (attribute.attrName !== 'src' || element.nodeName !== 'IMG') return
  if (attribute.attrValue.startsWith('blob:')) attribute.forceKeepAttr = true
})

/** HTML that users wrote, without what could run. Unknown elements, styles and data-* stay. */
export const cleanHtml = (html: string) =>
  DOMPurify.sanitize(keepSigns(html), {
    FORBID_TAGS: refusedTags,
    ADD_TAGS: tag => !refusedTags.includes(tag),
    ADD_ATTR: name => !/^on|^(srcdoc|formaction|action|ping)$/i.test(name),
  })
