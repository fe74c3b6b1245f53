import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

/** With `roomId` (any value) the article comes as that class sees it. */
export const getArticleDetails = (article: { id: Id; roomId?: Id | null }) =>
  requestAPI.get(`/article/details?id=${article.id}${'roomId' in article ? `&roomId=${article.roomId}` : ''}`)

/** The highlights and notes anchored in an article; `roomId` as in `getArticleDetails`. */
export const getArticleHighlights = (article: { id: Id; roomId?: Id | null }) =>
  requestAPI.get(
    `/article/highlights?id=${article.id}${'roomId' in article ? `&roomId=${article.roomId}` : ''}`,
  )

export const getBookNotes = (query: Fields) => requestAPI.get('/book/notes', query)

export const createNote = (body: Fields) => requestAPI.post('/note/create', body)

export const updateNote = (body: Fields) => requestAPI.post('/note/update', body)

/** Changes a note's colour or line style. */
export const changeNoteStyle = (body: Fields) => requestAPI.post('/note/changestyle', body)

export const deleteNoteById = (id: Id) => requestAPI.post(`/note/delete?id=${id}`)

export const toggleNoteLock = (id: Id) => requestAPI.post(`/note/toggleLock?noteId=${id}`)

export const createBookmark = (body: Fields) => requestAPI.post('/bookmark/create', body)

export const getBookmarkList = (bookId: Id) => requestAPI.post(`/bookmark/list?bookId=${bookId}`)

export const deleteBookmarkById = (id: Id) => requestAPI.post(`/bookmark/delete?id=${id}`)

export const createErrata = (body: Fields) => requestAPI.post('/errata/create?api-version=1.0', body)
