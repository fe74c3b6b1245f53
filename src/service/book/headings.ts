import type { Id } from '../http/apiTypes'
import { resolveArticleNode, stripTags, type ChapterNode } from './contents'

/** "article > section > sub-section" of a heading's block, as HTML; "" when the catalogue doesn't list it. */
export function joinName(contents: ChapterNode[] | null | undefined, blockId?: Id | null) {
  for (const chapter of contents ?? []) {
    const index = chapter.structure.findIndex(({ id }) => id === blockId)
    const heading = chapter.structure[index]
    if (!heading) continue
    const article = resolveArticleNode(chapter, heading)
    const section = chapter.structure
      .slice(0, index)
      .filter(({ tagName, articleId }) => /^h2$/i.test(tagName) && articleId === heading.articleId)
      .pop()
    const isSubSection = /^h3$/i.test(heading.tagName)
    const parts = [
      article && nameToHtml(article.name),
      isSubSection && section && headingToHtml(section.text, section.version),
      headingToHtml(heading.text, heading.version),
    ].filter(Boolean)
    // an article may list its own title
    return parts.filter((part, index) => stripTags(part) !== stripTags(parts[index - 1])).join(' > ')
  }
  return ''
}

/** A plain heading as HTML: only bold, italic, raised and lowered text keeps its look. */
export const processedHeader = (text: string) =>
  text.replace(
    /(<\/?(?:strong|em|sub|sup)>)|[<>]/g,
    (found, tag?: string) => tag ?? (found === '<' ? '&lt;' : '&gt;'),
  )

/** In brackets, or between dollar signs that don't stand for money or variables: "$25 与 $30", "$_GET 与 $_POST". */
const FORMULA = new RegExp(
  [
    String.raw`\\\(.+?\\\)|\\\[.+?\\\]|\$\$.+?\$\$`,
    // what can only be TeX, or a single letter, also within a word: "H$_2$O", "$k$NN". "$A$1" is a cell of a sheet
    String.raw`\$(?=_?[a-z]\$(?!\d)|_[\d{]|[^$]*[\\^])(?:\\?[^$\\\p{Script=Han}])+\$`,
    // anything else, with blanks on both sides or none; "$.get()" is a call
    String.raw`\$(?:(?![\s.])[^$]*[^$\s\\]|\s[^$\p{Script=Han}]*\s)\$(?![\w{])`,
  ].join('|'),
  'giu',
)

/** Only headings of version 2 are HTML already. In the others formulas stand plain among the words. */
export const headingToHtml = (text: string, version?: number) =>
  version === 2 ? text : processedHeader(text).replace(FORMULA, '<span class="math-tex">$&</span>')

/** The name of a chapter or article. */
export const nameToHtml = (name: string) => headingToHtml(stripTags(name).replaceAll('&', '&amp;'))
