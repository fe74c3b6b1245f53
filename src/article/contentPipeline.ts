import type { ArticleDetails } from '@/service/api/articles'

export interface ContentContext {
  article: Pick<ArticleDetails, 'templatePath' | 'templateCustomVars' | 'cssClass'>
  /** The book wants its code samples coloured. */
  isCodeHighlighted: boolean
  /** Takes the book's own colours and sizes, so that dialogs showing parts of the text have them too. Default: the text. */
  styleHolder?: HTMLElement
  /** What shows the explanation of a term. */
  openTermsBy: 'click' | 'hover'
}

/** A broken element never keeps the steps after it from running. Returns what ends them all. */
type Step = (root: HTMLElement, context: ContentContext) => void | (() => void)

const steps: Step[] = []

/** Brings the HTML of an article in `root` to life. Call it in the turn in which the text was written, and end it before the next. */
export function processContent(root: HTMLElement, context: ContentContext) {
  const cleanUps = steps.map(step => step(root, context))
  return () => cleanUps.forEach(cleanUp => cleanUp?.())
}
