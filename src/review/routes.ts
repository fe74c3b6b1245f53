const WorkOrderQueue = () => import('./console/queues/WorkOrderQueue.vue')
const WorkOrderDetail = () => import('./console/detail/WorkOrderDetail.vue')

/** Screens of the review console by route name. */
export const screens = {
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
