/*
 * Invents the records that reviewers work through: teachers' applications and work orders about
 * books. Both kinds are derived from a position in a list, which decides names, schools, dates and
 * above all the state, so the order of the lists matters as much as their content. `seedReviews`
 * runs the two makers and adds the links, invitations and schools that go with them. Dates count
 * back from the moment of the call.
 */
import type {
  ReviewItem,
  ReviewStatus,
  TeacherApplication,
  WorkOrderDetails,
} from '../../src/service/api/reviews.ts'
import { hoursAgo } from '../model/dates.ts'
import { SCHOOLS } from './places.ts'

/** What a teacher has handed in to be certified. A new try is a new record. */
export type Application = TeacherApplication & {
  /**
   * Identifies one try, not the person, who is in `userId`. The seeded ones run from 500 to 525.
   */
  id: number
  /** A category and one below it, joined by ",". */
  categoryIds?: string
  /** It has been judged, or taken back since. */
  isChecked: boolean
}

export interface WorkOrder extends ReviewItem {
  /**
   * These are also the keys of `WAITING`. `Object.entries` returns them as plain strings, and the
   * cast in `seedReviews` would let a key through that is missing here.
   */
  kind: 'revise' | 'notes' | 'textbook'
  details: Partial<WorkOrderDetails>
}

/**
 * Split at any white space, so the line break separates names too. Blanks just inside the
 * backticks would add an empty name. Put new names in with care: positions 1, 22 and from 23 on
 * have special meanings in `makeApplication`.
 */
const TEACHERS =
  `许静怡 何静 罗思齐 梁雨桐 谢承宇 唐婉清 冯子昂 邓嘉怡 曾立诚 彭若兰 吕明远 苏晚晴 丁浩然 任诗涵
姜维舟 范晓彤 石凯文 廖心怡 邹景行 熊雅琴 金泽宇 陆知夏 郝建国 孔令仪 白子墨 崔念慈`.split(/\s+/)

function makeApplication(name: string, index: number): Application {
  // Position 1 names a school that isn't in the list and has no id, which makes `schoolOk` false.
  // The others take turns: position 22 gets 22 % 7 = 1, the second school. Listed ids start at 1,
  // so none of them counts as false.
  const { id: schoolId, name: school } =
    index === 1 ? { id: undefined, name: '东江信息学院' } : SCHOOLS[index % SCHOOLS.length]!
  // The phone number is built from this id: 14 gives 13800000014, while position 0 gets 900 and so
  // 13900000900.
  const userId = { 何静: 14, 郝建国: 15 }[name] ?? 900 + index // these two have accounts
  // With 26 names, the last three are approved, the one before them is rejected and 22 still wait.
  // Only judged ones get the check fields.
  const isApproved = index >= 23
  const isRejected = index === 22
  return {
    id: 500 + index,
    userId,
    applyDate: hoursAgo(5 * index + 2),
    name,
    phoneNumber: String((userId < 900 ? 13_800_000_000 : 13_900_000_000) + userId),
    email: `teacher${index + 1}@school.test`,
    school,
    schoolId,
    schoolOk: !!schoolId,
    faculty: '信息工程学院',
    specialty: '软件技术',
    domain: '计算机',
    hierarchy: '高职',
    categories: ['电子信息大类', '计算机类'],
    title: '专任教师',
    duty: '讲师',
    province: '江苏省',
    city: '苏州市',
    address: '东江新区学府路88号',
    zipcode: '215000',
    tenantName: '主站',
    intentionTenantNames: ['云禾出版社', '工匠出版社'],
    certificate: 'portrait/wang.svg',
    courses: [
      { name: '数据结构与算法基础', students: 92 },
      { name: '程序设计基础', students: 138 },
    ],
    remark: index % 3 ? '' : '本学期起承担两个班的数据结构课程。',
    approved: isApproved,
    isChecked: isApproved || isRejected,
    disagreeComment: isRejected ? '工作证上的姓名看不清楚，请重新拍摄。' : '',
    ...((isApproved || isRejected) && {
      checkDate: hoursAgo(3 * index),
      checkUserNickName: '赵编辑',
      checkPressName: isApproved ? '云禾出版社' : '',
    }),
  }
}

/**
 * Twelve titles, as many as there are textbook orders (10 + 2), so none repeats within that kind.
 */
const BOOKS =
  `新能源汽车构造与检修 数控加工工艺 护理学基础 建筑识图与构造 会计信息系统应用 电工电子技术 旅游地理 幼儿园教育活动设计
机械制图与计算机绘图实训指导 食品微生物检验 物流管理实务 商务英语听说`.split(/\s+/)

/** How many wait of each kind. One more has passed, and one has failed. */
const WAITING = { revise: 5, notes: 5, textbook: 10 }

function makeWorkOrder(kind: WorkOrder['kind'], index: number, id: number): WorkOrder {
  const objectName = BOOKS[index % BOOKS.length]!
  // True for textbook orders 0, 3, 6 and 9. Order 0 still goes without `objectBudgetDate`, because
  // that also asks for an index other than 0.
  const isByErp = kind === 'textbook' && index % 3 === 0
  // For 'revise', indexes 0 to 4 give 0 (waiting), 5 gives 1 (passed) and 6 gives 2 (failed).
  // `seedReviews` makes exactly two more than wait, so the value never exceeds 2.
  const reviewStatus = Math.max(0, index - WAITING[kind] + 1) as ReviewStatus
  return {
    id,
    kind,
    objectId: 12 + (index % 4),
    objectName,
    objectIsbn: `978-7-5601-${7710 + index}-8`,
    objectOrganizationName: SCHOOLS[index % SCHOOLS.length]!.name,
    objectTenantName: isByErp ? 'Dunmerei出版社' : '云禾出版社',
    objectBookStateName: '上市销售',
    objectPrice: 49.8,
    objectPublishDate: hoursAgo(24 * 90),
    objectBudgetDate: isByErp && index ? hoursAgo(24 * 120) : undefined,
    wordCnt: 320,
    authorMappings: [
      { authorType: 0, authorName: '王远' },
      { authorType: 0, authorName: '李青' },
      { authorType: 4, authorName: '顾晨曦' },
    ],
    submitterNickName: '顾晨曦',
    reviewerNickName: kind === 'notes' && !reviewStatus ? undefined : '赵编辑',
    reviewStatus,
    createTime: hoursAgo(7 * index + 3),
    details: {
      version: 'V2.3',
      chapterCnt: 9,
      articleCnt: 47,
      articleVersionScanDtos: [
        { chapterName: '第二章　动力电池系统', riskWords: '最安全,第一品牌' },
        { chapterName: '第五章　充电系统', riskWords: '国家级,,绝对' },
        { chapterName: '第六章　整车控制', riskWords: ' ' },
      ],
      categories: [
        [{ name: '装备制造大类' }, { name: '汽车制造类' }],
        [{ name: '交通运输大类' }, { name: '道路运输类' }],
      ],
      videoCnt: 86,
      readingCnt: 24,
      fileCnt: 31,
      paperCnt: 18,
      codeCnt: 12,
      reviseReviewType: kind === 'revise' ? index % 4 : undefined,
      memo: '第二版增加动力电池热管理与高压安全两章，更新全部实训视频。',
      fileKey: 'doc/lesson-plan.pdf',
      fileName: '三审三校记录表.pdf',
      ...(reviewStatus && {
        reviewerDepartmentName: '数字出版中心',
        reviewTime: hoursAgo(index),
        reviewComment: reviewStatus === 2 ? '第五章缺少实训视频，请补充后再提交。' : '',
      }),
    },
  }
}

/**
 * Ids start at 1000, 2000 and 3000 in the key order of `WAITING`, so reordering its keys renumbers
 * the work orders. `schools` is the shared array itself, not a copy.
 */
export const seedReviews = () => ({
  /** What teachers scan to be certified for their school, or to apply for a book as well. */
  exclusiveLinks: [{ id: 31, code: 'YZGY2026', school: '云州工业学院', faculty: '机械工程学院' }],
  bookInvites: [{ code: 'SJJG2026', bookId: 25 }],
  schools: SCHOOLS,
  applications: TEACHERS.map(makeApplication),
  workOrders: Object.entries(WAITING).flatMap(([kind, count], place) =>
    Array.from({ length: count + 2 }, (_, index) =>
      makeWorkOrder(kind as WorkOrder['kind'], index, (place + 1) * 1000 + index),
    ),
  ),
})
