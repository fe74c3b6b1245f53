/**
 * Maps route names to functions that import a screen only when called, so its code loads when
 * first needed. The work order queues share one list and one detail component, which tell by the
 * route name which queue they serve.
 */
const WorkOrderQueue = () => import('./console/queues/WorkOrderQueue.vue')
const WorkOrderDetail = () => import('./console/detail/WorkOrderDetail.vue')

/** Screens by route name: what teachers apply for, and the review console. */
export const screens = {
  ApplyBook: () => import('./certification/ApplyBook.vue'),
  Certification: () => import('./certification/Certification.vue'),
  Admin: () => import('./console/list/BackendManagement.vue'),
  AdminCert: () => import('./console/queues/TeacherCertReview.vue'),
  AdminCertDetail: () => import('./console/detail/TeacherCertDetail.vue'),
  AdminRev: WorkOrderQueue,
  AdminRevDetail: WorkOrderDetail,
  AdminNote: WorkOrderQueue,
  AdminNoteDetail: WorkOrderDetail,
  AdminPublishReview: WorkOrderQueue,
  AdminPublishReviewDetail: WorkOrderDetail,
}
