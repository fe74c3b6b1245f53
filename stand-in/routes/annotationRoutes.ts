/*
 * Keeps what a reader attaches to a book: notes, underlinings, bookmarks, error reports and one
 * mind map per user and book, all held in the arrays of db. Reading handlers look at visitor,
 * which may be absent, and then answer with nothing found, while writing handlers take user. New
 * records draw their id from the shared counter db.lastId and are pushed to their array. Changes
 * to one's own notes and bookmarks go through findOwn, so ownership is settled before anything is
 * written; locking a note asks for a staff right instead. Notes and bookmarks pass through
 * describeNotes or describeBookmark on their way out, except in the highlights list.
 */
import type * as api from '../../src/service/api/articles.ts'
import type * as mindmap from '../../src/service/api/mindmap.ts'
import type * as notifications from '../../src/service/api/notifications.ts'
import { findArticle, getBookId, isChapter, listArticles } from '../model/articles.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { now } from '../model/dates.ts'
import { parseJson } from '../../src/service/web/parseJson.ts'
import type { Db } from '../db.ts'
import { chooseRooms, describeNotes, listSharedNotes } from '../model/notes.ts'
import { ApiError, endpoint, paged, type Call, type Routes } from '../route.ts'
import type { Bookmark } from '../seed/annotations.ts'
import { findBook } from '../model/books.ts'

/** The caller's own record; others' don't exist for him. */
function findOwn<T extends { id: number; userId: number }>({ user }: Call, records: T[], id: unknown) {
  // Number() lets the id come as query text or as a body number. A missing body id becomes NaN,
  // which equals nothing, so the search fails.
  const record = records.find(one => one.id === Number(id) && one.userId === user.id)
  if (!record) throw new ApiError(400, '内容不存在或已删除')
  return record
}
/**
 * Removes the record from the given db array in place. findOwn throws when nothing fits, so
 * indexOf never yields -1 here; splice(-1, 1) would drop the last record, whoever owns it.
 */
function deleteOwn<T extends { id: number; userId: number }>(call: Call, records: T[]) {
  records.splice(records.indexOf(findOwn(call, records, call.query.get('id'))), 1)
}

/**
 * Adds the article's place in its book, counted from 1. The third article has index 2 and gets
 * rank 3; an article no longer in the list has index -1 and gets rank 0 with an empty name.
 */
function describeBookmark(db: Db, bookmark: Bookmark) {
  const articles = listArticles(db, findBook(db, getBookId(bookmark.articleId)))
  const rank = articles.findIndex(({ id }) => id === bookmark.articleId)
  return { ...bookmark, articleRank: rank + 1, articleName: articles[rank]?.name ?? '' }
}

/** Of a mind map's text; pictures lie in it. */
const LONGEST_MAP = 20_000_000

export const annotationRoutes: Routes = {
  'GET /article/highlights': endpoint<typeof api.getArticleHighlights>(({ db, query, visitor }) => {
    // For a visitor who isn't signed in, the left side is undefined and matches no numeric userId,
    // so both lists below stay empty.
    const isHere = (one: { articleId: number; userId: number }) =>
      one.userId === visitor?.id && one.articleId === Number(query.get('id'))
    // Only posts with a location are taken, as the others aren't tied to a spot in the text.
    const posts = db.posts.filter(post => isHere(post) && post.location)
    // A note with words is a 'note', one without is a bare 'line'. Posts get empty lineType and
    // color so that both kinds carry the fields a highlight needs.
    return [
      ...db.notes.filter(isHere).map(note => ({ ...note, type: note.body ? 'note' : 'line' }) as const),
      ...posts.map(post => ({ ...post, isPublic: true, lineType: '', color: '', type: 'discuss' }) as const),
    ]
  }),

  'GET /book/notes': endpoint<typeof api.getBookNotes>(({ db, query, visitor }) => {
    const bookId = findBook(db, query.get('id')).id
    // Answers with an empty page instead of an error, so the list can be opened without signing
    // in.
    if (!visitor) return paged([], query)
    const articleId = Number(query.get('articleId'))
    // Without an articleId, Number(null) is 0 and each note passes. A chapter also takes in the
    // articles numbered under it: if 120 is a chapter, a note on 123 passes because floor(123 /
    // 10) and 120 / 10 are both 12.
    const isWanted = (note: { articleId: number }) =>
      !articleId ||
      note.articleId === articleId ||
      (isChapter(articleId) && Math.floor(note.articleId / 10) === articleId / 10)
    // Own notes are picked from the whole book, whatever room they belong to; roomId and course
    // matter only for shared notes.
    const notes = query.get('mine')
      ? db.notes.filter(note => note.userId === visitor.id && getBookId(note.articleId) === bookId)
      : listSharedNotes(
          db,
          visitor,
          bookId,
          Number(query.get('roomId')),
          query.get('course') ? 'course' : 'teacher',
        )
    const found = describeNotes(db, notes.filter(isWanted))
    // Newest first, by comparing the times as text. With another sort value, the order from
    // describeNotes stays.
    if (query.get('sort') === 'time') found.sort((a, b) => b.createTime!.localeCompare(a.createTime!))
    return paged(found, query)
  }),
  'POST /note/create': endpoint<typeof api.createNote>(({ db, user, body }) => {
    // The note is built field by field below, so extra fields in the request aren't stored. The
    // whole body still goes to chooseRooms, which settles roomIds.
    const { articleId, text, body: words, images, startBlockId, endBlockId, location, ...rest } = body
    // The result isn't used. The call comes before an id is drawn, so if it throws, the counter
    // and the notes are untouched.
    findArticle(db, articleId)
    const note = {
      id: ++db.lastId,
      userId: user.id,
      createTime: now(),
      isLocked: false,
      articleId,
      text,
      body: words,
      images,
      startBlockId,
      endBlockId,
      location,
      isPublic: rest.isPublic,
      lineType: rest.lineType,
      color: rest.color,
      roomIds: chooseRooms(db, user, body),
    }
    db.notes.push(note)
    return describeNotes(db, [note])[0]!
  }),
  'POST /note/update': endpoint<typeof api.updateNote>(call => {
    const { id, body, images, isPublic, color, lineType } = call.body
    const note = findOwn(call, call.db.notes, id)
    // All five fields are written each time, so callers must send the full set: one left out
    // becomes undefined. Text position and roomIds are not changed here.
    Object.assign(note, { body, images, isPublic, color, lineType })
    return describeNotes(call.db, [note])[0]!
  }),
  'POST /note/changestyle': endpoint<typeof api.changeNoteStyle>(call => {
    const { id, color, lineType } = call.body
    Object.assign(findOwn(call, call.db.notes, id), { color, lineType })
  }),
  'POST /note/delete': call => deleteOwn(call, call.db.notes),
  'POST /note/togglelock': ({ db, user, query }) => {
    // Searches the notes of all users, not only the caller's, since this right belongs to staff.
    // The check below uses the note's book and the first of its rooms.
    const note = db.notes.find(({ id }) => id === Number(query.get('noteId')))
    if (!note) throw new ApiError(400, '笔记不存在')
    checkStaff(db, user, { bookId: getBookId(note.articleId), roomId: note.roomIds[0] }, 'ManageNote')
    note.isLocked = !note.isLocked
  },

  'POST /bookmark/create': endpoint<typeof api.createBookmark>(({ db, user, body }) => {
    const { text, startBlockId, percent } = body
    const { id: articleId } = findArticle(db, body.articleId)
    const bookmark = { id: ++db.lastId, userId: user.id, articleId, text, startBlockId, percent }
    db.bookmarks.push(bookmark)
    return describeBookmark(db, bookmark)
  }),
  'POST /bookmark/list': endpoint<typeof api.getBookmarkList>(({ db, query, visitor }) =>
    db.bookmarks
      .filter(
        ({ userId, articleId }) =>
          userId === visitor?.id && getBookId(articleId) === Number(query.get('bookId')),
      )
      .map(bookmark => describeBookmark(db, bookmark)),
  ),
  'POST /bookmark/delete': call => deleteOwn(call, call.db.bookmarks),

  'POST /errata/create': endpoint<typeof api.createErrata>(({ db, user, body }) => {
    const { articleId, text, location, startBlockId, endBlockId, body: remark, errataType } = body
    findArticle(db, articleId)
    // A new report starts as '待处理' (pending), whatever the request says.
    db.errata.push({
      id: ++db.lastId,
      userId: user.id,
      createTime: now(),
      errataStatus: '待处理',
      articleId,
      text,
      location,
      startBlockId,
      endBlockId,
      body: remark,
      errataType,
    })
  }),
  'GET /errata/list': endpoint<typeof notifications.getErrataList>(({ db, user, query }) => {
    // filter makes a new array, so the sort leaves the order of db.errata alone.
    const own = db.errata
      .filter(({ userId }) => userId === user.id)
      .sort((a, b) => b.createTime.localeCompare(a.createTime))
      .map(report => {
        const { bookId, name: articleName } = findArticle(db, report.articleId)
        return { ...report, bookId, bookName: findBook(db, bookId).name, articleName }
      })
    return paged(own, query)
  }),

  'GET /mindmap/details': endpoint<typeof mindmap.getMindmapDetails>(({ db, query, visitor }) => {
    const bookId = findBook(db, query.get('bookId')).id
    const map = db.mindMaps.find(one => one.userId === visitor?.id && one.bookId === bookId)
    // Id 0 and an empty raw stand for "no map yet", which also is the answer for a visitor who
    // isn't signed in.
    return map ?? { id: 0, bookId, raw: '', noteIds: '[]' }
  }),
  'POST /mindmap/createoredit': endpoint<typeof mindmap.createOrEditMindmap>(({ db, user, body }) => {
    const { raw, noteIds } = body
    // Length is tested before parsing, so an oversized text is refused without the cost of reading
    // it.
    if (raw.length > LONGEST_MAP) throw new ApiError(400, '思维导图太大，请删除一些图片')
    // Unreadable text falls back to null, and the text "null" parses to it, so the optional
    // chaining turns both into a refusal. Only a map with a root gets stored.
    if (!parseJson<{ root?: object } | null>(raw, null)?.root)
      throw new ApiError(400, '思维导图的内容无法识别')
    const bookId = findBook(db, body.bookId).id
    // Creates the map on the first save and overwrites it later, which keeps one map per user and
    // book. For a new map, the final assign just repeats the same values.
    let map = db.mindMaps.find(one => one.userId === user.id && one.bookId === bookId)
    if (!map) db.mindMaps.push((map = { id: ++db.lastId, userId: user.id, bookId, raw, noteIds }))
    return Object.assign(map, { raw, noteIds })
  }),
}
