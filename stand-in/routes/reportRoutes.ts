/*
 * Serves learning reports in three scopes: the caller's own, one student of a class, and a whole
 * class. The routes read ids from the query, settle who may look, and leave the calculation to the
 * study report model. Class and student routes pass through findReported, so the staff check on
 * the class comes before a student is looked up or a report is built.
 */
import type * as personal from '../../src/service/api/personal.ts'
import type * as api from '../../src/service/api/studyReports.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findBook } from '../model/books.ts'
import { findRoom, findSemester } from '../model/classes.ts'
import { findStudent } from '../model/roster.ts'
import {
  reportChapters,
  reportRoom,
  reportStudy,
  reportTasks,
  summarizeStudies,
} from '../model/studyReports.ts'

import { ApiError, endpoint, type Call, type Routes } from '../route.ts'

const reportOwn = ({ db, user, query }: Call, by: 'task' | 'chapter') =>
  reportStudy(db, { bookId: findBook(db, query.get('bookId')).id, student: user }, by)

/** A class, for who teaches it, and for assistants with the right to see its reports. */
function findReported({ db, user }: Call, id: unknown) {
  const room = findRoom(db, id)
  // The book comes from the semester of the class; the staff check needs both the book and the
  // class.
  const { bookId } = findSemester(db, room.semesterId)
  checkStaff(db, user, { bookId, roomId: room.id }, 'ViewReport')
  return { room, bookId }
}

function findReportedStudent(call: Call) {
  const { room, bookId } = findReported(call, call.query.get('roomId'))
  // Query values are text while the class keeps numbers, so the id is converted first. A missing
  // parameter becomes 0 and ends in the 400 below, as does a malformed one, which becomes NaN and
  // equals nothing.
  const studentId = room.studentIds.find(id => id === Number(call.query.get('studentId')))
  if (!studentId) throw new ApiError(400, '学生不在班级中')
  return { room, bookId, student: findStudent(call.db, room, studentId) }
}
const reportStudent = (call: Call, by: 'task' | 'chapter') =>
  reportStudy(call.db, findReportedStudent(call), by)

/**
 * Query keys are case-sensitive: the report by student reads roomid, the other class routes
 * roomId.
 */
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
  'GET /room/studentreport': endpoint<typeof api.getRoomStudentReport>(call => {
    const { student, room } = findReportedStudent(call)
    return reportChapters(call.db, student, room)
  }),
  'GET /room/report/bystudent': endpoint<typeof api.getRoomReportByStudent>(call =>
    reportRoom(call.db, findReported(call, call.query.get('roomid')).room, call.query),
  ),
  'GET /room/report/bytask': endpoint<typeof api.getRoomReportByTask>(call =>
    reportTasks(call.db, findReported(call, call.query.get('roomId')).room),
  ),
}
