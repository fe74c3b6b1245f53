import type { ArticleDetails } from '@/service/api/articles'
import { typesetMath } from '@/ui/typesetMath'
import './content/article.css'
import { applyTemplateCustomVars, applyTipIcons } from './content/applyTemplateCustomVars'
import { highlightCodeBlocks } from './content/codeBlocks'
import { bindCollapsibleBlocks } from './content/collapsibleBlocks'
import {
  keepProportions,
  markFigureGroups,
  markPictureParagraphs,
  settleLonePictures,
} from './content/figures'
import { forEachMatch } from '@/ui/forEachMatch'
import { startGalleries } from './content/galleries'
import { joinHeadingParts, wrapAuxiliaryHeadings, writePageNumbers } from './content/headings'
import { numberCodeLines } from './content/lineNumbers'
import { addAudioPlayers, markVideos, preparePictures } from './content/media'
import { keepPunctuation } from './content/punctuation'
import { clearCellHeights, wrapTables } from './content/tables'
import { watchTerms } from './content/terms'

export interface ContentContext {
  article: Pick<ArticleDetails, 'templatePath' | 'templateCustomVars' | 'cssClass'>
  /** The book wants its code samples coloured. */
  isCodeHighlighted: boolean
  /** What shows the explanation of a term. */
  openTermsBy: 'click' | 'hover'
}

/** Letters, digits and signs of ASCII: no line breaks within them. */
const LONG_WORD = /[!-~]{8}/

type Step = (root: HTMLElement, context: ContentContext) => void | (() => void)

/** In this order: formulas are handed over last, when nothing moves them any more. */
const steps: Step[] = [
  (root, { article }) =>
    applyTemplateCustomVars(article.templateCustomVars ?? '', article.templatePath, root),
  (root, { article }) => applyTipIcons(article.templateCustomVars ?? '', root),
  (root, { article }) => {
    const isLayout = (...names: string[]) => names.includes(article.templatePath)
    if (isLayout('communications-1')) joinHeadingParts(root)
    if (isLayout('info')) writePageNumbers(root)
    if (isLayout('info', 'communications-1', 'tech-2')) wrapAuxiliaryHeadings(root)
    if (article.cssClass === 'removeTdHeight') clearCellHeights(document)
  },
  markFigureGroups,
  markPictureParagraphs,
  keepProportions,
  settleLonePictures,
  wrapTables,
  root => {
    forEachMatch(root, '[contenteditable="true"]', element => (element.contentEditable = 'false'))
    const mark = (contents: string, name: string, around = 'p') =>
      forEachMatch(root, contents, element => element.closest(around)?.classList.add(name))
    mark('.math-tex:not(.math-block), .ebook-choice-scope', 'is-ragged', 'p, li')
    forEachMatch(root, 'p, li', ({ textContent, classList }) => {
      if (LONG_WORD.test(textContent)) classList.add('is-ragged')
    })
    mark('[data-ebook-subtype="code_h5"]', 'has-code-h5-card')
    mark('[data-ebook-type="gallery"]', 'has-gallery-card')
    forEachMatch(root, '.ebook-tip * > .tip-icon', ({ parentElement }) => {
      const isTitle = !parentElement!.querySelector('p, .p') // else it holds all of the box
      parentElement!.classList.toggle('has-tip-icon', isTitle)
    })
  },
  markVideos,
  addAudioPlayers,
  keepPunctuation,
  preparePictures,
  startGalleries,
  (root, { openTermsBy }) => watchTerms(root, openTermsBy),
  bindCollapsibleBlocks,
  (root, { isCodeHighlighted }) => highlightCodeBlocks(root, isCodeHighlighted),
  numberCodeLines,
  root => typesetMath(root.querySelectorAll('.math-tex')),
]

/**
 * Brings the HTML of an article in `root` to life. Call it in the same turn in which the text was written, and what it
 * returns before the next text takes its place.
 */
export function processContent(root: HTMLElement, context: ContentContext) {
  const cleanUps = steps.map(step => step(root, context))
  return () => cleanUps.forEach(cleanUp => cleanUp?.())
}
