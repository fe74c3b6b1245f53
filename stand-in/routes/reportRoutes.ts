import type * as personal from '../../src/service/api/personal.ts'
import type * as api from '../../src/service/api/studyReports.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findBook } from '../model/books.ts'
import { findRoom, findSemester } from '../model/classes.ts'
import { reportStudy, summarizeStudies } from '../model/studyReports.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'

const reportOwn = ({ db, user, query }: Call, by: 'task' | 'chapter') =>
  reportStudy(db, { bookId: findBook(db, query.get('bookId')).id, student: user }, by)

/** For who teaches the class, and for assistants with the right to see its reports. */
function reportStudent({ db, user, query }: Call, by: 'task' | 'chapter') {
  const room = findRoom(db, query.get('roomId'))
  const { bookId } = findSemester(db, room.semesterId)
  checkStaff(db, user, { bookId, roomId: room.id }, 'ViewReport')
  const studentId = room.studentIds.find(id => id === Number(query.get('studentId')))
  const student = db.accounts.find(({ id }) => id === studentId)
  if (!student) throw new ApiError(400, '学生不在班级中')
  return reportStudy(db, { bookId, student, room }, by)
}

export const reportRoutes: Routes = {
  'GET /my/report': endpoint<typeof personal.getMyReport>(({ db, user, query }) =>
    summarizeStudies(db, user, query),
  ),
  'GET /book/report/bytask': endpoint<typeof api.getBookReportByTask>(call => reportOwn(call, 'task')),
  'GET /book/report/bychapter': endpoint<typeof api.getBookReportByChapter>(call =>
    reportOwn(call, 'chapter'),
  ),
  'GET /room/studentreport/bytask': endpoint<typeof api.getRoomStudentReportByTask>(call =>
    reportStudent(call, 'task'),
  ),
  'GET /room/studentreport/bychapter': endpoint<typeof api.getRoomStudentReportByChapter>(call =>
    reportStudent(call, 'chapter'),
  ),
}
