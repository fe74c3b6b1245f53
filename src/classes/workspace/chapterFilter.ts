import type { ContentsHeading } from '@/service/api/books'
import type { Courseware } from '@/service/api/courseware'
import { getChapterArticleIds, resolveArticleId, type ChapterNode } from '@/service/book/contents'
import { headingToHtml, nameToHtml } from '@/service/book/headings'
import { parseJson } from '@/service/web/parseJson'

/** What the decks are narrowed to; `{}` is the whole book. Names may hold formulas. */
export interface ChapterChoice {
  articleId?: number
  blockId?: string
  /** Of a whole chapter with several articles. */
  articleIds?: number[]
  label?: string
}

const isSame = (a: unknown, b: unknown) => String(a) === String(b)
const getHeadingName = ({ name, text, version }: ContentsHeading) => headingToHtml(name || text, version)

/** The chapters that have slides, each with the headings that have some. */
export const listChapters = (contents: ChapterNode[], decks: Courseware[]) =>
  contents.flatMap(chapter => {
    const own = decks.filter(
      deck => !deck.isFolder && getChapterArticleIds(chapter).some(id => isSame(id, deck.articleId)),
    )
    if (!own.length) return []
    const headings = chapter.structure.filter(
      heading =>
        heading.tagName?.toUpperCase() !== 'H3' &&
        own.some(
          ({ articleId, blockId }) =>
            isSame(articleId, resolveArticleId(chapter, heading)) &&
            !!blockId &&
            blockId !== '000' &&
            isSame(blockId, heading.id),
        ),
    )
    return { chapter, headings: headings.map(heading => ({ heading, name: getHeadingName(heading) })) }
  })

export function chooseChapter(chapter: ChapterNode): ChapterChoice {
  const articleIds = getChapterArticleIds(chapter)
  return {
    articleId: chapter.id,
    label: nameToHtml(chapter.name),
    ...(articleIds.length > 1 && { articleIds }),
  }
}
export const chooseHeading = (chapter: ChapterNode, heading: ContentsHeading): ChapterChoice => ({
  articleId: resolveArticleId(chapter, heading),
  blockId: String(heading.id),
  label: `${nameToHtml(chapter.name)} > ${getHeadingName(heading)}`,
})

/** The heading that a deck belongs to, as HTML. Only a record with a name counts as JSON: "2024" is a name, too. */
export function readBlockName(blockName = '') {
  const record = parseJson<{ name?: string; version?: number } | null>(blockName, null)
  return headingToHtml((typeof record === 'object' && record?.name) || blockName, record?.version)
}
