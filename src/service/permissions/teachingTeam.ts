/** What a book's teacher can allow an assistant to do, named as the server names it. */
export const TeachingTeamPermission = {
  ManageRoom: 'ManageRoom',
  ManageStudent: 'ManageStudent',
  ManageScoreWeight: 'ManageScoreWeight',
  ManageStudentScore: 'ManageStudentScore',
  PublishStudentScore: 'PublishStudentScore',
  ManageTask: 'ManageTask',
  PublishTask: 'PublishTask',
  CopyAuthorTask: 'CopyAuthorTask',
  CopyOtherSemesterTask: 'CopyOtherSemesterTask',
  ManageCourseware: 'ManageCourseware',
  CheckWorkOrExam: 'CheckWorkOrExam',
  ExportWorkOrExamData: 'ExportWorkOrExamData',
  ManageNote: 'ManageNote',
  ManagePost: 'ManagePost',
  UseCourseware: 'UseCourseware',
  ViewReport: 'ViewReport',
  ExportReport: 'ExportReport',
  ManageCourse: 'ManageCourse',
  ManageRoomNotification: 'ManageRoomNotification',
  ManageRoomGroup: 'ManageRoomGroup',
  ManageToolbar: 'ManageToolbar',
  EndOrReopenRoom: 'EndOrReopenRoom',
} as const
export type TeachingTeamPermission = keyof typeof TeachingTeamPermission

export const hasPermission = (permissions: unknown, name: TeachingTeamPermission) =>
  Array.isArray(permissions) && permissions.includes(name)
