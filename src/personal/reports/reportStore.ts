import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import {
  getBookReportByChapter,
  getBookReportByTask,
  getRoomStudentReportByChapter,
  getRoomStudentReportByTask,
  type StudyReportData,
} from '@/service/api/studyReports'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { getAvatarUrl } from '@/service/web/imageUrl'

/** A student asks about a book, everybody else about a student of a class. */
type ReportSubject = Id | { studentId: Id; roomId: Id }

/** The study report that is shown. */
export const useReportStore = defineStore('report', () => {
  const reportData = shallowRef<Partial<StudyReportData>>({})
  let latest = 0

  /** Chapters tell how far they have been read, categories how many of their tasks are done. */
  function taskReportFun(data: StudyReportData, status: number) {
    if (status !== 200) return
    const toProgress = <Row extends { progress?: number; readingProgress?: number }>(rows?: Row[]) =>
      rows?.map(row => ({ ...row, progress: row.readingProgress || row.progress || 0 }))
    reportData.value = {
      ...data,
      studentAvatarImageKey: getAvatarUrl(data?.studentAvatarImageKey),
      taskReports: toProgress(data?.taskReports),
      charpterReports: toProgress(data?.charpterReports),
    }
  }

  /** Tells why the report hasn't come, "" when it has. A request that a later one has overtaken tells nothing. */
  async function load(request: Promise<ApiResponse<StudyReportData>>) {
    const number = ++latest
    const answer = await request.catch(() => undefined)
    const reason = takeReason(answer)
    if (number !== latest) return
    if (answer) taskReportFun(answer.data, answer.status)
    return reason
  }

  return {
    reportData,
    taskReportFun,
    getTaskReportHandler: (subject: ReportSubject, viewer: 'student' | 'teacher') =>
      load(
        viewer === 'student'
          ? getBookReportByTask(subject as Id)
          : getRoomStudentReportByTask(subject as { studentId: Id; roomId: Id }),
      ),
    getChapterReportHandler: (subject: ReportSubject, viewer: 'student' | 'teacher') =>
      load(
        viewer === 'student'
          ? getBookReportByChapter(subject as Id)
          : getRoomStudentReportByChapter(subject as { studentId: Id; roomId: Id }),
      ),
    /** Forgets the report, and the one that is on its way. */
    clear() {
      latest++
      reportData.value = {}
    },
  }
})
