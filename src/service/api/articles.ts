import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

/** What readers and teachers have attached to one block of an article. */
export interface BlockCounts {
  blockId: string
  noteCount: number
  postCount: number
  readingCount: number
  paperCount: number
  codeCount: number
  /** Worked out by the client: offset in the text, px. */
  top?: number
}

export interface ArticleDetails {
  id: number
  name: string
  bookId: number
  bookName: string
  isChapter: boolean
  htmlBody: string
  /** The book's layout; "default", "tech-2" and others. */
  templatePath: string
  /** JSON text, or "". */
  templateCustomVars?: string
  cssClass?: string
  /** How far the user has read it; absent before the first visit. */
  percent?: number
  blockItems: BlockCounts[]
}

/** One end of a marked stretch of text, tied to the block that it lies in. */
export interface HighlightMeta {
  blockId: string
  parentTagName: string
  /** Among the block's elements of that tag name; -2 is the block itself. */
  parentIndex: number
  /** Characters of the parent's text before this end. */
  textOffset: number
}

/** Where a marked stretch lies. Stored and sent as JSON text. */
export interface HighlightSource {
  startMeta: HighlightMeta
  endMeta: HighlightMeta
  text: string
  id: string
  extra?: string
}

/** A note; without `body` it is an underline. */
export interface NoteRecord {
  id: number
  articleId: number
  articleName?: string
  /** The marked text. */
  text: string
  body: string
  /** File keys; old ones are whole addresses. */
  images: string[]
  startBlockId: string
  endBlockId: string
  /** JSON text, but parsed in the list of the open article's marks. */
  location: HighlightSource | string
  /** The class sees it. */
  isPublic: boolean
  lineType: string
  color: string
  /** The heading that it lies under. */
  hBlockId?: string
  hTagName?: string
  userId?: number
  userNickName?: string
  createTime?: string
  isLocked?: boolean
  type?: 'line' | 'note' | 'discuss'
}

/** With `roomId` (any value) the article comes as that class sees it. */
export const getArticleDetails = (article: { id: Id; roomId?: Id | null }) =>
  requestAPI.get<ArticleDetails>(
    `/article/details?id=${article.id}${'roomId' in article ? `&roomId=${article.roomId}` : ''}`,
  )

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
