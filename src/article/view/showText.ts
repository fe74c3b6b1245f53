import { nextTick } from 'vue'
import type { ArticleDetails } from '@/service/api/articles'
import { isCodeHighlightEnabled, whenBookSettingsSettled } from '@/service/book/extendedSettings'
import type { Visit } from '@/service/book/textPart'
import type { Id } from '@/service/http/apiTypes'
import { processContent, type ContentContext } from '../contentPipeline'
import { writeText } from './writeText'

interface TextOptions extends Pick<ContentContext, 'openTermsBy'> {
  bookId: Id
  /** The rest of a long text waits for them. */
  fonts?: Promise<unknown>
  /** Called before the text is written. May give the block that is to be read first. */
  openPlace?: (text: HTMLElement) => string | undefined
}

/**
 * Writes an article into its place in the page, as its book wants it, and brings it to life until `visit` ends. Gives the
 * text, or nothing when the visit has ended meanwhile.
 */
export async function showText(
  article: ArticleDetails,
  findPlace: () => HTMLElement,
  { bookId, openTermsBy, fonts, openPlace }: TextOptions,
  visit: Visit,
) {
  await whenBookSettingsSettled(bookId)
  await nextTick() // the place has the article's classes
  if (visit.aborted) return
  const text = findPlace()
  await writeText(text, article.htmlBody, fonts, visit, openPlace?.(text))
  if (visit.aborted) return
  const isCodeHighlighted = isCodeHighlightEnabled(bookId)
  const endContent = processContent(text, { article, isCodeHighlighted, openTermsBy })
  visit.addEventListener('abort', endContent, { once: true })
  return text
}
