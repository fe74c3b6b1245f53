import type { ApplyStatus, BookSummary, CategoryNode } from '../../src/service/api/bookstore.ts'
import { hoursAgo } from '../model/dates.ts'
import { storeBooks } from './books/storeBooks.ts'

export interface Press {
  id: number
  name: string
  /** Its group of digits in every ISBN. */
  isbnGroup: number
  /** Which of the application's icons stands in its badge. */
  icon: string
}

export interface Book extends BookSummary {
  /** The name as it stands on the cover. */
  coverLines: string[]
  /** The publisher; for a college's own book the college. */
  pressId: number
  /** A subject of the third level. */
  categoryId: number
  /** The first of the month, "2026-02-01T00:00:00". */
  publishDate: string
}

/** A college that works with the platform, and the subjects for which it uses the platform's books. */
export interface Organization {
  id: number
  name: string
  categoryIds: number[]
}

/** A college with a site of its own. */
interface CollegeShelf {
  tenantId: number
  majors: { name: string; cateIds: number[] }[]
  /** The books that it recommends; it teaches with those of its majors and its own. */
  pinned: number[]
}

/** A block of books on the start page ("single"), or a tab of its last block ("cluster"). */
export interface HomeGroup {
  id: number
  name: string
  showType: 'single' | 'cluster'
  bookIds: number[]
}

/** A mark that somebody put on a book. */
export interface BookMark {
  userId: number
  bookId: number
}

/** A teacher's application for a copy of his own. */
interface BookApplication extends BookMark {
  id: number
  status: ApplyStatus
  createTime: string
  /** When the publisher grants it, in milliseconds since 1970. */
  grantedAt?: number
  /** Why the teacher wants the book. */
  memo?: string
  /** Why it was refused. */
  feedback?: string
}

const presses: Press[] = [
  { id: 1, name: '云禾出版社', isbnGroup: 5601, icon: 'r-text' },
  { id: 2, name: '知行教育出版社', isbnGroup: 5417, icon: 'stack' },
  { id: 3, name: '工匠出版社', isbnGroup: 6023, icon: 'setting' },
  { id: 4, name: '青囊医学出版社', isbnGroup: 5988, icon: 'plus' },
  { id: 5, name: '远帆出版社', isbnGroup: 5732, icon: 'nav' },
  { id: 6, name: '启明出版社', isbnGroup: 6309, icon: 'discuss-num' },
]

/** Own books of the colleges in seed/tenants.ts. */
const colleges = { 江南艺术学院: 101, 滨海理工学院: 102 } as Record<string, number>

function makeIsbn(isbnGroup: number, bookId: number) {
  const serial = String((bookId * 613 + 2417) % 10_000).padStart(4, '0')
  const digits = `9787${isbnGroup}${serial}`
  const sum = [...digits].reduce((total, digit, n) => total + Number(digit) * (n % 2 ? 3 : 1), 0)
  return `978-7-${isbnGroup}-${serial}-${(10 - (sum % 10)) % 10}`
}

function readStoreBooks() {
  const categories: CategoryNode[] = []
  const books: Book[] = []
  const now = new Date()
  let categoryId = 0
  /** Adds the subject where it is new. A child's id begins with its parent's. */
  const openCategory = (path: string) => {
    let siblings = categories
    categoryId = 0
    for (const name of path.split(' > ')) {
      let node = siblings.find(known => known.name === name)
      if (!node) siblings.push((node = { id: categoryId * 10 + siblings.length + 1, name, children: [] }))
      categoryId = node.id
      siblings = node.children!
    }
  }
  for (const line of storeBooks.trim().split('\n')) {
    if (line.startsWith('# ')) {
      openCategory(line.slice(2))
      continue
    }
    const [id, title, author, publisher, age, learners] = line.split(' | ') as [string, ...string[]]
    const press = presses.find(({ name }) => name.startsWith(publisher!))
    const month = new Date(Date.UTC(now.getFullYear(), now.getMonth() - Number(age), 1))
    books.push({
      id: Number(id),
      name: title!.replace('/', ''),
      coverLines: title!.split('/'),
      author: author!.replace(' ', '　'),
      isbn: makeIsbn(press?.isbnGroup ?? 7810, Number(id)),
      coverKey: `cover/${id}.svg`,
      studyNum: Number(learners),
      pressId: press?.id ?? colleges[publisher!]!,
      categoryId,
      publishDate: `${month.toISOString().slice(0, 10)}T00:00:00`,
    })
  }
  return { categories, books }
}

const recommended: Record<string, number[]> = {
  编辑推荐: [12, 11, 13, 14, 15, 26, 33],
  新能源汽车专业群: [40, 41, 42, 43, 44, 45, 50],
  护理与健康专业群: [52, 53, 54, 55, 56, 57, 58, 60],
}
const clusters: Record<string, number[]> = {
  信息技术: [26, 34, 25, 35, 27, 36],
  装备制造: [49, 47, 46, 50, 39, 51],
  医药卫生: [52, 53, 60, 58, 54, 59],
  财经商贸: [64, 62, 65, 61, 66, 63],
  教育艺术: [67, 14, 69, 32, 68, 31],
}

/** Name and subjects of the partner colleges. */
const organizations = `
江南艺术学院 | 艺术学 教育与体育
滨海理工学院 | 工学 装备制造 电子与信息
云岭职业技术学院 | 装备制造 旅游
松江医药高等专科学校 | 医药卫生
青川师范学院 | 理学 教育与体育
临港汽车职业学院 | 汽车制造类 自动化类
南屏信息职业学院 | 电子与信息 财经商贸
白鹭商贸职业学院 | 财经商贸
东篱旅游职业学院 | 旅游 旅游服务
镜湖大学 | 理学 工学
望海护理学校 | 护理类
长亭科技学院 | 工学 电子与信息
石桥中等专业学校 | 信息技术 加工制造
北辰航空职业学院 | 航空装备类 机械设计制造类
知春幼儿师范学校 | 教育类 音乐与舞蹈学类
稻香职业中学 | 旅游服务 信息技术
飞云理工大学 | 理学 计算机类 电子信息类
梅坞设计学院 | 设计学类
`

export function seedBookstore() {
  const { categories, books } = readStoreBooks()
  const all = categories.flatMap(layer => [
    layer,
    ...layer.children!.flatMap(category => [category, ...category.children!]),
  ])
  const findIds = (names: string) =>
    names.split(' ').flatMap(name => all.filter(node => node.name === name).map(node => node.id))
  const collegeShelves: CollegeShelf[] = [
    {
      tenantId: 101,
      majors: [
        { name: '音乐学', cateIds: findIds('音乐与舞蹈学类') },
        { name: '视觉传达设计', cateIds: findIds('设计学类') },
        { name: '学前教育', cateIds: findIds('教育类') },
      ],
      pinned: [14, 31, 32, 33, 69, 77],
    },
    {
      tenantId: 102,
      majors: [
        { name: '软件工程', cateIds: findIds('计算机类') },
        { name: '电子信息工程', cateIds: findIds('电子信息类') },
        { name: '智能制造', cateIds: findIds('自动化类 机械设计制造类') },
        { name: '公共基础', cateIds: findIds('数学类 化学类') },
      ],
      pinned: [12, 11, 13, 26, 49, 29],
    },
  ]
  const today = new Date().toISOString()
  const newest = books
    .filter(({ pressId, publishDate }) => pressId < 100 && publishDate < today)
    .sort((a, b) => b.publishDate.localeCompare(a.publishDate))
    .slice(0, 24)
    .map(({ id }) => id)
  const toGroups = (showType: HomeGroup['showType'], named: Record<string, number[]>) =>
    Object.entries(named).map(([name, bookIds]) => ({ name, showType, bookIds }))
  const homeGroups: HomeGroup[] = [
    ...toGroups('single', { ...recommended, 新书上架: newest }),
    ...toGroups('cluster', clusters),
  ].map((group, index) => ({ id: index + 1, ...group }))
  return {
    presses: structuredClone(presses),
    categories,
    books,
    homeGroups,
    organizations: organizations
      .trim()
      .split('\n')
      .map((line, index): Organization => {
        const [name, subjects] = line.split(' | ') as [string, string]
        return { id: index + 1, name, categoryIds: findIds(subjects) }
      }),
    collegeShelves,
    /** The newest first. */
    bookFavs: [
      { userId: 5, bookId: 12 },
      { userId: 5, bookId: 14 },
    ] as BookMark[],
    bookVotes: [{ userId: 5, bookId: 12 }] as BookMark[],
    /** Teachers' applications for a copy; the newest first. */
    bookApplications: [
      { id: 4, userId: 7, bookId: 24, status: '未处理', createTime: hoursAgo(20) },
      {
        id: 3,
        userId: 7,
        bookId: 26,
        status: '未通过',
        createTime: hoursAgo(24 * 12),
        feedback: '申请理由与所授课程不符，请补充本学期的开课信息后重新申请。',
      },
      { id: 2, userId: 7, bookId: 12, status: '已通过', createTime: hoursAgo(24 * 200) },
      { id: 1, userId: 7, bookId: 27, status: '已过期', createTime: hoursAgo(24 * 560) },
    ] as BookApplication[],
    /** Books that people may try out, and as what. */
    demoRoles: { 13: 'teacher', 14: 'student' } as Record<number, 'student' | 'teacher'>,
  }
}
