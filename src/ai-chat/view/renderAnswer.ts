import { isOwnPage, isPlatformUrl } from '@/service/web/addresses'
import DOMPurify from '@/ui/purify'
import { renderMarkdown } from '@/ui/renderMarkdown'
import { widenCells } from '@/ui/widenCells'

/** All others could load something. */
const ALLOWED_ATTR =
  'href target rel src alt title width height class style data-md open start align colspan rowspan'.split(' ')
const FORBID_TAGS = 'input textarea select datalist audio video source track picture'.split(' ')

const isOurs = (address: string) =>
  /^data:image\//i.test(address) || isOwnPage(address) || isPlatformUrl(address)

/**
 * An answer as HTML. A document that was sent along may have steered it: a picture from another host would carry the
 * reader's words there at once, so it becomes a link.
 */
export function renderAnswer(text: string) {
  const answer = DOMPurify.sanitize(renderMarkdown(text, { hasTex: true }), {
    ALLOWED_ATTR,
    FORBID_TAGS,
    RETURN_DOM: true,
  })!
  for (const image of answer.querySelectorAll('img')) {
    if (isOurs(image.src)) continue
    const link = answer.ownerDocument.createElement('a')
    Object.assign(link, { href: image.src, target: '_blank', rel: 'noopener noreferrer' })
    link.textContent = image.alt || '图片'
    image.replaceWith(link)
  }
  for (const { style } of answer.querySelectorAll<HTMLElement>('[style]')) {
    style.cssText = style.textAlign && `text-align: ${style.textAlign}` // as columns of tables have it
  }
  widenCells(answer)
  return answer.innerHTML
}
