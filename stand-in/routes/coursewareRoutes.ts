import type * as api from '../../src/service/api/courseware.ts'
import { findArticle } from '../model/articles.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { isRunning } from '../model/lessons.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'

const findRunning = ({ db }: Call, id: number) =>
  db.lessons.find(lesson => lesson.coursewareId === id && isRunning(lesson))

const showToStudents = (isPublished: boolean) =>
  endpoint<typeof api.batchPublishCourseware>(({ db, user, body }) => {
    for (const id of body.ids) {
      const courseware = db.coursewares.find(one => one.id === id && !one.isFolder)
      if (!courseware) throw new ApiError(400, '课件不存在')
      checkStaff(db, user, courseware, 'ManageCourseware')
      courseware.isPublished = isPublished
    }
  })

export const coursewareRoutes: Routes = {
  'GET /courseware/list': endpoint<typeof api.getCoursewareList>(call => {
    const { db, user, query } = call
    const bookId = Number(query.get('bookId'))
    checkStaff(db, user, { bookId })
    const articleId = Number(query.get('articleId'))
    const items = db.coursewares
      .filter(one => one.bookId === bookId && (one.parentId ?? 0) === Number(query.get('parentId')))
      .filter(one => !articleId || one.isFolder || one.articleId === articleId)
    return {
      items: items.map(one => ({
        ...one,
        articleName: one.articleId ? findArticle(db, one.articleId).name : undefined,
        classroomId: findRunning(call, one.id)?.id ?? 0,
      })),
    }
  }),
  /** Slides are drawn when they are shown. */
  'GET /courseware/thumbnails': () => [],
  'POST /courseware/checkstatus': endpoint<typeof api.checkCoursewareStatus>(call => ({
    classroomId: findRunning(call, Number(call.query.get('id')))?.id ?? 0,
  })),
  'POST /courseware/batchpublish': showToStudents(true),
  'POST /courseware/batchunpublish': showToStudents(false),
}
