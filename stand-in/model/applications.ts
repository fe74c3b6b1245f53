import type { CertificationRequest, TeacherAuthStatus } from '../../src/service/api/applications.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { findBook } from './books.ts'
import { now } from './dates.ts'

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
export function checkRequest(request: Partial<CertificationRequest>) {
  const missing = Object.entries(needed).find(([name]) => !request[name as keyof typeof needed])
  if (missing) throw new ApiError(400, `请填写${missing[1]}`)
  if (!/^1\d{10}$/.test(request.phoneNumber ?? '')) throw new ApiError(400, '请输入正确的手机号')
  if (!request.courses?.length) throw new ApiError(400, '至少填写一项课程')
}

/** Puts a teacher's application on top of the reviewers' queue. */
export function addApplication(db: Db, user: Account, request: CertificationRequest) {
  if (user.userType !== 'teacher') throw new ApiError(400, '仅教师可以申请。')
  const { applyStatus } = getAuthStatus(db, user)
  if (applyStatus === '处理中') throw new ApiError(400, '您的认证申请正在审核中！')
  if (applyStatus === '已通过') throw new ApiError(400, '您已经是认证教师，无需申请。')

  const school = db.schools.find(({ name }) => name === request.school)
  const findPress = (id: unknown) => db.presses.find(press => press.id === Number(id))?.name ?? ''
  db.applications.unshift({
    ...request,
    id: Math.max(...db.applications.map(({ id }) => id)) + 1,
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

/** Asks for a teacher's copy of a book; the publisher decides. */
export function applyForBook(db: Db, user: Account, bookId: unknown, memo: string) {
  if (user.userType !== 'teacher' || !user.isConfirmed) throw new ApiError(400, '仅认证教师可以申请。')
  const { id } = findBook(db, bookId)
  const present = db.bookApplications.find(one => one.userId === user.id && one.bookId === id)
  if (present?.status === '未处理') throw new ApiError(400, '您的教材申请正在处理中！')
  if (present?.status === '已通过') throw new ApiError(400, '您的教材申请已通过！')
  if (!memo) throw new ApiError(400, '请选择申请理由')
  db.bookApplications.unshift({
    id: Math.max(...db.bookApplications.map(one => one.id)) + 1,
    userId: user.id,
    bookId: id,
    status: '未处理',
    createTime: now(),
    memo,
  })
}
