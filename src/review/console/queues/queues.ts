/*
 * Ties each work order queue to its titles, its storage key and the calls that list, fetch and
 * review its entries, so that one list screen and one detail screen can serve them all. Two queues
 * share the publishing calls and differ in their lists; revisions have calls of their own, and
 * their list passes through `withIds`. Storage keys must stay distinct, or one queue would open at
 * another's page and filter.
 */
import {
  getPublishReviewDetails,
  getPublishReviewSchoolBookList,
  getPublishReviewVizudiveList,
  getReviseReviewDetails,
  getReviseReviewList,
  reviewPublish,
  reviewRevise,
  type ReviewMenuName,
} from '@/service/api/reviews'
import { withIds } from './withIds'

/** The three queues of work orders, by the route of their list. */
export const WORK_ORDER_QUEUES = {
  AdminRev: {
    title: '修订审核',
    detailRoute: 'AdminRevDetail',
    storageKey: 'admin_revisionReview_state',
    fetchList: withIds(getReviseReviewList, 'revisionId'),
    fetchDetails: getReviseReviewDetails,
    review: reviewRevise,
    applicationTitle: '申请修订',
    memoLabel: '修订理由',
  },
  AdminNote: {
    title: '校本讲义审核',
    detailRoute: 'AdminNoteDetail',
    storageKey: 'admin_lectureNotesReview_state',
    fetchList: getPublishReviewSchoolBookList,
    fetchDetails: getPublishReviewDetails,
    review: reviewPublish,
    applicationTitle: '申请发布',
    memoLabel: '发布说明',
  },
  AdminPublishReview: {
    title: '本社教材审核',
    detailRoute: 'AdminPublishReviewDetail',
    storageKey: 'admin_publishReview_state',
    fetchList: getPublishReviewVizudiveList,
    fetchDetails: getPublishReviewDetails,
    review: reviewPublish,
    applicationTitle: '申请发布',
    memoLabel: '发布说明',
  },
} as const
/**
 * Follows the table's keys, so a queue added there is accepted here at once.
 */
export type WorkOrderRoute = keyof typeof WORK_ORDER_QUEUES

/** Title and route of each queue. */
export const reviewMenuTable: Record<ReviewMenuName, { title: string; routeName: string }> = {
  Application: { title: '教师认证审核', routeName: 'AdminCert' },
  PublishReview: { title: '本社教材审核', routeName: 'AdminPublishReview' },
  RevisereView: { title: '修订审核', routeName: 'AdminRev' },
  SchoolBooks: { title: '校本讲义审核', routeName: 'AdminNote' },
}
