/*
 * Turns the states of applications and work orders into a label and a style class, and lists which
 * fields of a record are shown, in which order and under which words. Both lookups fall back on
 * one shared entry, so a state that their tables lack still gives something to show. The row keys
 * are typed by the records' own fields, so a field renamed there no longer compiles here.
 */
import type { ApplicationItem, ReviewItem, TeacherApplication } from '@/service/api/reviews'

/** A row of a card: the record's field, and what stands before it. */
type Rows<Item> = { key: keyof Item & string; label: string }[]

export interface StatusDisplay {
  label: string
  class: 'status-pending' | 'status-approved' | 'status-rejected' | 'status-processed' | 'status-default'
}

const UNKNOWN: StatusDisplay = { label: '未知', class: 'status-default' }

/**
 * The one label that departs from its key is that of 未处理, which reviewers read as 待处理.
 */
const APPLICATION_STATES: Record<string, StatusDisplay> = {
  已处理: { label: '已处理', class: 'status-processed' },
  未处理: { label: '待处理', class: 'status-pending' },
  已通过: { label: '已通过', class: 'status-approved' },
  已拒绝: { label: '已拒绝', class: 'status-rejected' },
}
/**
 * Keyed by number: indexing turns 2 into "2". States 2 and 3 share a class, so only their labels
 * tell them apart.
 */
const WORK_ORDER_STATES: Record<string, StatusDisplay> = {
  0: { label: '进行中', class: 'status-pending' },
  1: { label: '已通过', class: 'status-approved' },
  2: { label: '未通过', class: 'status-rejected' },
  3: { label: '待提交', class: 'status-rejected' },
}

/**
 * An empty or new status finds no entry and gives 未知 instead of undefined.
 */
export const showApplicationState = (status: string) => APPLICATION_STATES[status] ?? UNKNOWN
export const showWorkOrderState = (status: number) => WORK_ORDER_STATES[status] ?? UNKNOWN

export const applicationRows: Rows<ApplicationItem> = [
  { key: 'userNickName', label: '用户名' },
  { key: 'name', label: '姓名' },
  { key: 'school', label: '院校' },
]

export const workOrderRows: Rows<ReviewItem> = [
  { key: 'objectName', label: '书名' },
  { key: 'objectIsbn', label: '书号' },
  { key: 'objectOrganizationName', label: '合作院校' },
  { key: 'submitterNickName', label: '提交人' },
  { key: 'reviewerNickName', label: '审核人' },
]

/** What reviewers read of an applicant. Photo, school, phone number, courses and remark are shown in their own ways. */
export const applicantRows: Rows<TeacherApplication> = [
  { key: 'name', label: '姓名' },
  { key: 'phoneNumber', label: '手机号' },
  { key: 'email', label: '邮箱' },
  { key: 'school', label: '学校' },
  { key: 'faculty', label: '院系' },
  { key: 'province', label: '省份/直辖市' },
  { key: 'city', label: '城市' },
  { key: 'address', label: '地址' },
  { key: 'zipcode', label: '邮编' },
  { key: 'specialty', label: '专业' },
  { key: 'domain', label: '领域' },
  { key: 'hierarchy', label: '层次' },
  { key: 'categories', label: '类别' },
  { key: 'title', label: '职务' },
  { key: 'duty', label: '职称' },
  { key: 'courses', label: '课程' },
  { key: 'tenantName', label: '来源' },
  { key: 'intentionTenantNames', label: '意向出版社' },
  { key: 'remark', label: '备注' },
]
