import type {
  BookInviteInfo,
  CertificationRequest,
  TeacherAuthStatus,
} from '../../src/service/api/applications.ts'
import type { Db } from '../db.ts'
import { ApiError, type Call } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { findBook } from './books.ts'
import { useSmsCode } from './codes.ts'
import { now } from './dates.ts'
import { findByPhone, register } from './people.ts'

const findLatest = ({ applications }: Db, { id }: Account) => applications.find(({ userId }) => userId === id)

/** Where a teacher's certification stands. Only what was turned down, or never handed in, can be handed in anew. */
export function getAuthStatus(db: Db, user: Account): TeacherAuthStatus {
  const latest = findLatest(db, user)
  if (user.isConfirmed) return { isConfirmed: true, applyStatus: '已通过' }
  if (!latest) return { isConfirmed: false, applyStatus: '未申请' }
  if (!latest.isChecked) return { isConfirmed: false, applyStatus: '处理中' }
  return {
    isConfirmed: false,
    applyStatus: '未通过',
    auth: latest,
    disagreeComment: latest.disagreeComment,
  }
}

const needed = {
  name: '姓名',
  school: '学校',
  faculty: '院系',
  province: '省份/直辖市',
  city: '城市',
  address: '地址',
  certificate: '工作证件',
} as const

/** Refuses what can't be judged. */
function checkRequest(request: Partial<CertificationRequest>) {
  const missing = Object.entries(needed).find(([name]) => !request[name as keyof typeof needed])
  if (missing) throw new ApiError(400, `请填写${missing[1]}`)
  if (!/^1\d{10}$/.test(request.phoneNumber ?? '')) throw new ApiError(400, '请输入正确的手机号')
  if (!request.courses?.length) throw new ApiError(400, '至少填写一项课程')
}

/** Refuses whoever can't be certified, or is already on the way to it. */
function checkApplicant(db: Db, user: Account) {
  if (user.userType !== 'teacher') throw new ApiError(400, '仅教师可以申请。')
  const { applyStatus } = getAuthStatus(db, user)
  if (applyStatus === '处理中') throw new ApiError(400, '您的认证申请正在审核中！')
  if (applyStatus === '已通过') throw new ApiError(400, '您已经是认证教师，无需申请。')
}

/**
 * Who hands in an application that can be judged. A guest proves a phone number by an SMS code, which finds or makes
 * the account; it is used up only when all else is right.
 */
export function findApplicant({ db, visitor }: Call, request: Partial<CertificationRequest>) {
  const { phoneNumber = '', smsCode, name } = request
  if (!visitor && !smsCode) throw new ApiError(401, '请先登录')
  checkRequest(request)
  const account = visitor ?? findByPhone(db, phoneNumber)
  if (account) checkApplicant(db, account)
  if (!visitor) useSmsCode(db, phoneNumber, smsCode!)
  return account ?? register(db, 'teacher', { phoneNumber, nickName: name })
}

/** Puts a teacher's application on top of the reviewers' queue. */
export function addApplication(db: Db, user: Account, request: CertificationRequest) {
  const school = db.schools.find(({ name }) => name === request.school)
  const findPress = (id: unknown) => db.presses.find(press => press.id === Number(id))?.name ?? ''
  db.applications.unshift({
    ...request,
    id: ++db.lastId,
    userId: user.id,
    applyDate: now(),
    zipcode: request.zipcode ?? '',
    schoolId: school?.id,
    schoolOk: !!school,
    categories: nameCategories(db, request.categoryIds),
    tenantName: findPress(request.tenantId) || '主站',
    intentionTenantNames: (request.tenantIds ?? []).map(findPress),
    approved: false,
    isChecked: false,
  })
}

function nameCategories({ categories }: Db, categoryIds: string) {
  const [parentId, childId] = categoryIds.split(',').map(Number)
  const parent = categories.find(({ id }) => id === parentId)
  const child = parent?.children?.find(({ id }) => id === childId)
  return [parent, child].flatMap(node => node?.name ?? [])
}

const findBookApplication = ({ bookApplications }: Db, user: Account | undefined, bookId: number) =>
  bookApplications.find(one => one.userId === user?.id && one.bookId === bookId)

/** Refuses an application for a book that is open or granted already. */
export function checkBookApplication(db: Db, user: Account | undefined, bookId: number, memo: string) {
  const present = findBookApplication(db, user, bookId)
  if (present?.status === '未处理') throw new ApiError(400, '您的教材申请正在处理中！')
  if (present?.status === '已通过') throw new ApiError(400, '您的教材申请已通过！')
  if (!memo) throw new ApiError(400, '请选择申请理由')
}

/** So long the publisher thinks about an application for a book. */
const DECISION_MS = 60_000

/** Asks for a teacher's copy of a book; the publisher decides. */
export function applyForBook(db: Db, user: Account, bookId: number, memo: string) {
  checkBookApplication(db, user, bookId, memo)
  db.bookApplications.unshift({
    id: ++db.lastId,
    userId: user.id,
    bookId,
    status: '未处理',
    createTime: now(),
    grantedAt: Date.now() + DECISION_MS,
    memo,
  })
}

/** No screen of the platform decides about these. */
export function approveBookApplications({ bookApplications }: Db) {
  for (const application of bookApplications)
    if (application.status === '未处理' && application.grantedAt && application.grantedAt < Date.now())
      application.status = '已通过'
}

export function findInvite({ bookInvites }: Db, code?: string) {
  const invite = bookInvites.find(one => one.code === code)
  if (!invite) throw new ApiError(400, '邀请码无效')
  return invite
}

/** The book that an invitation is for, and how far the visitor is with it. */
export function describeInvite(db: Db, code: string | undefined, visitor?: Account): BookInviteInfo {
  const { id, name, isbn } = findBook(db, findInvite(db, code).bookId)
  const application = findBookApplication(db, visitor, id)
  return {
    bookId: id,
    bookName: name,
    bookIsbn: isbn,
    isTeacherAuth: !!visitor?.isConfirmed,
    hasAppliedBook: !!application,
    bookApplyStatus: application?.status,
    bookApplyDisagreeComment: application?.feedback,
    authStatus: visitor && getAuthStatus(db, visitor),
  }
}
