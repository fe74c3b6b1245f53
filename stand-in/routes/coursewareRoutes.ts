/*
 * Lists the coursewares of a book, shows their slides and previews, describes the tasks placed in
 * them and publishes them to students. Access is mostly decided by `checkStaff` on the courseware
 * or its book, with an exception for students of a lesson that uses the preview. Conversion is
 * imitated without storing a job: the start time travels to the client inside the record id and
 * comes back when the result is asked for.
 */
import type * as api from '../../src/service/api/courseware.ts'
import { findArticle } from '../model/articles.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findLesson, isOwnLesson, isRunning } from '../model/lessons.ts'
import { findPaper, toQuestionPaper } from '../model/papers.ts'
import { grantPreview } from '../model/previews.ts'
import { describeSlides, findCourseware } from '../model/slides.ts'
import { endpoint, type Call, type Routes } from '../route.ts'

/** A large deck, whose slides have to be converted first, and one that can't be. */
const SLOW_ID = 2
const BROKEN_ID = 5
/**
 * How long a conversion reports "processing", counted from the time in its record id.
 */
const CONVERSION_MS = 3000

/**
 * Gives the final state of a conversion, both for decks that need no waiting and after the wait is
 * over. The broken deck is answered before any lookup.
 */
function describeConversion({ db, url, site }: Call, id: number): api.SlideConversion {
  if (id === BROKEN_ID) return { status: 'failed', errorMessage: '课件转换失败，请重新上传' }
  // Slide addresses combine the protocol of the request with the configured domain of the site,
  // not with the host that was asked.
  const origin = `${url.protocol}//${site.domain}`
  return { status: 'completed', slideItems: describeSlides(db, findCourseware(db, id), origin) }
}

/** Colleagues may teach with the same slides: those one assists count too, but one's own lesson comes first. */
function findRunning({ db, user }: Call, id: number) {
  const running = db.lessons.filter(
    lesson => lesson.coursewareId === id && isRunning(lesson) && isOwnLesson(db, user, lesson),
  )
  // If teachers 7 and 9 both run a lesson with these slides, user 9 gets his own even when the
  // other comes first. With none running the result is undefined, which the routes turn into 0.
  return running.find(({ teacherId }) => teacherId === user.id) ?? running[0]
}

/**
 * Builds the handler for both publishing routes, which differ only in the flag fixed here. Each
 * courseware is checked before its flag changes.
 */
const showToStudents = (isPublished: boolean) =>
  endpoint<typeof api.batchPublishCourseware>(({ db, user, body }) => {
    for (const id of body.ids) {
      const courseware = findCourseware(db, id)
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
    const blockId = query.get('blockId')
    // A missing `parentId` becomes 0, the value that items without a parent are given here, so the
    // top level is listed. Folders pass the article and block filters regardless, which keeps the
    // way down to matching files open.
    const items = db.coursewares
      .filter(one => one.bookId === bookId && (one.parentId ?? 0) === Number(query.get('parentId')))
      .filter(one => !articleId || one.isFolder || one.articleId === articleId)
      .filter(one => !blockId || one.isFolder || one.blockId === blockId)
    return {
      items: items.map(one => ({
        ...one,
        articleName: one.articleId ? findArticle(db, one.articleId).name : undefined,
        classroomId: findRunning(call, one.id)?.id ?? 0,
      })),
    }
  }),
  'GET /courseware/thumbnails': endpoint<typeof api.getCoursewareThumbnails>(({ query }) =>
    query.getAll('id').map(id => ({ id: Number(id), imageUrl: `slides/${id}/1.svg` })),
  ),
  'GET /courseware/imagelist': endpoint<typeof api.getCoursewareImageList>(call => {
    const courseware = findCourseware(call.db, call.query.get('coursewareId'))
    checkStaff(call.db, call.user, courseware, 'UseCourseware')
    // The record id holds all that the later request needs: the courseware's id and the moment the
    // conversion began.
    if (courseware.id === SLOW_ID && call.query.get('convert') === 'true')
      return { status: 'processing', recordId: `${courseware.id}-${Date.now()}` }
    return describeConversion(call, courseware.id)
  }),
  'GET /courseware/conversionresult': endpoint<typeof api.getCoursewareConversionResult>(call => {
    // Splits what the image list put together. For "2-1000" the answer is "processing" until the
    // clock reaches 4000, and from then on the final state.
    const [id, startedAt] = (call.query.get('recordId') ?? '').split('-').map(Number) as [number, number]
    return Date.now() < startedAt + CONVERSION_MS ? { status: 'processing' } : describeConversion(call, id)
  }),
  'GET /courseware/previewfile/:id': endpoint<typeof api.getCoursewarePreviewFile>(call => {
    const { db, user, params, query, site, url } = call
    const courseware = findCourseware(db, params.id)
    const lesson = query.get('classroomId') && findLesson(db, query.get('classroomId'))
    // Students of the given lesson may open the file; everyone else, and a request without a
    // lesson, has to pass the staff check.
    if (!lesson || !lesson.studentIds.includes(user.id)) checkStaff(db, user, courseware)
    return {
      webofficeURL: `${url.protocol}//${site.domain}/preview/index.html?courseware=${courseware.id}`,
      ...grantPreview(),
    }
  }),
  'POST /courseware/refreshwebofficetoken': endpoint<typeof api.refreshCoursewareWebOfficeToken>(
    ({ db, user, body }) => {
      // Only a token for writing needs staff rights on the courseware.
      if (body.canWrite) checkStaff(db, user, findCourseware(db, body.id))
      return grantPreview()
    },
  ),
  'GET /courseware/taskdetail': endpoint<typeof api.getCoursewareTaskDetail>(call => {
    const { db, user, query } = call
    checkStaff(db, user, findCourseware(db, query.get('coursewareId')))
    // The kinds of task are tried in turn: a post that exists, then a programming sample, then a
    // paper. The last case answers with type "exam" whatever type was asked for.
    const type = query.get('type')!
    const postId = Number(query.get('postId'))
    const post = db.posts.find(({ id }) => id === postId)
    if (type === 'post' && post) return { type, postId, name: '讨论', description: post.body }
    const sampleId = query.get('sampleId')
    if (sampleId) return { type, sampleId, name: '编程实训' }
    // A single question is treated as a paper too, so one lookup supplies the title for both.
    const paperId = query.get('paperId') ?? toQuestionPaper(query.get('questionId')!)
    return { type: 'exam', paperId, name: findPaper(db, paperId).title }
  }),
  'POST /courseware/checkstatus': endpoint<typeof api.checkCoursewareStatus>(call => ({
    classroomId: findRunning(call, Number(call.query.get('id')))?.id ?? 0,
  })),
  'POST /courseware/batchpublish': showToStudents(true),
  'POST /courseware/batchunpublish': showToStudents(false),
}
