/** Screens of classes, their reports and the teaching tools by route name. */
export const screens = {
  // Each entry is a function, so reading this map loads no screen; the import starts when the
  // entry is called. Keys needn't resemble their files: PrepareReport loads TeacherReportIpad.vue.
  // Whoever renames a key must rename it wherever the route name is used.
  MyRoomDetails: () => import('./workspace/MyRoomDetails.vue'),
  RoomDetails: () => import('./rooms/RoomDetails.vue'),
  PrepareReport: () => import('./reports/TeacherReportIpad.vue'),
  RoomReport: () => import('./reports/RoomReport.vue'),
  ReaderReport: () => import('./reports/BookReport.vue'),
  StudentReport: () => import('./reports/StudentReport.vue'),
  ClassQuiz: () => import('./activities/ClassQuiz.vue'),
  TeachingVote: () => import('./activities/TeachingVote.vue'),
  Groups: () => import('./groups/Groups.vue'),
  GroupTaskDetail: () => import('./groups/GroupTaskDetail.vue'),
  ActivityRecord: () => import('./record/ActivityRecord.vue'),
  ReaderClassRoom: () => import('./student/ClassRoom.vue'),
  ReaderActiveList: () => import('./student/ActiveList.vue'),
  ReaderClassReport: () => import('./student/ClassReport.vue'),
}
