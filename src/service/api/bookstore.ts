import { requestAPI } from '../http/requestAPI'
import type { Id, PagedResult } from '../http/apiTypes'
import type { ContentsNode } from './books'

/** A book as every list of the store shows it. */
export interface BookSummary {
  id: number
  name: string
  /** All names on the cover, in one line. */
  author: string
  isbn: string
  coverKey: string
  /** How many people have studied it. */
  studyNum: number
}

/** By the platform's own order, by date of publication, by demand. */
export type BookSort = '' | 'time' | 'sales'

export interface NamedEntry {
  id: number
  name: string
}

/** A subject. The tree has three levels: layers of study, their categories, and sub-categories. */
export interface CategoryNode extends NamedEntry {
  children?: CategoryNode[]
}

/** Filters of the main site's list. An empty text restricts nothing; several ids are joined by ",". */
export interface BookListQuery {
  keyword: string
  sort: BookSort
  categoryId: Id
  cateIds: string
  pressId: string
  publishYears?: string
  page: number
  pageSize: number
}

/** Which of its books a college shows: those it recommends, or those it teaches with. */
export type SchoolBookType = 'pinned' | 'used'

/** Filters of a college's list. */
export interface SchoolBookQuery {
  type: SchoolBookType
  tenantId: Id
  CateIds: Id[]
  /** -1 beside the ids means that all publishers are chosen. */
  press: Id[]
  sort: BookSort
  keyword?: string
  page?: number
  pageSize?: number
}

export interface BookListAnswer {
  books: PagedResult<BookSummary>
}

/** A college that works with the platform. */
export interface OrganizationSummary extends NamedEntry {
  coverKey: string
  bookCount: number
}

export interface OrganizationListQuery {
  categoryId: Id
  /** Name of that category. */
  type: string
  keyword: string
  sortBy: '' | 'time' | 'bookCount'
  sortOrder: '' | 'asc' | 'desc'
  page: number
  pageSize: number
}

export interface BookPerson {
  name: string
  avatarKey?: string
  /** Its lines are paragraphs. */
  introduction?: string
}

/** Kinds of resources in a book's text, and the kinds of tasks in its teaching package. */
export type ResourceCount =
  | ('picCnt' | 'audioCnt' | 'videoCnt' | 'readingCnt' | 'fileCnt' | 'pptCnt' | 'codeCnt')
  | ('simulationCnt' | 'courseCnt' | 'paperCnt')
export type BookTaskCount =
  | ('textCnt' | 'videoCnt' | 'fileCnt' | 'postCnt' | 'codeProgramCnt' | 'codeH5Cnt')
  | ('codeArtifactCnt' | 'workCnt' | 'examCnt' | 'pptCnt')

export interface BookResourceInfo extends Partial<Record<ResourceCount, number>> {
  /** Megabytes. */
  totalSize?: number
  /** Thousands of characters. */
  wordCnt?: number
}

export interface BookCategory {
  name: string
  isDefault?: boolean
  isdefault?: boolean
  children?: BookCategory[]
}

/** Where the caller's application for a teacher's copy stands. */
export type ApplyStatus = '' | '未处理' | '已通过' | '未通过' | '已过期'

/** Everything about one book, with the caller's own marks on it. */
export interface BookDetailRecord {
  id: number
  name: string
  coverKey: string
  imageKey?: string
  isbn: string
  author: string
  authors: BookPerson[]
  viceAuthors: BookPerson[]
  auditor?: string | (string | BookPerson)[]
  authorMode?: string
  editorNickName?: string | (string | BookPerson)[]
  executiveEditor?: string | (string | BookPerson)[]
  digitalEditor?: string | (string | BookPerson)[]
  category: BookCategory[]
  tenantId?: number
  tenantName?: string
  tenantAnotherName?: string
  orgs: NamedEntry[]
  organizationName?: string
  publishDate?: string
  /** The lines of each text are paragraphs. */
  briefIntro?: { highlight?: string; abstract?: string; specialNotes?: string; authorInfo?: string }
  certificate?: string
  resourceInfo?: BookResourceInfo
  authorResourceInfo?: BookResourceInfo
  bookTaskInfo?: Partial<Record<BookTaskCount, number>>
  relatedBooks: BookSummary[]
  contents: ContentsNode[]
  /** "上市销售" is on sale. */
  bookState: string
  isApplied: boolean
  applyStatus: ApplyStatus
  isAssistant: boolean
  /** An institution's own book. */
  isOwned: boolean
  isFav: boolean
  isVote: boolean
  /** The role in which the caller may try the book out; "" for none. */
  demoRoleType: '' | 'student' | 'teacher'
  /** Page of the paper edition. */
  bookUrl?: string
}

export const getBookList = (query: Partial<BookListQuery>) =>
  requestAPI.get<BookListAnswer>('/book/list', query)

/** What the book list can be filtered by: publishers and years of publication. */
export const getBookPresses = () =>
  requestAPI.get<{ presses: NamedEntry[]; years: number[] }>('/book/presses')

/** The subjects that have books, of one publisher if `pressId` is given; with `all` also the empty ones. */
export const getCategoryTree = (query: { pressId: Id; all: boolean }) =>
  requestAPI.list<CategoryNode>('/category/tree', query)

export const getBookListOfSchool = (query: Partial<SchoolBookQuery>) =>
  requestAPI.get<BookListAnswer>('/book/listOfSchool', query)

export const getOrganizationList = (query: Partial<OrganizationListQuery>) =>
  requestAPI.page<OrganizationSummary>('/organization/list', query)

/** One organisation with a page of its books. */
export const getOrganizationDetails = ({ id, page, pageSize }: { id: Id; page: Id; pageSize: Id }) =>
  requestAPI.get<BookListAnswer & { name: string }>(
    `/organization/details?id=${id}&page=${page}&pageSize=${pageSize}`,
  )

export const getBookDetails = (id: Id) => requestAPI.get<BookDetailRecord>(`/book/details?id=${id}`)

/** The same details, second function used by other screens. */
export const getBookDetailsById = (id: Id) => requestAPI.get<BookDetailRecord>(`/book/details?id=${id}`)

/** A second call for the same book is refused while the first is on its way. */
export const toggleBookFav = ({ id }: { id: Id }) =>
  requestAPI.post(`/bookfav/toggle/${id}`, {}, undefined, true)

/** Adds or removes the user's vote for a book. */
export const toggleBookVote = ({ id }: { id: Id }) => requestAPI.post(`/bookvote/toggle/${id}`)

export const searchSchool = (name: string) =>
  requestAPI.list<{ name: string }>(`/school/search?name=${encodeURIComponent(name)}`)

/** Where a school is. `proviceName` is spelled so. */
export const getSchoolInfo = (name: string) =>
  requestAPI.get<{ address?: string; proviceName?: string; cityName?: string }>(
    `/school/info?name=${encodeURIComponent(name)}`,
  )

export const getProvinceList = () =>
  requestAPI.list<{ name: string; cities: { name: string }[] }>('/province/list')
