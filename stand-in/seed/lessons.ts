import { toTimeText } from '../model/dates.ts'
import { seedClasses } from './classes.ts'

/** Slides for a lesson about one article, or a folder of them. */
export interface Courseware {
  id: number
  bookId: number
  name: string
  lastUpdateTime: string
  isFolder?: boolean
  /** The folder that it lies in. */
  parentId?: number
  articleId?: number
  /** The heading that it is about, and its name: plain, or as JSON with HTML. */
  blockId?: string
  blockName?: string
  /** Students can see it. */
  isPublished: boolean
}

/** A courseware held with one or more classes. */
export interface Lesson {
  id: number
  coursewareId: number
  bookId: number
  semesterId: number
  teacherId: number
  roomIds: number[]
  name: string
  startTime: string
  /** Once somebody has ended it. */
  endTime?: string
  /** The last sign of life from the teacher's phone or the screen in front of the class. */
  lastSignTime: string
  /** Who was there. */
  studentIds: number[]
}

/** Article | name of the slides | the folder that they lie in. The last one is that folder. */
const decks = `
1221 | 顺序表：一格一格地放
1222 | 单链表：先连后断
1231 | 栈：后进先出
1232 | 队列：先来先服务
1241 | 二叉树的形状
1231 | 习题讲评：括号匹配 | 7
| 习题讲评`

/** What some of them are about, by the number of the courseware. */
const headings: Record<number, Pick<Courseware, 'blockId' | 'blockName'>> = {
  3: { blockId: 'b3e6z', blockName: '3.1　栈的定义与基本操作' },
  5: {
    blockId: 'bl7zy',
    blockName: JSON.stringify({
      name: '4.1　二叉树：最多 <span class="math-tex math-inline">$2^h-1$</span> 个结点',
      version: 2,
    }),
  },
}

/** Courseware | classes | days ago | time of day | minutes. */
const plan = `
1 | 201 | 21 | 08:00 | 90
2 | 201 202 | 14 | 08:00 | 90
3 | 201 | 7 | 10:10 | 45
4 | 201 | 2 | 08:00 | 88
4 | 202 | 1 | 14:00 | 90`

const DAY = 86_400_000

export function seedLessons() {
  const coursewares = decks
    .trim()
    .split('\n')
    .map((line, index): Courseware => {
      const [articleId, name, parentId] = line.split('|').map(part => part.trim()) as [
        string,
        string,
        string?,
      ]
      return {
        id: index + 1,
        bookId: 12,
        name,
        lastUpdateTime: toTimeText(Date.now() - (index + 1) * DAY),
        isPublished: index < 4,
        ...(articleId ? { articleId: Number(articleId) } : { isFolder: true }),
        ...(parentId && { parentId: Number(parentId) }),
        ...headings[index + 1],
      }
    })
  const { rooms } = seedClasses()
  const lessons = plan
    .trim()
    .split('\n')
    .map((line, index): Lesson => {
      type Line = [string, string, string, string, string]
      const [deck, classes, daysAgo, time, minutes] = line.split('|').map(part => part.trim()) as Line
      const courseware = coursewares[Number(deck) - 1]!
      const startTime = `${toTimeText(Date.now() - Number(daysAgo) * DAY).slice(0, 10)}T${time}:00`
      const endTime = toTimeText(Date.parse(startTime) + Number(minutes) * 60_000)
      const roomIds = classes.split(' ').map(Number)
      return {
        id: index + 1,
        coursewareId: courseware.id,
        bookId: 12,
        semesterId: 51,
        teacherId: 7,
        roomIds,
        name: courseware.name,
        startTime,
        endTime,
        lastSignTime: endTime,
        studentIds: rooms
          .filter(({ id }) => roomIds.includes(id))
          .flatMap(({ studentIds }) => studentIds)
          .filter(id => (id + index) % 7), // somebody is always ill
      }
    })
  return { coursewares, lessons }
}
