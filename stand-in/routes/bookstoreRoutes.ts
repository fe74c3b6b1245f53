/*
 * Serves the bookstore: home and press pages, book lists with filters, colleges and organizations,
 * book details, and users' favourites and votes. Lists follow one path: pick the books, drop those
 * failing a filter, sort, shorten with toSummary and cut out a page. An empty filter lets
 * everything through, and the filters given must all hold. Favourites and votes share toggleMark
 * and listMarked, which work on whichever array of marks they are handed.
 */
import type * as app from '../../src/service/api/app.ts'
import type * as api from '../../src/service/api/bookstore.ts'
import type * as pages from '../../src/service/api/pages.ts'
import { openDemo } from '../model/bookRoles.ts'
import type { Db } from '../db.ts'
import { describeBook } from '../model/describeBook.ts'
import { makeCollegeHome, makeMainHome, makePressPage } from '../model/homePages.ts'
import { ApiError, endpoint, paged, type Call, type Routes } from '../route.ts'
import type { BookMark } from '../seed/bookstore.ts'
import {
  findBook,
  hasWords,
  isAbout,
  listBooksOfOrganization,
  listPublicBooks,
  pruneCategories,
  sortBooks,
  toSummary,
} from '../model/books.ts'
import { publishBook } from '../model/tasks.ts'

/** The ids of a query field, sent as one text joined by "," or as repeated keys. */
const readIds = (query: URLSearchParams, field: string) =>
  query.getAll(field).flatMap(text => text.split(',').filter(Boolean).map(Number))

/**
 * Number(null) is 0, so a request without a tenantId ends in the error below unless a shelf has
 * that number.
 */
const findShelf = ({ collegeShelves }: Db, tenantId: string | null) => {
  const shelf = collegeShelves.find(one => one.tenantId === Number(tenantId))
  if (!shelf) throw new ApiError(400, '学院不存在')
  return shelf
}

/** What a college recommends ("pinned"), or what it teaches with: the books of its majors and its own ones. */
function listBooksOfSchool(db: Db, query: URLSearchParams) {
  // For 'used', a book counts if the college itself is its press, or if its pressId is below 100
  // and it is about a subject of one of the majors. Any other type, or none, gives the pinned
  // books.
  const { tenantId, majors, pinned } = findShelf(db, query.get('tenantId'))
  const subjects = majors.flatMap(({ cateIds }) => cateIds)
  return query.get('type') === 'used'
    ? db.books.filter(book => book.pressId === tenantId || (book.pressId < 100 && isAbout(book, subjects)))
    : db.books.filter(({ id }) => pinned.includes(id))
}

/** Sets the caller's mark on a book, or takes it away. */
function toggleMark(marks: BookMark[], { db, user, params }: Call) {
  // The id is taken from the book found, not from the path, where it is text and would never equal
  // a mark's numeric bookId.
  const { id: bookId } = findBook(db, params.id)
  const index = marks.findIndex(mark => mark.userId === user.id && mark.bookId === bookId)
  // New marks go to the front, and listMarked doesn't sort, so the latest mark is shown first.
  if (index < 0) marks.unshift({ userId: user.id, bookId })
  else marks.splice(index, 1)
}

/**
 * Only the caller's marks are kept, and they are resolved to books before paging, so the page is
 * cut from this user's list alone.
 */
const listMarked = (marks: BookMark[], { db, user, query }: Call) =>
  paged(
    marks.filter(({ userId }) => userId === user.id).map(({ bookId }) => toSummary(findBook(db, bookId))),
    query,
  )

export const bookstoreRoutes: Routes = {
  'GET /page/home': endpoint<typeof pages.getHomePage>(({ db, site, url }) =>
    site.tenant ? makeCollegeHome(db, site.tenant, url.origin) : makeMainHome(db, url.origin),
  ),
  'GET /page/press': endpoint<typeof pages.getPressPage>(({ db, query, url }) => {
    const press = db.presses.find(({ id }) => id === Number(query.get('id')))
    if (!press) throw new ApiError(400, '出版社不存在')
    return makePressPage(db, press, url.origin)
  }),

  'GET /book/list': endpoint<typeof api.getBookList>(({ db, query }) => {
    // The three names must stay in the order of the variables they fill; pressIds comes from the
    // field 'pressId' and years from 'publishYears'.
    const [cateIds, pressIds, years] = ['cateIds', 'pressId', 'publishYears'].map(name =>
      readIds(query, name),
    )
    const categoryIds = readIds(query, 'categoryId')
    // Ids within one filter are alternatives: presses 3 and 5 admit books of either. categoryIds
    // and cateIds are separate filters, so a book must meet both when both are given. parseInt
    // reads the leading year, making '2021-06' into 2021.
    const found = listPublicBooks(db).filter(
      book =>
        hasWords(book, query.get('keyword') ?? '') &&
        (!categoryIds.length || isAbout(book, categoryIds)) &&
        (!cateIds!.length || isAbout(book, cateIds!)) &&
        (!pressIds!.length || pressIds!.includes(book.pressId)) &&
        (!years!.length || years!.includes(parseInt(book.publishDate))),
    )
    return { books: paged(sortBooks(found, query.get('sort')).map(toSummary), query) }
  }),
  'GET /book/presses': endpoint<typeof api.getBookPresses>(({ db }) => ({
    presses: db.presses.map(({ id, name }) => ({ id, name })),
    years: [...new Set(listPublicBooks(db).map(book => parseInt(book.publishDate)))].sort((a, b) => b - a),
  })),
  'GET /category/tree': endpoint<typeof api.getCategoryTree>(({ db, query }) => {
    if (query.get('all') === 'true') return db.categories
    // Only the first press id counts. Without one, the tree is pruned to the categories of all
    // public books.
    const [pressId] = readIds(query, 'pressId')
    return pruneCategories(
      db.categories,
      listPublicBooks(db).filter(book => !pressId || book.pressId === pressId),
    )
  }),

  'GET /book/listofschool': endpoint<typeof api.getBookListOfSchool>(({ db, query }) => {
    // The test id > 0 drops zero, negative and unreadable press ids, as NaN > 0 is false. If none
    // remain, the press filter is off.
    const [subjects, pressIds] = [readIds(query, 'CateIds'), readIds(query, 'press').filter(id => id > 0)]
    const found = listBooksOfSchool(db, query).filter(
      book =>
        hasWords(book, query.get('keyword') ?? '') &&
        (!subjects.length || isAbout(book, subjects)) &&
        (!pressIds.length || pressIds.includes(book.pressId)),
    )
    return { books: paged(sortBooks(found, query.get('sort')).map(toSummary), query) }
  }),
  'GET /tenant/majors': endpoint<typeof app.getTenantMajors>(({ db, query }) => {
    // Uses the college's list before keyword, subject and press filters, so the choice of presses
    // doesn't shrink as the reader narrows the books.
    const books = listBooksOfSchool(db, query)
    return {
      majors: findShelf(db, query.get('tenantId')).majors,
      presses: db.presses
        .filter(({ id }) => books.some(book => book.pressId === id))
        .map(({ id, name }) => ({ id, name })),
    }
  }),

  'GET /organization/list': endpoint<typeof api.getOrganizationList>(({ db, query }) => {
    // Anything but 'asc' sorts downwards. layer stays text, and an empty one turns the category
    // filter off.
    const [layer, direction] = [query.get('categoryId'), query.get('sortOrder') === 'asc' ? 1 : -1]
    // Books are attached first because the category filter and the count both need them, then
    // reduced to a number. bookCount is thus the organization's full count, not just its books in
    // the chosen category.
    const found = db.organizations
      .filter(({ name }) => name.includes(query.get('keyword')?.trim() ?? ''))
      .map(one => ({ ...one, books: listBooksOfOrganization(db, one) }))
      .filter(({ books }) => !layer || books.some(book => isAbout(book, [layer])))
      .map(({ id, name, books }) => ({ id, name, coverKey: `college/${id}.svg`, bookCount: books.length }))
    // Without a known sortBy, the stored order remains. Sorting in place is fine here, since found
    // is a new array.
    const sortBy = query.get('sortBy')
    if (sortBy === 'bookCount') found.sort((a, b) => (a.bookCount - b.bookCount) * direction)
    if (sortBy === 'time') found.sort((a, b) => (a.id - b.id) * direction) // they are numbered as they joined
    return paged(found, query)
  }),
  'GET /organization/details': endpoint<typeof api.getOrganizationDetails>(({ db, query }) => {
    const organization = db.organizations.find(({ id }) => id === Number(query.get('id')))
    if (!organization) throw new ApiError(400, '院校不存在')
    const books = listBooksOfOrganization(db, organization).map(toSummary)
    return { name: organization.name, books: paged(books, query) }
  }),

  'GET /book/details': endpoint<typeof api.getBookDetails>(({ db, query, visitor, url }) => {
    const details = describeBook(db, findBook(db, query.get('id')), visitor)
    // The && leaves an empty bookUrl as it is; prefixing it would produce a link to the bare
    // origin.
    return { ...details, bookUrl: details.bookUrl && url.origin + details.bookUrl }
  }),
  'POST /user/ensuresuperrolerecord': ({ db, user, query }) => {
    const { id: bookId } = findBook(db, query.get('bookId'))
    // Publishing depends on openDemo returning a room id; otherwise the request ends quietly.
    const roomId = openDemo(db, bookId, user)
    if (roomId) publishBook(db, roomId)
  },
  'POST /bookfav/toggle/:id': call => toggleMark(call.db.bookFavs, call),
  'POST /bookvote/toggle/:id': call => toggleMark(call.db.bookVotes, call),
  'GET /bookfav/list': call => listMarked(call.db.bookFavs, call),
  'GET /bookvote/list': call => listMarked(call.db.bookVotes, call),
}
