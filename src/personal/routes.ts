/** Screens of the personal centre by route name. */
export const screens = {
  // Each import sits in a function, so a screen's code is fetched when its route first needs it,
  // not together with this table.
  PersonalCenter: () => import('./centre/PersonalCenter.vue'),
  BasicInfo: () => import('./profile/BasicInfo.vue'),
  // The keys are route names that other code compares with, as the test of this form does, so
  // renaming one means changing its users.
  EditBasicInfo: () => import('./profile/EditBasicInfo.vue'),
  Agreement: () => import('./agreement/Agreement.vue'),
  AssistantBook: () => import('./books/AssistantBook.vue'),
  MyApplied: () => import('./books/MyApplied.vue'),
  MyBooks: () => import('./books/MyBooks.vue'),
  MyFavBooks: () => import('./books/MyFavBooks.vue'),
  TeacherBook: () => import('./books/TeacherBook.vue'),
  MyNotification: () => import('./notifications/MyNotification.vue'),
  MyErrata: () => import('./notifications/MyErrata.vue'),
  ClassNotification: () => import('./notifications/ClassNotification.vue'),
  MyReport: () => import('./reports/MyReport.vue'),
  StudyReport: () => import('./reports/StudyReport.vue'),
}
