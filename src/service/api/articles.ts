import { readAs, toList } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'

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
  /** Always empty. Tells anchors from other records. */
  __isHighlightSource?: object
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
  images?: string[]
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

/** A new note or underline. Of its classes, a note names all, an underline the current one. */
export type NoteDraft = Pick<
  NoteRecord,
  | ('articleId' | 'text' | 'startBlockId' | 'endBlockId')
  | ('body' | 'images' | 'isPublic' | 'lineType' | 'color')
> & {
  /** JSON text. */
  location: string
  /** A teacher's note goes to his other classes as well. */
  isSync?: boolean
  roomIds?: number[]
  roomId?: Id
  semesterId?: string
}

export interface BookNotesQuery {
  /** The book. */
  id: Id
  page: number
  pageSize: number
  /** By place in the book, or the newest first. */
  sort: 'content' | 'time'
  /** One of these three chooses whose notes they are. */
  mine?: true
  course?: true
  teacher?: true
  /** A chapter stands for all of its articles. */
  articleId?: Id
  roomId?: Id | null
}

export interface BookmarkRecord {
  id: number
  articleId: number
  /** Position of the article in the book. */
  articleRank: number
  articleName: string
  /** The beginning of the block. */
  text: string
  startBlockId: string
  /** Where the block lies in its article. */
  percent: number
  /** Worked out by the client: offset of its flag in the text, px. Without its block it has none. */
  top?: number
}

/** A reader's report of an error in the text. */
export interface ErrataRecord {
  id: number
  bookId: number
  bookName: string
  articleId: number
  articleName: string
  text: string
  /** JSON text of a `HighlightSource`. */
  location: string
  startBlockId: string
  endBlockId: string
  body: string
  /** "错别字", "内容错误", "图片错误" and "其他", joined by commas. */
  errataType: string
  errataStatus: '待处理' | '接受' | '拒绝'
  createTime: string
}

/** With `roomId` (any value) the article comes as that class sees it. */
export const getArticleDetails = (article: { id: Id; roomId?: Id | null }) =>
  readAs(
    requestAPI.get<ArticleDetails>(
      `/article/details?id=${article.id}${'roomId' in article ? `&roomId=${article.roomId}` : ''}`,
    ),
    (sent): ArticleDetails => {
      const { templateCustomVars: vars } = sent ?? {}
      return { ...sent!, templateCustomVars: typeof vars === 'object' ? JSON.stringify(vars) : vars }
    },
  )

/** What the user has marked in an article, discussions included; `roomId` as in `getArticleDetails`. */
export const getArticleHighlights = (article: { id: Id; roomId?: Id | null }) =>
  requestAPI.list<NoteRecord>(
    `/article/highlights?id=${article.id}${'roomId' in article ? `&roomId=${article.roomId}` : ''}`,
  )

export const getBookNotes = (query: BookNotesQuery) => requestAPI.page<NoteRecord>('/book/notes', query)

export const createNote = (body: NoteDraft) => requestAPI.post<NoteRecord>('/note/create', body)

export const updateNote = (
  body: Pick<NoteRecord, 'id' | 'body' | 'images' | 'isPublic' | 'color' | 'lineType'>,
) => requestAPI.post<NoteRecord>('/note/update', body)

export const changeNoteStyle = (body: Pick<NoteRecord, 'id' | 'lineType' | 'color'>) =>
  requestAPI.post<void>('/note/changestyle', body)

export const deleteNoteById = (id: Id) => requestAPI.post<void>(`/note/delete?id=${id}`)

/** Hides a note from the class, or shows it again. */
export const toggleNoteLock = (id: Id) => requestAPI.post<void>(`/note/toggleLock?noteId=${id}`)

export const createBookmark = (
  body: Pick<BookmarkRecord, 'text' | 'startBlockId' | 'percent'> & { articleId: Id },
) => requestAPI.post<BookmarkRecord>('/bookmark/create', body)

export const getBookmarkList = (bookId: Id) =>
  readAs(
    requestAPI.post<BookmarkRecord[]>(`/bookmark/list?bookId=${bookId}`, undefined, { isTapped: false }),
    toList<BookmarkRecord>,
  )

export const deleteBookmarkById = (id: Id) => requestAPI.post<void>(`/bookmark/delete?id=${id}`)

export const createErrata = (
  body: Pick<
    ErrataRecord,
    'articleId' | 'text' | 'location' | 'startBlockId' | 'endBlockId' | 'body' | 'errataType'
  >,
) => requestAPI.post<void>('/errata/create?api-version=1.0', body)
