import { keepSigns } from '@/service/web/tags'
import DOMPurify from './purify'

const refusedTags = (
  'script iframe frame frameset object embed applet base meta link style form template noscript noembed noframes ' +
  'plaintext xmp svg foreignobject animate animatetransform animatemotion set use handler listener ' +
  'annotation annotation-xml maction mglyph malignmark'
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
    // formulas hold no HTML: what is harmless there may be read otherwise when the result is
    MATHML_TEXT_INTEGRATION_POINTS: {},
    ADD_FORBID_CONTENTS: ['annotation'],
  })
