/*
 * Serves the textbook reader with contents, article text, search results and the tasks and
 * resources of a book, and records how far users read and watch. Personal data is matched by user
 * and article. Routes that only show something work with visitor, which may be absent, and then
 * find no notes, posts or readings; routes that record or save something work with user. The
 * readings stored by studylog decide later which article opens and what percent the article
 * details report.
 */
import type * as articles from '../../src/service/api/articles.ts'
import type { BlockCounts } from '../../src/service/api/articles.ts'
import type * as books from '../../src/service/api/books.ts'
import type * as rooms from '../../src/service/api/rooms.ts'
import {
  findArticle,
  getBookId,
  isChapter,
  listArticles,
  toContents,
  type Article,
} from '../model/articles.ts'
import { describeReading, findBookRole, findOwnRoom } from '../model/bookRoles.ts'
import { isRoomEnded } from '../model/classes.ts'
import { countItems, groupItems, listItems } from '../model/describeTask.ts'
import { completeAddresses } from '../model/files.ts'
import { watchVideo } from '../model/progress.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import { addStudy } from '../model/shelf.ts'
import { searchArticles } from '../model/searchArticles.ts'
import { getFurthest } from '../model/studyReports.ts'
import { readAboutSection } from '../seed/books/readTextbook.ts'
import { findBook } from '../model/books.ts'
import { findTask, listTasksOfBook, readView, type Task } from '../model/tasks.ts'

/**
 * Without a visitor the user id is compared with undefined and nothing matches. Studylog updates
 * the record found here, which keeps it to one per user and article.
 */
const findReading = ({ db, visitor }: Call, articleId: number) =>
  db.readings.find(one => one.userId === visitor?.id && one.articleId === articleId)

/** What hangs on each block of an article: the caller's notes and discussions, and what the text embeds. */
function countByBlock({ db, visitor }: Call, { id, resources }: Article) {
  const counts: Record<string, BlockCounts> = {}
  const add = (blockId: string, kind: 'noteCount' | 'postCount' | 'readingCount' | 'paperCount') => {
    // An entry appears with the first thing counted, so blocks with nothing on them are missing
    // from the result rather than listed with zeros.
    counts[blockId] ??= { blockId, noteCount: 0, postCount: 0, readingCount: 0, paperCount: 0, codeCount: 0 }
    counts[blockId][kind]++
  }
  const isOwn = (one: { userId: number; articleId: number }) =>
    one.userId === visitor?.id && one.articleId === id
  // Notes without a body and posts without a location are left out. One that spans several blocks
  // counts only at the block where it starts.
  for (const note of db.notes) if (isOwn(note) && note.body) add(note.startBlockId, 'noteCount')
  for (const post of db.posts) if (isOwn(post) && post.location) add(post.startBlockId, 'postCount')
  // Resources come from the article itself, so these counts are the same for every reader; types
  // other than reading and paper add nothing.
  for (const { blockId, attributes } of resources) {
    if (attributes.type === 'reading') add(blockId, 'readingCount')
    if (attributes.type === 'paper') add(blockId, 'paperCount')
  }
  return Object.values(counts)
}

export const readingRoutes: Routes = {
  'GET /book/contents': endpoint<typeof books.getBookContents>(({ db, query, visitor }) => {
    const book = findBook(db, query.get('id'))
    const { id, name, author, coverKey } = book
    // The result of describeReading is spread last, so its fields win over those of the same name
    // above.
    return {
      id,
      name,
      author,
      coverKey,
      contents: toContents(listArticles(db, book)),
      dmCourseId: id === 34 ? undefined : 1000 + id, // which has no question bank
      aiModelConfigId: 1,
      allowCode: true,
      ...describeReading(db, id, visitor),
    }
  }),
  'GET /book/reader': endpoint<typeof books.getBookReader>(({ db, query, visitor }) => {
    const book = findBook(db, query.get('id'))
    // The filter yields a new array, so sorting it leaves db.readings in its own order.
    const latest = db.readings
      .filter(({ userId, articleId }) => userId === visitor?.id && getBookId(articleId) === book.id)
      .sort((a, b) => b.time - a.time)[0]
    // Someone who has read nothing in this book starts at its first article, so the book must have
    // at least one.
    return { id: latest?.articleId ?? listArticles(db, book)[0]!.id }
  }),
  'GET /book/search': endpoint<typeof books.searchBook>(({ db, query }) => {
    const article = findArticle(db, query.get('articleId'))
    // The article determines the book, so the request needs no book id and the search still gets
    // all the articles.
    const all = listArticles(db, findBook(db, article.bookId))
    return searchArticles(article, all, query.get('keyword') ?? '')
  }),
  'POST /book/studylog': call => {
    const { db, user, query } = call
    const { id, bookId } = findArticle(db, query.get('articleId'))
    const room = findOwnRoom(db, bookId, user)
    // Once the class has ended, neither the reading nor the study is recorded. A user without a
    // room for this book is still recorded.
    if (room && isRoomEnded(db, room)) return
    const known = findReading(call, id)
    const percent = Number(query.get('percent'))
    // Going back in the text lowers percent but not furthest: after 80, a report of 30 stores
    // percent 30 and furthest 80.
    const furthest = Math.max(percent, getFurthest(known))
    const reading = { userId: user.id, articleId: id, percent, furthest, time: Date.now() }
    // Updating in place keeps a second visit from adding a second record for the same article.
    if (known) Object.assign(known, reading)
    else db.readings.push(reading)
    addStudy(db, user.id, bookId)
  },

  'POST /book/resourcelog': endpoint<typeof books.logBookResource>(({ db, user, body }) => {
    const { taskId, resourceId, videoPercent = 0 } = body
    // Both sides become strings, so that 7 and '7' count as the same resource.
    const isWatched = ({ attributes }: Task) => String(attributes?.resourceid) === String(resourceId)
    const bookId = findBook(db, body.bookId).id
    // A given taskId decides; without one, the first task of the book that uses this resource is
    // taken.
    const task = taskId ? findTask(db, taskId) : listTasksOfBook(db, bookId).find(isWatched)
    // The reply is false when no task fits. The task is copied to add the bookId, so the object
    // found above does not change.
    return !!task && watchVideo(db, { ...task, bookId }, user, videoPercent)
  }),

  'GET /book/getextendedsettings': endpoint<typeof books.getBookExtendedSettings>(
    ({ db, query }) => db.bookSettings[findBook(db, query.get('id')).id] ?? {},
  ),
  'GET /room/getextendedsettings': endpoint<typeof rooms.getRoomExtendedSettings>(
    ({ db, query }) => db.bookSettings[findBook(db, query.get('bookId')).id] ?? {},
  ),
  'POST /book/saveextendedsettings': endpoint<typeof books.saveBookExtendedSettings>(({ db, user, body }) => {
    // paperInteractive is taken out because it is stored under another name,
    // teacherPaperInteractive.
    const { id, paperInteractive, ...settings } = body
    const book = findBook(db, id)
    if (!findBookRole(db, book.id, user).isTeacher) throw new ApiError(403, '只有任课教师可以修改教材设置')
    // The value is a share, so 0.8 stands for 80%. A missing or null value counts as 0 and passes
    // the check.
    const share = settings.videoCompletePercent ?? 0
    if (share < 0 || share > 1) throw new ApiError(400, '视频完成标准应在0到100%之间')
    // Old settings come first, so those the request leaves out survive. The exceptions are
    // teacherPaperInteractive and videoCompletePercent, which are written each time and become
    // undefined when not sent.
    db.bookSettings[book.id] = {
      ...db.bookSettings[book.id],
      teacherPaperInteractive: paperInteractive,
      ...settings,
      videoCompletePercent: settings.videoCompletePercent ?? undefined,
    }
  }),

  'GET /book/text/resources': endpoint<typeof books.getBookTextResources>(call => {
    const { db, query, visitor } = call
    const article = findArticle(db, query.get('articleId'))
    const items = listItems(call, article, readView(db, article.bookId, query, visitor))
    // The reply is a list even though it covers a single article.
    return [{ articleId: article.id, articleName: article.name, items }]
  }),
  'GET /book/tasks': endpoint<typeof books.getBookTasks>(call => {
    const { db, query, visitor } = call
    const book = findBook(db, query.get('bookId'))
    const view = readView(db, book.id, query, visitor)
    // Several task types arrive joined by commas, so 'a,b' asks for two; without the parameter the
    // list is empty.
    return groupItems(call, listArticles(db, book), view, query.get('taskType')?.split(',') ?? [])
  }),
  'GET /book/resourcecounts': endpoint<typeof books.getBookResourceCounts>(call => {
    const { db, query, visitor } = call
    const book = findBook(db, query.get('bookId'))
    return countItems(call, listArticles(db, book), readView(db, book.id, query, visitor))
  }),

  'GET /article/details': endpoint<typeof articles.getArticleDetails>(call => {
    const { db, query } = call
    const article = findArticle(db, query.get('id'))
    const { id, name, bookId, blocks } = article
    // The entry in articleChanges is spread last, so changed fields replace those worked out here;
    // an article without an entry is returned as it is. The percent is undefined until the caller
    // has a reading of this article.
    return {
      id,
      name,
      bookId,
      bookName: findBook(db, bookId).name,
      isChapter: isChapter(id),
      htmlBody: completeAddresses(call, blocks.map(({ html }) => html).join('\n')),
      templatePath: readAboutSection(bookId, '版式') ?? 'default',
      templateCustomVars: readAboutSection(bookId, '版式变量') ?? '',
      percent: findReading(call, id)?.percent,
      blockItems: countByBlock(call, article),
      ...db.articleChanges[id],
    }
  }),
}
