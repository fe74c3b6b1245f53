import type { Id } from '../http/apiTypes'
import { resolveArticleNode, type ChapterNode } from './contents'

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
    const parts = [article?.name, isSubSection && section?.text, heading.text].filter(Boolean)
    return parts.filter((part, index) => part !== parts[index - 1]).join(' > ') // an article may list its own title
  }
  return ''
}

/** A plain heading as HTML: only bold, italic, raised and lowered text keeps its look. */
export const processedHeader = (text: string) =>
  text.replace(
    /(<\/?(?:strong|em|sub|sup)>)|[<>]/g,
    (found, tag?: string) => tag ?? (found === '<' ? '&lt;' : '&gt;'),
  )
