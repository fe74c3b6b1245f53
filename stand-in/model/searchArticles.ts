import type { SearchedArticle } from '../../src/service/api/books.ts'
import type { Article } from './articles.ts'
import { escapeXml } from '../drawings/svg.ts'
import { toPlainText } from './toPlainText.ts'

const AROUND = 20 // characters of text on either side of a hit

/** Formulas count without their brackets. */
const toText = (html: string) => toPlainText(html).replace(/\\[()[\]]/g, '')

/** Every place where the words stand in an article, letter case aside. */
function findHits({ blocks }: Article, keyword: string) {
  const words = new RegExp(keyword.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'gi')
  return blocks.flatMap(({ id, html }) => {
    const text = toText(html)
    return Array.from(text.matchAll(words), ({ 0: hit, index }) => {
      const before = text.slice(Math.max(0, index - AROUND), index)
      const after = text.slice(index + hit.length, index + hit.length + AROUND)
      return { blockId: id, fragment: `${escapeXml(before)}<em>${escapeXml(hit)}</em>${escapeXml(after)}` }
    })
  })
}

/** The open article with its hits, then the other articles that have any. */
export function searchArticles(open: Article, articles: Article[], keyword: string): SearchedArticle[] {
  if (!keyword.trim()) return []
  const search = (article: Article, isOpen: boolean) => {
    const hits = findHits(article, keyword.trim())
    return { articleId: article.id, name: article.name, count: hits.length, items: isOpen ? hits : [] }
  }
  const others = articles.filter(({ id }) => id !== open.id).map(article => search(article, false))
  return [search(open, true), ...others.filter(({ count }) => count)]
}
