import type { ContentsHeading } from '@/service/api/books'
import type { Courseware } from '@/service/api/courseware'
import { getChapterArticleIds, resolveArticleId, stripTags, type ChapterNode } from '@/service/book/contents'
import { processedHeader } from '@/service/book/headings'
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
/** As HTML, which only those of version 2 are already. */
const toHtml = (name: string, version?: number) => (version === 2 ? name : processedHeader(name))
const getChapterLabel = ({ name }: ChapterNode) => processedHeader(stripTags(name))
const getHeadingName = ({ name, text, version }: ContentsHeading) => toHtml(name || text, version)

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
    label: getChapterLabel(chapter),
    ...(articleIds.length > 1 && { articleIds }),
  }
}
export const chooseHeading = (chapter: ChapterNode, heading: ContentsHeading): ChapterChoice => ({
  articleId: resolveArticleId(chapter, heading),
  blockId: String(heading.id),
  label: `${getChapterLabel(chapter)} > ${getHeadingName(heading)}`,
})

/** The heading that a deck belongs to, as HTML. Only a record with a name counts as JSON: "2024" is a name, too. */
export function readBlockName(blockName = '') {
  const record = parseJson<{ name?: string; version?: number } | null>(blockName, null)
  return toHtml((typeof record === 'object' && record?.name) || blockName, record?.version)
}
