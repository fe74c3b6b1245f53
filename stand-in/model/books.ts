import type { BookSort, BookSummary, CategoryNode } from '../../src/service/api/bookstore.ts'
import type { HomePageItem } from '../../src/service/api/pages.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Book, Organization } from '../seed/bookstore.ts'

export function findBook({ books }: Db, id: unknown) {
  const book = books.find(one => one.id === Number(id))
  if (!book) throw new ApiError(400, '教材不存在或已下架')
  return book
}

export const toSummary = ({ id, name, author, isbn, coverKey, studyNum }: Book): BookSummary => ({
  id,
  name,
  author,
  isbn,
  coverKey,
  studyNum,
})

/** A college, for the books that it makes for itself. */
export const getPublisher = ({ presses, tenants }: Db, { pressId }: Book) =>
  [...presses, ...tenants].find(({ id }) => id === pressId)!.name

export const isPublished = ({ publishDate }: Book) => publishDate <= new Date().toISOString()

/** Books of publishers; those that colleges make for themselves stay on the colleges' sites. */
export const listPublicBooks = ({ books, presses }: Db) =>
  books.filter(({ pressId }) => presses.some(({ id }) => id === pressId))

/** Whether a book lies in one of the subjects or in their branches: a child's id begins with its parent's. */
export const isAbout = ({ categoryId }: Book, subjects: unknown[]) =>
  subjects.some(subject => String(categoryId).startsWith(String(subject)))

export const listBooksOfOrganization = (db: Db, { categoryIds }: Organization) =>
  listPublicBooks(db).filter(book => isAbout(book, categoryIds))

export const hasWords = ({ name, author, isbn }: Book, keyword: string) =>
  [name, author, isbn, isbn.replaceAll('-', '')].some(text =>
    text.toLowerCase().includes(keyword.trim().toLowerCase()),
  )

const orders: Record<BookSort, (a: Book, b: Book) => number> = {
  '': () => 0,
  time: (a, b) => b.publishDate.localeCompare(a.publishDate),
  sales: (a, b) => b.studyNum - a.studyNum,
}
export const sortBooks = (books: Book[], sort: string | null) =>
  [...books].sort(orders[(sort ?? '') as BookSort] ?? orders[''])

/** The tree without the subjects that none of the books has. */
export const pruneCategories = (tree: CategoryNode[], books: Book[]): CategoryNode[] =>
  tree
    .filter(({ id }) => books.some(book => isAbout(book, [id])))
    .map(({ id, name, children = [] }) => ({ id, name, children: pruneCategories(children, books) }))

export const toGroupItems = (books: Book[]): HomePageItem[] =>
  books.map(book => ({ id: book.id, book: toSummary(book) }))

/** From the layer down to the subject itself. */
export function findCategoryPath(tree: CategoryNode[], categoryId: number): CategoryNode[] {
  const node = tree.find(({ id }) => String(categoryId).startsWith(String(id)))
  return node ? [node, ...findCategoryPath(node.children ?? [], categoryId)] : []
}
