import { nextTurn } from '@/service/timing/nextTurn'
import { sanitizeArticle } from '@/ui/sanitizeArticle'

const PORTION = 300

/**
 * Cleans an article's body and puts it into the page. A long one comes in portions of so many blocks: its beginning can
 * be read at once, and the page answers meanwhile. Its rest waits for `fonts`, since whatever is there must be laid out
 * again when they come. Stops when `signal` says that another article is wanted.
 */
export async function writeText(
  text: Element,
  html: string | undefined,
  fonts: Promise<unknown> | undefined,
  signal: AbortSignal,
) {
  text.replaceChildren()
  // a document of its own, in which nothing runs or loads: what isn't cleaned yet must not leave it
  const { body } = new DOMParser().parseFromString(html ?? '', 'text/html')
  while (body.firstChild && !signal.aborted) {
    const portion = body.ownerDocument.createDocumentFragment()
    portion.append(...[...body.childNodes].slice(0, PORTION))
    text.append(sanitizeArticle(portion))
    if (body.firstChild) await Promise.all([fonts, nextTurn()])
  }
}
