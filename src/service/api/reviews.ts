import { adminGet, adminList, adminPage, adminPost } from '../http/adminRequest'
import type { Id, RequestOptions } from '../http/apiTypes'

/** The review queues, as the server spells them. */
export type ReviewMenuName = 'Application' | 'PublishReview' | 'RevisereView' | 'SchoolBooks'

/** The caller's queues. People without any get an empty list. */
export const getAdminMenus = (options?: RequestOptions) =>
  adminList<{ name: ReviewMenuName; pendingCount?: number }>('/menus/index', undefined, options)

/* ---------- Certification of teachers ---------- */

/** A teacher's application, as the queue lists it. */
export interface ApplicationItem {
  id: number
  applyDate: string
  checkStatus: '未处理' | '已处理' | '已通过' | '已拒绝'
  userNickName: string
  name: string
  school: string
}

/** What reviewers see of it. The phone number is masked with "*". */
export interface TeacherApplication {
  userId: number
  applyDate: string
  name: string
  phoneNumber: string
  email?: string
  school: string
  schoolId?: number
  /** The school is one of the list. */
  schoolOk?: boolean
  faculty: string
  specialty?: string
  domain?: string
  hierarchy?: string
  categories?: string | string[]
  duty?: string
  title?: string
  province?: string
  city?: string
  address?: string
  zipcode?: string
  /** Where it came from. */
  tenantName?: string
  /** The publishers whose books the teacher wants. */
  intentionTenantNames?: string | string[]
  /** File key of the photo of the teacher's identity card. */
  certificate?: string
  courses?: { name: string; students: number }[]
  remark?: string
  approved: boolean
  /** Why it was turned down. */
  disagreeComment?: string
  checkDate?: string
  checkUserNickName?: string
  checkPressName?: string
}

export const getApplicationList = (body: {
  page?: number
  pageSize?: number
  /** null lists all, false what waits. */
  checkStatus: boolean | null
  keyword?: string
  phoneNumber?: string
}) => adminPage<ApplicationItem>('/application/list', body)

export const getApplicationDetails = (query: { id: Id }) =>
  adminGet<TeacherApplication>('/application/details', query)

interface ApplicationVerdict {
  id: Id
  disagreeComment: string
  platform: 'android' | 'ios' | 'web'
}

export const confirmTeacherApplication = (body: ApplicationVerdict) =>
  adminPost('/application/confirmteacher', body)

export const rejectTeacherApplication = (body: ApplicationVerdict) =>
  adminPost('/application/notconfirmteacher', body)

/** Takes a certification back. */
export const cancelApplication = (body: ApplicationVerdict) => adminPost('/application/cancel', body)

export interface ApplicationEdit {
  id: Id
  userId: number
  name: string
  phoneNumber: string
  school: string
  schoolId: number | ''
  faculty: string
  specialty: string
  province: string
  city: string
  address: string
  zipcode: string
  email: string
}
export const editApplication = (body: ApplicationEdit) => adminPost('/application/edit', body)

/* ---------- Work orders: revisions, lecture notes and textbooks ---------- */

/** 0 in progress, 1 passed, 2 failed, 3 not handed in yet. */
export type ReviewStatus = 0 | 1 | 2 | 3

export interface ReviewItem {
  id: number
  /** The book. */
  objectId: number
  objectName: string
  objectIsbn: string
  /** The partner college. */
  objectOrganizationName?: string
  /** The publisher. */
  objectTenantName?: string
  objectBookStateName?: string
  objectPrice?: number
  objectPublishDate?: string
  /** Set when the publisher's own system knows the book. */
  objectBudgetDate?: string
  /** Thousands of characters. */
  wordCnt?: number
  /** 0 chief editor, 1 deputy, 2 author, 3 examiner, 4 executive editor, 5 digital editor. */
  authorMappings?: { authorType: number | string; authorName?: string; name?: string }[]
  submitterNickName: string
  reviewerNickName?: string
  reviewStatus: ReviewStatus
  createTime: string
}

export interface ApprovalStep {
  reviewerDepartmentName?: string
  reviewerNickName?: string
  reviewTime?: string
  reviewComment?: string
  reviewStatus?: ReviewStatus
  /** Stands in for a missing status, perhaps in words. */
  reviewResult?: ReviewStatus | string
}

/** A work order in full. The approval fields are those of its latest step. */
export interface WorkOrderDetails extends ApprovalStep {
  id: number
  /** Name and number of the book come in either pair of fields, and so do submitter and time. */
  bookName?: string
  objectName?: string
  bookIsbn?: string
  objectIsbn?: string
  version?: string
  chapterCnt?: number
  articleCnt?: number
  /** Words to look at, separated by commas. */
  articleVersionScanDtos?: { chapterName?: string; articleName?: string; riskWords?: string }[]
  categories?: { name: string }[][]
  videoCnt?: number
  readingCnt?: number
  fileCnt?: number
  paperCnt?: number
  codeCnt?: number
  submitterNickName?: string
  submitterName?: string
  createTime?: string
  submitTime?: string
  /** 0 new edition, 1 more resources, 2 corrections, 3 something else. */
  reviseReviewType?: number
  memo?: string
  fileKey?: string
  fileName?: string
  /** The publisher's auditor has approved it. */
  reviewScoolBookByPressAuditor?: boolean
  pressName?: string
  bookReviseReviewStepItems?: ApprovalStep[]
  bookPublishReviewStepItems?: ApprovalStep[]
}

interface WorkOrderQuery {
  page?: number
  pageSize?: number
  sReviewStatus: ReviewStatus
}

interface WorkOrderVerdict {
  id: number
  action: 'pass' | 'reject'
  reviewComment?: string
}

export const getPublishReviewVizudiveList = (body: WorkOrderQuery) =>
  adminPage<ReviewItem>('/publishreview/vizudivelist', body)

export const getPublishReviewSchoolBookList = (body: WorkOrderQuery) =>
  adminPage<ReviewItem>('/publishreview/schoolbooklist', body)

export const getPublishReviewDetails = (query: { id: Id }) =>
  adminGet<WorkOrderDetails>('/publishreview/details', query)

/** The book as the publisher's own system has it. */
export interface ErpBookData {
  name?: string
  isbn?: string
  price?: string
  wordCnt?: number
  author?: string
  viceAuthor?: string
}
export const getPublishReviewErpData = (query: { id: number }) =>
  adminGet<ErpBookData>('/publishreview/geterpdata', query)

export const assignReviewTask = (body: { id: number; reviewerId: number }) =>
  adminPost('/publishreview/assignreviewtask', body)

export const reviewPublish = (body: WorkOrderVerdict) => adminPost('/publishreview/review', body)

export const getReviseReviewList = (body: WorkOrderQuery) => adminPage<ReviewItem>('/revisereview/list', body)

export const getReviseReviewDetails = (query: { id: Id }) =>
  adminGet<WorkOrderDetails>('/revisereview/details', query)

export const reviewRevise = (body: WorkOrderVerdict) => adminPost('/revisereview/review', body)

/** People and schools to choose from. */
export interface NamedOption {
  id: number
  name: string
}

/** Who may review a book's lecture notes. */
export const getEditorList = (query: { id: number; text?: string }) =>
  adminList<NamedOption>('/jsondata/editors', query)

export const getAllSchools = (query: { text?: string }) =>
  adminList<NamedOption>('/jsondata/allschools', query)
