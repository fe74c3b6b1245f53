import { readAs, toList, toRecord } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'
import { readSummary, type TaskCompletionSummary } from './tasks'
import { readGroups, type SentTaskGroup } from './readTask'

/** A heading inside an article. */
export interface ContentsHeading {
  /** Block id of the heading's element. */
  id: string
  /** "H1", "H2" … */
  tagName: string
  text: string
  /** Shown instead of the text. */
  name?: string
  rank?: number
  /** The article that holds the heading; without it the node that lists it. */
  articleId?: number
  /** 2: `text` is HTML; else it is plain, with formulas. */
  version?: number
}

/** A chapter or an article of a book. The server sends them flat, with parent ids. */
export interface ContentsNode {
  id: number
  name: string
  /** The chapter of an article. */
  parentId?: number | null
  rank?: number
  version?: number
  isChapter?: boolean
  children?: ContentsNode[]
  /** A list, or its JSON text as the server may send it. */
  structure?: ContentsHeading[] | string
  /** First and last page of a chapter in the printed book. */
  startPage?: number
  endPage?: number
}

export interface RoomOption {
  id: number
  name: string
  isEnded?: boolean
  taskName?: string
  semesterId?: number
  studentCount?: number
}

/** The open book as its reader sees it: with the class that it is read in. */
export interface BookInfoRecord {
  id: number
  name: string
  author: string
  coverKey?: string
  coverUrl?: string
  contents: ContentsNode[]
  /** The teacher who owns the book for this reader. */
  teacherId?: number
  semesterId?: number
  roomId?: number
  roomName?: string
  /** The teacher's classes of this book. */
  teacherRooms?: RoomOption[]
  /** Label of the book's tasks. */
  taskName?: string
  isAssistant?: boolean
  /** The book's course in the question bank. */
  dmCourseId?: number
  /** Without it the reader offers no AI assistant. */
  aiModelConfigId?: number
  /** Whether the book has code exercises. */
  allowCode?: boolean
  demoRoleType?: '' | 'student' | 'teacher'
  demoRoom?: RoomOption
  demoSemester?: { id: number }
  demoTeacherRooms?: RoomOption[]
}

export type PaperInteractive = '' | 'dialog' | 'embed' | 'noCard'

/** How a book's papers, simulations, code samples and videos behave. The teacher's choice wins over the book's. */
export interface BookExtendedSettings {
  teacherPaperInteractive?: PaperInteractive
  bookPaperInteractive?: PaperInteractive
  teacherSimulationInteractive?: string
  bookSimulationInteractive?: string
  isCodeHighlight?: boolean
  allowDragProgress?: boolean
  allowSpeedControl?: boolean
  /** Share of a video, 0 to 1, after which its task is done. Without one there is no such rule. */
  videoCompletePercent?: number
}

/** What a search found in one article. `items` has the hits of the open article only. */
export interface SearchedArticle {
  articleId: number
  name: string
  count: number
  /** `fragment` is HTML, with the keyword in <em>. */
  items: { blockId: string; fragment: string }[]
}

/** A book's catalogue tree and book record. */
export const getBookContents = (id: Id) => requestAPI.get<BookInfoRecord>(`/book/contents?id=${id}`)

/** The article that the user read last, else the book's first. */
export const getBookReader = (id: Id) =>
  requestAPI.get<{ id: number }>(`/book/reader?id=${id}`, undefined, { silentError: true }) // the book opens at its start

/** The open article comes first, then every other one with a hit. */
export const searchBook = ({ articleId, keyword }: { articleId: Id; keyword: string }) =>
  readAs(
    requestAPI.get<SearchedArticle[]>(
      `/book/search?articleId=${articleId}&keyword=${encodeURIComponent(keyword)}`,
      undefined,
      { isTapped: true },
    ),
    sent => toList<SearchedArticle>(sent).map(article => ({ ...article, items: article.items ?? [] })),
  )

export const logBookStudy = ({ articleId, percent }: { articleId: Id; percent: Id }) =>
  requestAPI.post<void>(`/book/studylog?articleId=${articleId}&percent=${percent}`, undefined, {
    silentError: true,
  })

/** Answers true once so much has been watched that the video's task is done. */
export const logBookResource = (body: { bookId: Id; taskId?: Id; resourceId?: Id; videoPercent?: number }) =>
  requestAPI.post<boolean>('/book/resourceLog', body, { silentError: true })

export const getBookExtendedSettings = (id: Id) =>
  requestAPI.get<BookExtendedSettings>(`/book/getextendedsettings?id=${id}`)

/** Stores what the book's teacher chose. */
export const saveBookExtendedSettings = (body: {
  id: Id
  paperInteractive?: PaperInteractive
  videoCompletePercent?: number | null
  allowDragProgress?: boolean
  allowSpeedControl?: boolean
}) => requestAPI.post<void>('/book/saveextendedsettings', body)

/** How much of each kind a reader finds in a book. A missing count is 0. */
export type ResourceCounts = Partial<
  Record<'file' | 'video' | 'audio' | 'work' | 'code' | 'post' | 'exam' | 'taskCount', number>
>

export const getBookResourceCounts = (query: { bookId: Id; from: 'read'; roomId?: Id }) =>
  readAs(requestAPI.get<ResourceCounts>('/book/resourcecounts', query), toRecord<ResourceCounts>)

/** What a book's authors have put into it, by chapter. */
export interface OwnResourceGroup {
  items: {
    name: string
    paperId?: Id
    /** Perhaps as JSON. The `url` of a paper ends with its guid: "…#/…?paperId=". */
    attributes?: string | { url?: string }
  }[]
}
export const getBookOwnResources = (query: { bookId: Id; type: 'paper' }) =>
  requestAPI.list<OwnResourceGroup>('/book/ownresources', query)

/** How a class is with something that stands in the text without being a task. */
export const getResourceSummary = (query: {
  resourceId?: Id
  roomId?: Id | null
  keyword: string
  isCompleted: boolean | ''
}) => readAs(requestAPI.get<TaskCompletionSummary>('/resource/summary', query), readSummary)

/** A book's tasks and resources of some kinds by article, in reading order. */
export const getBookTasks = (query: {
  bookId: Id
  /** "prepare" shows the book's teacher what isn't published, too. */
  from: 'read' | 'prepare'
  /** One kind, or several joined by commas. */
  taskType: string
  roomId?: Id | null
}) => readAs(requestAPI.list<SentTaskGroup>('/book/tasks', query), groups => readGroups(groups))

/** An article's tasks, and the resources that its text embeds. */
export const getBookTextResources = (query: {
  bookId: Id
  articleId: Id
  from: 'read' | 'prepare'
  roomId?: Id | null
}) => readAs(requestAPI.list<SentTaskGroup>('/book/text/resources', query), groups => readGroups(groups))
