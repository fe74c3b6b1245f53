/** Screens of live lessons by route name. */
export const screens = {
  // Each import sits inside a function, so a screen's code is loaded when the function is called,
  // not along with this table.
  Attendance: () => import('./attendance/Attendance.vue'),
  AttendanceDetail: () => import('./attendance/AttendanceDetail.vue'),
  Rollcall: () => import('./rollcall/Rollcall.vue'),
  ClassPPT: () => import('./control/ClassPPT.vue'),
  PreviewPPT: () => import('./courseware/PreviewPPT.vue'),
  ClassroomList: () => import('./reports/ClassroomList.vue'),
  ReportList: () => import('./reports/ReportList.vue'),
  ClassroomReport: () => import('./reports/ClassroomReport.vue'),
}
