/*
 * Serves stored files, slide pictures and formula images, and answers the API's questions about
 * files. Requests that name a resource or task start at findResource; downloads and previews then
 * pass checkDownload before the stored address becomes a key. Uploads come in by two routes that
 * both end in receiveFile, and the object store's route compares the form with the same
 * STORE_TERMS that the policy route hands out. Other files are looked up by type and id, with a
 * check of the reader for some types before an address is made.
 */
import type * as exams from '../../src/service/api/exams.ts'
import type * as api from '../../src/service/api/files.ts'
import { getBookId, listArticles } from '../model/articles.ts'
import { isReviewer, isStaff } from '../model/bookRoles.ts'
import { drawNobody, drawNoCover } from '../drawings/drawEmblem.ts'
import { getFileAddress, makeDownloadAddress, sendFile, storeFile } from '../model/files.ts'
import { checkGroupFileReader } from '../model/groupTasks.ts'
import { findAssignment } from '../model/progress.ts'
import { latexImage } from '../drawings/latexImage.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import { findBook } from '../model/books.ts'
import { checkAttachmentReader } from '../model/notices.ts'
import { describeSlides, drawPage, findCourseware } from '../model/slides.ts'
import { grantPreview } from '../model/previews.ts'
import { findTask } from '../model/tasks.ts'
import { checkWorkReader } from '../model/works.ts'
import { findPaperQuestion } from '../seed/papers/readPapers.ts'

const picture = (content: string) => () =>
  new Response(content, { headers: { 'content-type': 'image/svg+xml; charset=utf-8' } })

/** Something that a book's text embeds or a task hands out. */
function findResource({ db, query }: Call, resourceId: string | null) {
  // Ids are compared as text. A null resourceId finds nothing here or in the book, since String()
  // turns a missing id into "undefined" and not into null.
  const made = db.tasks.find(({ attributes }) => String(attributes?.resourceid) === resourceId)
  const embedded = listArticles(db, findBook(db, query.get('bookId')))
    .flatMap(({ resources }) => resources)
    .find(({ attributes }) => String(attributes.resourceid) === resourceId)
  // The taskId counts only when no resourceId was given: with resourceId=5 and taskId=9 the task
  // is ignored and resource 5 is sought.
  const task = resourceId || !query.get('taskId') ? made : findTask(db, query.get('taskId'))
  // A task's own attributes win over those in the book's text. What only the text embeds comes
  // back without a task, which checkDownload relies on.
  const attributes = task?.attributes ?? embedded?.attributes
  if (!attributes) throw new ApiError(400, '资源不存在')
  return { task, attributes, url: String(attributes.url) }
}

/** Office files go to the roles that they are meant for, a teacher's files to the classes that he gave them to. */
function checkDownload({ db, user }: Call, { task, attributes }: ReturnType<typeof findResource>) {
  // Without a task there is no assignment to look for, so resources that are only embedded in the
  // text pass, as does the book's staff.
  if (!task || isStaff(db, user, { bookId: getBookId(task.articleId) })) return
  // A student needs 学生 in downloadType, any other user 教师; a task without a downloadType is meant
  // for both.
  const isMeant = task.downloadType?.includes(user.userType === 'student' ? '学生' : '教师') ?? true
  // The extension carries its dot: ".docx" and ".PDF" count as office files, "docx" doesn't.
  const isOffice = /^\.(docx?|pptx?|xlsx?|pdf)$/i.test(attributes.ext ?? '')
  const isGiven = !!findAssignment(db, { ...task, bookId: getBookId(task.articleId) }, user)
  // The role matters for office files alone: a given ".mp4" passes whatever its downloadType says,
  // while a file that wasn't given is refused whatever its extension.
  if ((isOffice && !isMeant) || !isGiven) throw new ApiError(403, '您没有下载权限')
}

function getResourceDownload(call: Call, resourceId: string | null) {
  const resource = findResource(call, resourceId)
  checkDownload(call, resource)
  const { name = '', ext = '' } = resource.attributes
  // Avoids a doubled extension: "plan.pdf" with ".pdf" stays as it is, "plan" becomes "plan.pdf".
  // With an empty ext every name stays, as every string ends with "".
  const fileName = name.endsWith(ext) ? name : name + ext
  // Resource addresses have the form "/files/" plus key, and makeDownloadAddress wants the bare
  // key.
  return makeDownloadAddress(call, resource.url.replace('/files/', ''), fileName)
}

/** A document that somebody may look at. */
function findPreviewed(call: Call, { bookId, resourceId, taskId }: api.PreviewFile) {
  // findResource reads its ids from the query, but here they come in the body, so a query is built
  // and laid over the call. A missing taskId becomes "", which findResource treats as not given.
  const query = new URLSearchParams({ bookId: String(bookId), taskId: String(taskId ?? '') })
  // A missing resourceId has to stay null: as the text "null" it would count as given and keep the
  // taskId from being used.
  const resource = findResource({ ...call, query }, resourceId == null ? null : String(resourceId))
  checkDownload(call, resource)
  return resource
}

/** Keeps a file that was sent as a form, and answers as file server and object store do. */
async function receiveFile(call: Call, ownKey?: string) {
  const { file } = call.body as { file?: unknown }
  // A form field may also be plain text, so the type is tested before anything is stored.
  if (!(file instanceof File)) throw new ApiError(400, '请选择文件')
  const { key, name, size } = await storeFile(call.db, file, call.visitor?.id, ownKey)
  // Takes the last extension of the stored key: "uploads/a.tar.gz" gives ".gz", a key without a
  // dot gives "".
  const ext = /\.\w+$/.exec(key)?.[0] ?? ''
  return { key, file_name: name, ext, file_length: size, url: getFileAddress(call, key) }
}

/** What the object store checks of an upload. */
const STORE_TERMS = {
  policy: 'eyJleHBpcmF0aW9uIjoiMjA5OS0xMi0zMSJ9',
  signature: 'a3f1',
  x_oss_credential: 'demo/20260101/cn/oss/aliyun_v4_request',
  x_oss_date: '20260101T000000Z',
}

/** The file server. */
export const fileRoutes: Routes = {
  'GET /files/*': sendFile,
  'GET /original/*': sendFile,
  'POST /server/upload': call => receiveFile(call),
  'POST /object-store/': call => {
    const form = call.body as Record<string, unknown>
    // The form spells the names with hyphens, STORE_TERMS with underscores. The key must lie
    // directly in uploads/: "uploads/a.png" passes, "uploads/x/a.png" doesn't.
    const isAllowed =
      form.policy === STORE_TERMS.policy &&
      form['x-oss-signature'] === STORE_TERMS.signature &&
      form['x-oss-credential'] === STORE_TERMS.x_oss_credential &&
      form['x-oss-date'] === STORE_TERMS.x_oss_date &&
      /^uploads\/[^/]+$/.test(String(form.key))
    if (!isAllowed) throw new ApiError(403, '签名不正确')
    // Hands on the key that the form asked for; the file server's upload route passes none.
    return receiveFile(call, String(form.key))
  },
  'GET /slides/:id': ({ db, params, url }) => describeSlides(db, findCourseware(db, params.id), url.origin),
  'GET /slides/:id/:page': ({ db, params }) =>
    picture(drawPage(db, findCourseware(db, params.id), parseInt(params.page!)))(),
  'GET /svg.image': async ({ url }) =>
    new Response(await latexImage(url.search.slice(1)), { headers: { 'content-type': 'image/svg+xml' } }),
  // what stands in for pictures that don't exist
  'GET /largecover/': picture(drawNoCover()),
  'GET /screenshow/': picture(drawNoCover()),
  'GET /original/': picture(drawNoCover()),
  'GET /largeavatar/': picture(drawNobody()),
}

/** A file that belongs to a question, or to a work order that the user may judge. */
function findOwnFile({ db, user }: Call, type: string | null, id: number) {
  // Question files come from the papers, files of types that end in "Review" from work orders and
  // for reviewers only. Any other type gives undefined, and the caller goes on to db.files.
  const owner =
    type === 'Question'
      ? findPaperQuestion(id)
      : /Review$/.test(type ?? '') && isReviewer(user)
        ? db.workOrders.find(one => one.id === id)?.details
        : undefined
  return owner?.fileKey ? { id, key: owner.fileKey, name: owner.fileName! } : undefined
}

/** What the API says about files. */
export const fileApiRoutes: Routes = {
  'GET /file/cdnsecure': endpoint<typeof api.getFileCdnSecure>(call => {
    const { db, query } = call
    const [type, id] = [query.get('type'), query.get('id')]
    // Resources are known by their resourceid and have their own download check, so they leave
    // before the lookup by file id.
    if (type === 'Resource') return getResourceDownload(call, id)
    const file = findOwnFile(call, type, Number(id)) ?? db.files.find(one => one.id === Number(id))
    if (!file) throw new ApiError(400, '文件不存在')
    // These three checks return nothing that is used, so they can refuse only by throwing, and
    // they have to run before the address is made.
    if (type === 'RoomNotification') checkAttachmentReader(call, file.id)
    if (type === 'TeamTask') checkGroupFileReader(db, call.user, file.id)
    if (type === 'ArtifactResult') checkWorkReader(db, call.user, file.id)
    return makeDownloadAddress(call, file.key, file.name)
  }),
  'GET /file/cdnverify': endpoint<typeof api.verifyFileCdn>(call =>
    getResourceDownload(call, call.query.get('resourceId')),
  ),
  // an address that ends in "#locked" isn't played, one that ends in "#desktop" isn't shown on phones
  'GET /file/video': endpoint<typeof api.getFileVideo>(call => {
    const { url } = findResource(call, call.query.get('resourceId'))
    return url.endsWith('#locked')
      ? { status: false, message: '该视频将在开课后开放' }
      : { status: true, message: '', data: call.url.origin + url }
  }),
  'GET /file/checkh5': endpoint<typeof api.checkFileH5>(call => ({
    allowMobile: !findResource(call, call.query.get('resourceId')).url.endsWith('#desktop'),
  })),
  'POST /file/generatewebofficetokensecure': endpoint<typeof api.generateWebOfficeToken>(call => {
    const key = findPreviewed(call, call.body).url.replace('/files/', '')
    // The page lies on the site's own domain but keeps the protocol of the request. The key is
    // encoded because it goes into the page's query.
    const page = `${call.url.protocol}//${call.site.domain}/preview/index.html`
    return { webofficeURL: `${page}?file=${encodeURIComponent(key)}`, ...grantPreview() }
  }),
  'POST /file/refreshwebofficetokensecure': endpoint<typeof api.refreshWebOfficeToken>(call => {
    // Called for its checks alone: a user who has lost the right since the preview was opened gets
    // no renewal.
    findPreviewed(call, call.body)
    return grantPreview()
  }),
  'GET /oss/policy': endpoint<typeof api.getUploadPolicy>(({ url }) => ({
    ...STORE_TERMS,
    host: `${url.origin}/object-store/`,
    dir: 'uploads/',
  })),
  // "空白.zip" has nothing to score, "损坏.zip" can't be read; everything else is worth 92 points
  'POST /coding/test': endpoint<typeof exams.testCoding>(({ body }) => {
    if (body.OriginalFileName === '损坏.zip') return { success: false, score: null, message: '文件无法解压' }
    return { success: true, score: body.OriginalFileName === '空白.zip' ? null : 92, message: '' }
  }),
  'GET /exam/downloadsinglefile': ({ db, user, query, url }) => {
    const file = db.files.find(({ id }) => id === Number(query.get('id')))
    if (!file) throw new ApiError(400, '文件不存在')
    // A file without an owner goes to whoever asks; one with an owner goes to that user and to
    // teachers.
    if (file.ownerId && file.ownerId !== user.id && user.userType !== 'teacher')
      throw new ApiError(403, '您没有下载权限')
    return Response.redirect(makeDownloadAddress({ url }, file.key, file.name))
  },
}
