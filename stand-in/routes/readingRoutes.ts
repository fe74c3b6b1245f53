import type * as articles from '../../src/service/api/articles.ts'
import type * as books from '../../src/service/api/books.ts'
import type * as rooms from '../../src/service/api/rooms.ts'
import { findArticle, getBookId, isChapter, listArticles, toContents } from '../articles.ts'
import { describeReading, findBookRole } from '../bookRoles.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import { searchArticles } from '../searchArticles.ts'
import { readAboutSection } from '../seed/books/readTextbook.ts'
import { findBook } from '../store.ts'

const findReading = ({ db, visitor }: Call, articleId: number) =>
  db.readings.find(one => one.userId === visitor?.id && one.articleId === articleId)

/** Whole addresses for the platform's files, since the phone app's pages come from elsewhere. */
const completeAddresses = ({ url }: Call, text: string) =>
  text.replaceAll('"/files/', `"${url.origin}/files/`)

export const readingRoutes: Routes = {
  'GET /book/contents': endpoint<typeof books.getBookContents>(({ db, query, visitor }) => {
    const book = findBook(db, query.get('id'))
    const { id, name, author, coverKey } = book
    return {
      ...{ id, name, author, coverKey },
      contents: toContents(listArticles(db, book)),
      taskName: '互动教学',
      dmCourseId: 1000 + id,
      aiModelConfigId: 1,
      allowCode: true,
      ...describeReading(db, id, visitor),
    }
  }),
  'GET /book/reader': endpoint<typeof books.getBookReader>(({ db, query, visitor }) => {
    const book = findBook(db, query.get('id'))
    const latest = db.readings
      .filter(({ userId, articleId }) => userId === visitor?.id && getBookId(articleId) === book.id)
      .sort((a, b) => b.time - a.time)[0]
    return { id: latest?.articleId ?? listArticles(db, book)[0]!.id }
  }),
  'GET /book/search': endpoint<typeof books.searchBook>(({ db, query }) => {
    const article = findArticle(db, query.get('articleId'))
    const all = listArticles(db, findBook(db, article.bookId))
    return searchArticles(article, all, query.get('keyword') ?? '')
  }),
  'POST /book/studylog': call => {
    const { db, user, query } = call
    const { id } = findArticle(db, query.get('articleId'))
    const reading = {
      userId: user.id,
      articleId: id,
      percent: Number(query.get('percent')),
      time: Date.now(),
    }
    const known = findReading(call, id)
    if (known) Object.assign(known, reading)
    else db.readings.push(reading)
  },

  'GET /book/getextendedsettings': endpoint<typeof books.getBookExtendedSettings>(
    ({ db, query }) => db.bookSettings[findBook(db, query.get('id')).id] ?? {},
  ),
  'GET /room/getextendedsettings': endpoint<typeof rooms.getRoomExtendedSettings>(
    ({ db, query }) => db.bookSettings[findBook(db, query.get('bookId')).id] ?? {},
  ),
  'POST /book/saveextendedsettings': endpoint<typeof books.saveBookExtendedSettings>(({ db, user, body }) => {
    const { id, paperInteractive, ...settings } = body
    const book = findBook(db, id)
    if (!findBookRole(db, book.id, user).isTeacher) throw new ApiError(403, '只有任课教师可以修改教材设置')
    db.bookSettings[book.id] = {
      ...db.bookSettings[book.id],
      teacherPaperInteractive: paperInteractive,
      ...settings,
    }
  }),

  // what the texts embed, by article; `attributes` is JSON text
  'GET /book/text/resources': call => {
    const { db, query } = call
    const articleId = query.get('articleId')
    const articles = articleId
      ? [findArticle(db, articleId)]
      : listArticles(db, findBook(db, query.get('bookId')))
    return articles.map(article => ({
      articleId: article.id,
      articleName: article.name,
      items: article.resources.map(({ blockId, attributes }) => ({
        ...{ articleId: article.id, blockId, name: attributes.name, fromType: 'fromBook' },
        ...{ resourceId: attributes.resourceid, downloadType: '学生, 教师' },
        attributes: completeAddresses(call, JSON.stringify(attributes)),
      })),
    }))
  },

  'GET /article/details': endpoint<typeof articles.getArticleDetails>(call => {
    const { db, query } = call
    const { id, name, bookId, blocks, resources } = findArticle(db, query.get('id'))
    const count = (blockId: string, ...kinds: string[]) =>
      resources.filter(one => one.blockId === blockId && kinds.includes(one.attributes.type!)).length
    return {
      ...{ id, name, bookId, bookName: findBook(db, bookId).name, isChapter: isChapter(id) },
      htmlBody: completeAddresses(call, blocks.map(({ html }) => html).join('\n')),
      templatePath: readAboutSection(bookId, '版式') ?? 'default',
      templateCustomVars: readAboutSection(bookId, '版式变量') ?? '',
      percent: findReading(call, id)?.percent,
      blockItems: [...new Set(resources.map(({ blockId }) => blockId))].map(blockId => ({
        ...{ blockId, noteCount: 0, postCount: 0, codeCount: 0 },
        readingCount: count(blockId, 'reading'),
        paperCount: count(blockId, 'paper'),
      })),
      ...db.articleChanges[id],
    }
  }),
}
