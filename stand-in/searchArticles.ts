/*
 * Searches the blocks of a book's articles for a text and cuts out a marked fragment around each
 * hit. Block HTML is turned into plain text, searched without regard to case, and escaped again
 * when the fragment is built.
 */
import type { SearchedArticle } from '../src/service/api/books.ts'
import type { Article } from './articles.ts'
import { escapeXml } from './drawings/svg.ts'

const AROUND = 20 // characters of text on either side of a hit

const signs: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"' }
/**
 * Tags go first: if signs were decoded before, a written "&lt;b&gt;" would be taken for a tag and
 * lost.
 */
const toText = (html: string) =>
  html.replace(/<[^>]*>/g, '').replace(/&(lt|gt|amp|quot);/g, (_, name: string) => signs[name]!)

/** Every place where the words stand in an article, letter case aside. */
function findHits({ blocks }: Article, keyword: string) {
  const words = keyword.toLowerCase()
  return blocks.flatMap(({ id, html }) => {
    const text = toText(html)
    const hits: SearchedArticle['items'] = []
    // Goes on behind each hit, so "aa" is found twice in "aaaa". The words mustn't be empty, or
    // the loop would never advance; searchArticles sees to that.
    for (
      let at = text.toLowerCase().indexOf(words);
      at >= 0;
      at = text.toLowerCase().indexOf(words, at + words.length)
    ) {
      const end = at + words.length
      const [before, hit, after] = [
        text.slice(Math.max(0, at - AROUND), at),
        text.slice(at, end),
        text.slice(end, end + AROUND),
      ]
      hits.push({
        blockId: id,
        fragment: `${escapeXml(before)}<em>${escapeXml(hit)}</em>${escapeXml(after)}`,
      })
    }
    return hits
  })
}

/** The open article with its hits, then the other articles that have any. */
export function searchArticles(open: Article, articles: Article[], keyword: string): SearchedArticle[] {
  if (!keyword.trim()) return []
  const found = articles.map(({ id, name, ...article }) => ({
    ...{ articleId: id, name },
    items: findHits({ id, name, ...article }, keyword.trim()),
  }))
  // Other articles tell only their count; the open one stays listed even with 0 hits.
  const toEntry = ({ articleId, name, items }: (typeof found)[number]) => ({
    ...{ articleId, name, count: items.length },
    items: articleId === open.id ? items : [],
  })
  return [
    ...found.filter(({ articleId }) => articleId === open.id),
    ...found.filter(({ articleId, items }) => articleId !== open.id && items.length),
  ].map(toEntry)
}
