/*
 * Lists the caller's shelf and the books of a teacher, and takes books off the shelf. Selecting is
 * left to the shelf model; the routes hand on the query and cut both lists into pages.
 */
import type * as api from '../../src/service/api/personal.ts'
import type { TeacherBookList } from '../../src/service/api/personal.ts'
import { listShelf, listTeacherBooks, takeOffShelf } from '../model/shelf.ts'
import { endpoint, paged, type Routes } from '../route.ts'

export const shelfRoutes: Routes = {
  'GET /my/books': endpoint<typeof api.getMyBooks>(({ db, user, query }) =>
    paged(listShelf(db, user, query), query),
  ),
  'POST /shelf/delete': ({ db, user, query }) => takeOffShelf(db, user, query.get('bookId')),
  'GET /teacher/books': endpoint<typeof api.getTeacherBooks>(({ db, user, query }) =>
    paged(listTeacherBooks(db, user, query.get('type') as TeacherBookList), query),
  ),
}
