import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

/** A book's catalogue tree and book record. */
export const getBookContents = (id: Id) => requestAPI.get(`/book/contents?id=${id}`)

export const getBookReader = (id: Id) => requestAPI.get(`/book/reader?id=${id}`)

export const searchBook = ({ articleId, keyword }: { articleId: Id; keyword: string }) =>
  requestAPI.get(`/book/search?articleId=${articleId}&keyword=${encodeURIComponent(keyword)}`)

export const logBookStudy = ({ articleId, percent }: { articleId: Id; percent: Id }) =>
  requestAPI.post(`/book/studylog?articleId=${articleId}&percent=${percent}`)

export const logBookResource = (body: Fields) => requestAPI.post('/book/resourceLog', body)

export const getBookExtendedSettings = (id: Id) => requestAPI.get(`/book/getextendedsettings?id=${id}`)

export const saveBookExtendedSettings = (body: Fields) => requestAPI.post('/book/saveextendedsettings', body)

export const getBookResourceCounts = (query: Fields) => requestAPI.get('/book/resourcecounts', query)

export const getBookOwnResources = (query: Fields) => requestAPI.get('/book/ownresources', query)

/** Completion of a resource in a class: {resourceId, roomId, keyword, isCompleted}. */
export const getResourceSummary = (query: Fields) => requestAPI.get('/resource/summary', query)

/** The user's report on a book by task. */
export const getBookReportByTask = (bookId: Id) => requestAPI.get(`/book/report/bytask?bookId=${bookId}`)

/** The user's report on a book by chapter. */
export const getBookReportByChapter = (bookId: Id) =>
  requestAPI.get(`/book/report/bychapter?bookId=${bookId}`)

export const getBookTasks = (query: Fields) => requestAPI.get('/book/tasks', query)

/** The resources that an article's text embeds. */
export const getBookTextResources = (query: Fields) => requestAPI.get('/book/text/resources', query)
