import { nextTurn } from '@/service/timing/nextTurn'

const PORTION = 300

/**
 * Puts an article's body into the page. A long one comes in portions of so many blocks: its beginning can be read at
 * once, and the page answers meanwhile. Its rest waits for `fonts`, since whatever is there must be laid out again when
 * they come. Stops when `signal` says that another article is wanted.
 */
export async function writeText(
  text: Element,
  body: DocumentFragment,
  fonts: Promise<unknown>,
  signal: AbortSignal,
) {
  text.replaceChildren()
  while (body.firstChild && !signal.aborted) {
    const portion = document.createDocumentFragment()
    portion.append(...[...body.childNodes].slice(0, PORTION))
    text.append(portion)
    if (body.firstChild) await Promise.all([fonts, nextTurn()])
  }
}
