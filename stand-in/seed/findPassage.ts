import type { HighlightMeta, HighlightSource } from '../../src/service/api/articles.ts'
import { readArticle } from './books/readTextbook.ts'
import type { ArticleText } from './books/writeArticle.ts'

/** One stretch of text between tags. */
interface Piece {
  text: string
  /** Characters of the block before it. */
  start: number
  meta: HighlightMeta
}

const signs: Record<string, string> = {
  '&lt;': '<',
  '&gt;': '>',
  '&amp;': '&',
  '&quot;': '"',
  '&nbsp;': '\u00a0',
}

/** A block's text, piece by piece, each with the anchor of its beginning. */
function readPieces({ id, html }: ArticleText['blocks'][number]) {
  const pieces: Piece[] = []
  const open: { tag: string; index: number; length: number }[] = []
  const counts: Record<string, number> = {}
  let start = 0
  for (const [part, tag] of html.matchAll(/<(\/?\w+)[^>]*>|[^<]+/g)) {
    if (tag?.startsWith('/')) open.pop()
    else if (tag) {
      const name = tag.toUpperCase()
      const index = open.length ? (counts[name] ?? 0) : -2 // the block itself
      if (open.length) counts[name] = index + 1
      if (!['IMG', 'BR', 'INPUT'].includes(name)) open.push({ tag: name, index, length: 0 })
    } else {
      const text = part.replace(/&\w+;/g, sign => signs[sign]!)
      const parent = open.at(-1)!
      const meta = {
        blockId: id,
        parentTagName: parent.tag,
        parentIndex: parent.index,
        textOffset: parent.length,
      }
      pieces.push({ text, start, meta })
      for (const element of open) element.length += text.length
      start += text.length
    }
  }
  return pieces
}

function readPassages(articleId: number) {
  const article = readArticle(articleId)!
  const blocks = article.blocks.map(block => {
    const pieces = readPieces(block)
    return { ...block, pieces, text: pieces.map(({ text }) => text).join('') }
  })
  return { ...article, blocks }
}
const known = new Map<number, ReturnType<typeof readPassages>>()

/** A demo article as it was at the first look: the seed is made over and over. */
export function lookUp(articleId: number) {
  const article = known.get(articleId) ?? readPassages(articleId)
  known.set(articleId, article)
  return article
}

/** Where words stand in an article, in the form in which readers' marks are kept. They lie in one block. */
export function findPassage(articleId: number, words: string) {
  const block = lookUp(articleId).blocks.find(({ text }) => text.includes(words))
  if (!block) throw new Error(`“${words}” doesn't stand in article ${articleId}`)
  const first = block.text.indexOf(words)
  const last = first + words.length
  const anchor = (at: number, isIn: (piece: Piece) => boolean): HighlightMeta => {
    const { start, meta } = block.pieces.find(isIn)!
    return { ...meta, textOffset: meta.textOffset + at - start }
  }
  const location: HighlightSource & { __isHighlightSource: object } = {
    startMeta: anchor(first, ({ start, text }) => first < start + text.length),
    endMeta: anchor(last, ({ start, text }) => last <= start + text.length),
    text: words,
    id: crypto.randomUUID(),
    __isHighlightSource: {},
  }
  return {
    articleId,
    text: words,
    startBlockId: block.id,
    endBlockId: block.id,
    location: JSON.stringify(location),
  }
}
