import { nextPaint } from '@/service/timing/nextPaint'
import { sanitizeArticle } from '@/ui/sanitizeArticle'
import { findNamed } from './textPlace'

/** Blocks for the first screens. */
const BEGINNING = 150
/** Blocks that follow at once: the page is laid out again after each portion, and answers nothing during one. */
const PORTION = 1500

/**
 * Cleans an article's body and puts it into the page. A long one comes in portions: its beginning, up to the block `wanted`
 * and what follows it, can be read at once, and the page answers meanwhile. Its rest waits for `fonts`, since whatever is
 * there must be laid out again when they come. Stops when `signal` says that another article is wanted.
 */
export async function writeText(
  text: Element,
  html: string | undefined,
  fonts: Promise<unknown> | undefined,
  signal: AbortSignal,
  wanted?: string,
) {
  text.replaceChildren()
  // a document of its own, in which nothing runs or loads: what isn't cleaned yet must not leave it
  const { body } = new DOMParser().parseFromString(html ?? '', 'text/html')
  const block = findNamed(body, wanted)
  const before = block ? [...body.children].findIndex(child => child.contains(block)) : 0
  const portion = new Range()
  for (let size = before + BEGINNING; body.firstChild && !signal.aborted; size = PORTION) {
    portion.setStart(body, 0)
    portion.setEndAfter(body.children[size - 1] ?? body.lastChild!)
    text.append(sanitizeArticle(portion.extractContents()))
    if (body.firstChild) await Promise.all([fonts, nextPaint()])
  }
}
