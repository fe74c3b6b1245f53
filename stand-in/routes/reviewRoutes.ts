/*
 * Runs a review console for two sorts of cases: applications of teachers, and work orders on
 * textbooks, revisions and notes. Handlers find a record in db and change that same object, so a
 * verdict shows at once in lists, details and the pending counts of the menu. Apart from the menu,
 * the handlers begin with checkReviewer and go on to the records after it. A work order is judged
 * once, while an approved application can still be cancelled.
 */
import type * as api from '../../src/service/api/reviews.ts'
import { isReviewer } from '../model/bookRoles.ts'
import { now } from '../model/dates.ts'
import { ApiError, endpoint, paged, type Call, type Routes } from '../route.ts'
import type { Application, WorkOrder } from '../seed/reviews.ts'

/**
 * Throws rather than returning a flag, so calling it as a plain statement is enough to stop a
 * handler. It belongs before the lookups: a caller without the right then gets 403 whether or not
 * the id exists.
 */
function checkReviewer({ user }: Call) {
  if (!isReviewer(user)) throw new ApiError(403, '您没有审核权限')
}

/**
 * Keeps the first three characters, hides the next four and leaves the rest: 12345678901 becomes
 * 123****8901. A value shorter than seven characters does not match the pattern and comes back
 * unchanged.
 */
const mask = (phoneNumber: string) => phoneNumber.replace(/^(.{3}).{4}/, '$1****')

const findApplication = ({ db }: Call, id: unknown) => {
  // Ids arrive as text from a query and as numbers from a body; Number lets both match. The stored
  // object itself is returned, and judge and the edit route write to it.
  const found = db.applications.find(one => one.id === Number(id))
  if (!found) throw new ApiError(400, '申请不存在')
  return found
}
const findWorkOrder = ({ db }: Call, id: unknown) => {
  const found = db.workOrders.find(one => one.id === Number(id))
  if (!found) throw new ApiError(400, '工单不存在')
  return found
}

function getCheckStatus({ isChecked, approved }: Application): api.ApplicationItem['checkStatus'] {
  // isChecked must be asked first, since approved is false both for an untouched application and
  // for a refused one.
  if (!isChecked) return '未处理'
  return approved ? '已通过' : '已拒绝'
}

/** Puts down the verdict on a teacher, who is certified by it or no longer. */
function judge(call: Call, isApproved: boolean, mustBeApproved = false) {
  checkReviewer(call)
  const { id, disagreeComment } = call.body as { id: unknown; disagreeComment: string }
  const application = findApplication(call, id)
  // One flag stands for both expected values. A first verdict needs isChecked and approved to be
  // false, a cancellation needs both to be true. A refused application, with true and false, fits
  // neither and cannot be judged again.
  if (application.isChecked !== mustBeApproved || application.approved !== mustBeApproved)
    throw new ApiError(400, '该申请已处理')
  // A cancellation leaves isChecked true and turns approved to false, so the application ends up
  // as refused and does not return to the pending ones.
  Object.assign(application, {
    approved: isApproved,
    isChecked: true,
    disagreeComment,
    checkDate: now(),
    checkUserNickName: call.user.nickName,
    checkPressName: isApproved ? '云禾出版社' : '',
  })
  // The account carries its own copy of the result and has to follow the application. If the
  // applicant has no account, the verdict still stands.
  const account = call.db.accounts.find(one => one.id === application.userId)
  if (account) account.isConfirmed = isApproved
}

/**
 * Takes the kind when the route table is built and gives back the handler, so three routes share
 * this code and differ in the kind alone.
 */
const listWorkOrders = (kind: WorkOrder['kind']) => (call: Call) => {
  checkReviewer(call)
  const { sReviewStatus, page, pageSize } = call.body as {
    sReviewStatus: number
    page: number
    pageSize: number
  }
  // The status is compared without conversion, so the body must send a number: 0 for pending, 1
  // for passed, 2 for refused, as reviewWorkOrder writes them.
  const found = call.db.workOrders.filter(
    order => order.kind === kind && order.reviewStatus === sReviewStatus,
  )
  // paged reads its settings from URLSearchParams, so the numbers of the body are turned into text
  // for it.
  return paged(found, new URLSearchParams({ page: String(page), pageSize: String(pageSize) }))
}

function getWorkOrder(call: Call): api.WorkOrderDetails {
  checkReviewer(call)
  // These three fields are taken out of the copy because the answer lays details flat beside the
  // order and gives the object's name and ISBN other keys.
  const { details, objectName, objectIsbn, ...order } = findWorkOrder(call, call.query.get('id'))
  // A fixed first review step, already passed. It goes out under the keys of both revision and
  // publishing, so one handler can answer both details routes.
  const earlier = {
    reviewerDepartmentName: '汽车分社',
    reviewerNickName: '高远山',
    reviewTime: order.createTime,
    reviewComment: '内容齐全，请总编室复审。',
    reviewStatus: 1 as const,
  }
  // The order of the spreads counts: details overrides equal keys of the order, and the fields
  // after it override both. The reviewer's name is held back while the status is 0, because an
  // assignment writes that field before there is a verdict.
  return {
    ...order,
    ...details,
    reviewerNickName: order.reviewStatus ? order.reviewerNickName : undefined,
    bookName: objectName,
    bookIsbn: objectIsbn,
    bookReviseReviewStepItems: [earlier],
    bookPublishReviewStepItems: [earlier],
  }
}

function reviewWorkOrder(call: Call) {
  checkReviewer(call)
  const {
    id,
    action,
    reviewComment = '',
  } = call.body as { id: number; action: string; reviewComment?: string }
  const order = findWorkOrder(call, id)
  // Status 0 is the pending state, so a second verdict gets a 400 and the first one is not
  // overwritten.
  if (order.reviewStatus !== 0) throw new ApiError(400, '该工单已审核')
  if (action === 'reject' && !reviewComment) throw new ApiError(400, '请填写审核意见')
  // Passing gives 1 and another action gives 2. Both differ from 0, which takes the order out of
  // the pending count.
  const reviewStatus = action === 'pass' ? 1 : 2
  Object.assign(order, { reviewStatus, reviewerNickName: call.user.nickName })
  // The comment, time and department belong to details, the status and reviewer to the order
  // itself; getWorkOrder merges the two again.
  Object.assign(order.details, { reviewComment, reviewTime: now(), reviewerDepartmentName: '数字出版中心' })
}

const filterByName = <Option extends { name: string }>(options: Option[], { query }: Call) =>
  options.filter(({ name }) => name.includes(query.get('text') ?? ''))

/** The review console's API. */
export const reviewRoutes: Routes = {
  // people without any queue must get an answer too
  'GET /menus/index': endpoint<typeof api.getAdminMenus>(({ db, visitor }) => {
    // Reads visitor and answers with an empty list, where checkReviewer would throw a 403 and
    // leave the caller without a menu.
    if (!isReviewer(visitor)) return []
    // Counted afresh on each request from the orders still at status 0, so no stored counter has
    // to be kept in step with the verdicts.
    const count = (kind: WorkOrder['kind']) =>
      db.workOrders.filter(order => order.kind === kind && order.reviewStatus === 0).length
    return [
      { name: 'Application', pendingCount: db.applications.filter(({ isChecked }) => !isChecked).length },
      { name: 'PublishReview', pendingCount: count('textbook') },
      { name: 'RevisereView', pendingCount: count('revise') },
      { name: 'SchoolBooks', pendingCount: count('notes') },
    ]
  }),

  'POST /application/list': endpoint<typeof api.getApplicationList>(call => {
    checkReviewer(call)
    const { checkStatus, keyword = '', phoneNumber = '', page = 1, pageSize = 10 } = call.body
    // A checkStatus of null switches this filter off; true gives passed and refused applications
    // together, false the pending ones. The phone search compares with the full number, not the
    // masked one.
    const found = call.db.applications
      .filter(({ isChecked }) => checkStatus === null || isChecked === checkStatus)
      .filter(one => one.name.includes(keyword) && one.phoneNumber.includes(phoneNumber))
      .map(application => ({
        id: application.id,
        applyDate: application.applyDate,
        checkStatus: getCheckStatus(application),
        userNickName: application.name,
        name: application.name,
        school: application.school,
      }))
    return paged(found, new URLSearchParams({ page: String(page), pageSize: String(pageSize) }))
  }),
  'GET /application/details': endpoint<typeof api.getApplicationDetails>(call => {
    checkReviewer(call)
    const application = findApplication(call, call.query.get('id'))
    // The spread makes a new object, so masking changes the answer and leaves the stored number
    // whole for searching.
    return { ...application, phoneNumber: mask(application.phoneNumber) }
  }),
  'POST /application/confirmteacher': call => judge(call, true),
  'POST /application/notconfirmteacher': call => judge(call, false),
  'POST /application/cancel': call => judge(call, false, true),
  'POST /application/edit': call => {
    checkReviewer(call)
    const { id, schoolId, ...fields } = call.body as api.ApplicationEdit
    // Worked out again at each edit by exact comparison with the known school names, so the flag
    // fits the name being saved.
    const schoolOk = call.db.schools.some(({ name }) => name === fields.school)
    // schoolId and schoolOk come after the other fields and win over them. A falsy schoolId, such
    // as 0, is stored as undefined.
    Object.assign(findApplication(call, id), fields, { schoolId: schoolId || undefined, schoolOk })
  },

  'POST /publishreview/vizudivelist': listWorkOrders('textbook'),
  'POST /publishreview/schoolbooklist': listWorkOrders('notes'),
  'POST /revisereview/list': listWorkOrders('revise'),
  'GET /publishreview/details': getWorkOrder,
  'GET /revisereview/details': getWorkOrder,
  'POST /publishreview/review': reviewWorkOrder,
  'POST /revisereview/review': reviewWorkOrder,
  'GET /publishreview/geterpdata': endpoint<typeof api.getPublishReviewErpData>(call => {
    checkReviewer(call)
    const { objectName, objectIsbn } = findWorkOrder(call, call.query.get('id'))
    return {
      name: objectName,
      isbn: objectIsbn,
      price: '52.00',
      wordCnt: 320,
      author: '王远 李青',
      viceAuthor: '赵明',
    }
  }),
  'POST /publishreview/assignreviewtask': call => {
    checkReviewer(call)
    const { id, reviewerId } = call.body as { id: number; reviewerId: number }
    // EDITORS is declared below this table, which works because the handler runs on a request,
    // after the module has loaded. An unknown id leaves the order with no reviewer name.
    findWorkOrder(call, id).reviewerNickName = EDITORS.find(editor => editor.id === reviewerId)?.name
  },
  'GET /jsondata/editors': call => {
    checkReviewer(call)
    return filterByName(EDITORS, call)
  },
  'GET /jsondata/allschools': call => {
    checkReviewer(call)
    return filterByName(call.db.schools, call)
  },
}

/**
 * An editor's id is the position in the list, counted from 1: the second name has id 2. Reordering
 * the names would change whom an id sent by a client means.
 */
const EDITORS = ['顾晨曦', '方若琳', '韩知夏', '江明澈'].map((name, index) => ({ id: index + 1, name }))
