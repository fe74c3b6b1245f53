import { adminGet, adminPost } from '../http/adminRequest'
import type { Fields, RequestOptions } from '../http/apiTypes'

/** The caller's review queues: "Application", "PublishReview", "RevisereView", "SchoolBooks". */
export const getAdminMenus = (options?: RequestOptions) =>
  adminGet<{ name: string; pendingCount?: number }[]>('/menus/index', undefined, options)

export const getApplicationList = (body: Fields) => adminPost('/application/list', body, { isTapped: false })

export const getApplicationDetails = (query: Fields) => adminGet('/application/details', query)

export const confirmTeacherApplication = (body: Fields) => adminPost('/application/confirmteacher', body)

export const rejectTeacherApplication = (body: Fields) => adminPost('/application/notconfirmteacher', body)

export const editApplication = (body: Fields) => adminPost('/application/edit', body)

export const cancelApplication = (body: Fields) => adminPost('/application/cancel', body)

export const getPublishReviewVizudiveList = (body: Fields) =>
  adminPost('/publishreview/vizudivelist', body, { isTapped: false })

export const getPublishReviewSchoolBookList = (body: Fields) =>
  adminPost('/publishreview/schoolbooklist', body, { isTapped: false })

export const getPublishReviewDetails = (query: Fields) => adminGet('/publishreview/details', query)

export const getPublishReviewErpData = (query: Fields) => adminGet('/publishreview/geterpdata', query)

export const assignReviewTask = (body: Fields) => adminPost('/publishreview/assignreviewtask', body)

export const reviewPublish = (body: Fields) => adminPost('/publishreview/review', body)

export const getReviseReviewList = (body: Fields) =>
  adminPost('/revisereview/list', body, { isTapped: false })

export const getReviseReviewDetails = (query: Fields) => adminGet('/revisereview/details', query)

export const reviewRevise = (body: Fields) => adminPost('/revisereview/review', body)

export const getEditorList = (query: Fields) => adminGet('/jsondata/editors', query)

export const getAllSchools = (query: Fields) => adminGet('/jsondata/allschools', query)
