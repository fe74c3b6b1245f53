/*
 * Supplies the articles of a book, either from a stored textbook or, when none is listed for the
 * book, from samples written on the spot. Book and chapter are worked out from the article's id
 * alone, so lookup, listing and catalogue all rely on its decimal layout. The catalogue is built
 * from the list that listArticles gives, whose order it turns into ranks.
 */
import type { ContentsNode } from '../../src/service/api/books.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Book } from '../seed/bookstore.ts'
import { listArticleIds, readArticle } from '../seed/books/readTextbook.ts'
import { writeArticle, type ArticleText } from '../seed/books/writeArticle.ts'
import { writeSample } from '../seed/books/writeSample.ts'
import { findBook, findCategoryPath, getPublisher } from './books.ts'

export interface Article extends ArticleText {
  id: number
  bookId: number
}

/** An article's id holds its book, its chapter and its place in the chapter: 1232 is 3.2 of book 12. */
export const getBookId = (articleId: number) => Math.floor(articleId / 100)
export const isChapter = (articleId: number) => articleId % 10 === 0

function writeSampleArticles(db: Db, book: Book): Article[] {
  const subjects = findCategoryPath(db.categories, book.categoryId).map(({ name }) => name)
  return writeSample(book, getPublisher(db, book), subjects).map((source, index) => {
    // Samples are chapters only: the first of book 12 gets 1210, the second 1220. Nine fit, as a
    // tenth would get 1300, which getBookId reads as book 13.
    const id = book.id * 100 + (index + 1) * 10
    return { id, bookId: book.id, ...writeArticle(id, source) }
  })
}

/** A book's articles in reading order. */
export function listArticles(db: Db, book: Book): Article[] {
  const ids = listArticleIds(book.id)
  return ids.length
    ? ids.map(id => ({ id, bookId: book.id, ...readArticle(id)! }))
    : writeSampleArticles(db, book)
}

export function findArticle(db: Db, articleId: unknown): Article {
  const id = Number(articleId)
  // Looking up the book first makes an id of no known book fail there, before any text is read or
  // written.
  const book = findBook(db, getBookId(id))
  const text = readArticle(id) ?? writeSampleArticles(db, book).find(article => article.id === id)
  if (!text) throw new ApiError(400, '文章不存在')
  return { ...text, id, bookId: book.id }
}

const getChapterId = (articleId: number) => articleId - (articleId % 10)

/** Pages of the printed book that end in a chapter. */
const listPages = (articles: Article[], chapterId: number) =>
  articles
    .filter(({ id }) => getChapterId(id) === chapterId)
    .flatMap(({ blocks }) => blocks.flatMap(({ html }) => / data-page="(\d+)"/.exec(html)?.[1] ?? []))
    .map(Number)

/** The catalogue as the platform sends it: flat, with parent ids. */
export const toContents = (articles: Article[]) =>
  articles.map(({ id, name, headings }, index): ContentsNode => {
    // A chapter's range also covers its sections, so 1230 gathers the pages of 1231 and 1232.
    // Sections get none, and a chapter without page marks has neither start nor end.
    const pages = isChapter(id) ? listPages(articles, id) : []
    return {
      id,
      name,
      parentId: isChapter(id) ? null : getChapterId(id),
      rank: index + 1,
      isChapter: isChapter(id),
      structure: headings,
      startPage: pages[0],
      endPage: pages.at(-1),
    }
  })
