import { requestAPI } from '../http/requestAPI'
import type { TokenRecord } from './account'
import type { ApplyStatus } from './bookstore'
import type { Id } from '../http/apiTypes'

/** Where the certification of a teacher stands; nothing is known of a guest. */
export type CertificationStatus = '未申请' | '处理中' | '已通过' | '未通过'

/** What teachers tell of themselves to be certified. */
export interface CertificationRequest {
  name: string
  phoneNumber: string
  email: string
  school: string
  faculty: string
  title: string
  duty: string
  /** A category and one below it, joined by ","; "" for a major that the platform doesn't list. */
  categoryIds: string
  hierarchy: string
  domain: string
  specialty: string
  province: string
  city: string
  address: string
  zipcode: string | null
  courses: { name: string; students: number }[]
  /** File key of the photo that proves it. */
  certificate: string
  /** The publisher through whose book the teacher came here. */
  tenantId: Id
  bookId?: Id
  /** The publishers whose books the teacher wants. */
  tenantIds?: Id[]
  exclusiveLinkId?: Id
  /** Proves the phone number of a guest, who is signed in by it. */
  smsCode?: string
  useToken?: boolean
}

export interface TeacherAuthStatus {
  isConfirmed: boolean | 1
  applyStatus: CertificationStatus
  /** What was handed in last. */
  auth?: Partial<CertificationRequest>
  /** Why it was turned down. */
  disagreeComment?: string
}

export const getTeacherAuthStatus = () => requestAPI.get<TeacherAuthStatus>('/teacher/authstatus')

/** The publishers that a teacher can choose from. */
export const getTeacherPresses = () => requestAPI.get('/teacher/presses')

/** Applies for a teacher's copy of a book. */
export const applyTeacherBook = (body: { bookId: Id; memo: string }) =>
  requestAPI.post('/teacher/applybook', body)

/** Applies for certification, with or without an exclusive link. */
export const authTeacherExclusiveLink = (body: CertificationRequest) =>
  requestAPI.post<Partial<TokenRecord>>('/teacher/exclusivelinkauth', body)

/** The school that an exclusive link was made for. */
export const getTeacherExclusiveLinkInfo = (code: string) =>
  requestAPI.get<{ id: number; school?: string; faculty?: string }>(
    `/teacher/exclusivelinkinfo/${encodeURIComponent(code)}`,
  )

/** The book that a teacher is invited to, and what has become of the caller's applications. */
export interface BookInviteInfo {
  bookId: number
  bookName: string
  bookIsbn?: string
  isTeacherAuth: boolean
  hasAppliedBook: boolean
  bookApplyStatus?: ApplyStatus
  bookApplyDisagreeComment?: string
  authStatus?: Partial<Pick<TeacherAuthStatus, 'applyStatus' | 'auth' | 'disagreeComment'>>
}

export const getTeacherBookInviteInfo = (code: string) =>
  requestAPI.get<BookInviteInfo>(`/teacher/bookinviteinfo/${encodeURIComponent(code)}`)

/** Applies for the book of an invitation, together with the certification where that is missing. */
export const applyTeacherBookInvite = (
  body: { inviteQrKey: string; memo: string } & Partial<CertificationRequest>,
) => requestAPI.post<Partial<TokenRecord>>('/teacher/bookinviteapply', body)
