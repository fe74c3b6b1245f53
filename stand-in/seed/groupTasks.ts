import type { GroupFile } from '../../src/service/api/teamTasks.ts'
import { toTimeText } from '../model/dates.ts'
import { inventSheet, type Sheet } from './answerSheets.ts'
import { seedClasses, type Room } from './classes.ts'
import type { StoredPaper } from './papers/readPapers.ts'

/** What a group has handed in for one task. The answers of a paper are in its sheet. */
export interface GroupAnswer {
  state: '待批阅' | '已批阅' | '待重做'
  submittedById: number
  submitTime: string
  content: string
  files: GroupFile[]
  score?: number
  comment?: string
  /** Why it was last sent back, how often, and until when it may be done again. */
  reason?: string
  rejectedCount: number
  endTime?: string
}

/** A group of a class, as it was when the task began. */
export interface ActivityGroup {
  id: number
  roomId: number
  name: string
  /** The first one leads. */
  memberIds: number[]
  answer?: GroupAnswer
}

/** Task | paper | what it asks | where each group of class 201 stands; 林小满 is in the first one. */
const plan = `
分组画出栈与队列的应用 | | 每组找一个生活中的例子，画出入栈、出栈或排队的过程，并写明谁是栈顶或队头。 | 待重做 待批阅 已批阅
为校园食堂设计排队系统 | | 观察午饭时间的食堂，说明用几条队列、怎样叫号，画一张示意图。 | - 待批阅 -
用栈模拟浏览器的前进与后退 | | 画出两个栈在“打开、后退、前进”时的变化，并写出关键代码。 | 待批阅 - -
整理第二章的易错题 | | 每人找两道错题，写清错在哪里，全组合成一份。 | 已批阅 已批阅 -
分组练习：二叉树 | 454003 | 讨论后由一人提交。 | - 待批阅 -
分组练习：栈与队列 | 832726 | 讨论后由一人提交。 | 已批阅 待批阅 -`

const HOUR = 3_600_000
const NAMES = ['第一小组', '第二小组', '第三小组']
export const drawing = {
  id: 2,
  name: '示意图.jpg',
  fileKey: 'video/stack.jpg',
  fileExt: '.jpg',
  fileSize: 7790,
}
export const report = {
  id: 3,
  name: '设计说明.pdf',
  fileKey: 'doc/complexity.pdf',
  fileExt: '.pdf',
  fileSize: 227_824,
}

function splitClass({ id: roomId, studentIds }: Room): ActivityGroup[] {
  const size = Math.ceil(studentIds.length / NAMES.length)
  return NAMES.map((name, index) => {
    const [first = 0, second = 0, ...others] = studentIds.slice(index * size, (index + 1) * size)
    return { id: roomId * 10 + index + 1, roomId, name, memberIds: [second, first, ...others] }
  })
}

function makeAnswer(state: string, { memberIds }: ActivityGroup, begin: number, isPaper: boolean) {
  if (state === '-') return
  const answer: GroupAnswer = {
    state: state as GroupAnswer['state'],
    submittedById: memberIds[0]!,
    submitTime: toTimeText(Math.min(begin + 20 * HOUR, Date.now() - HOUR)),
    content: isPaper
      ? ''
      : '用两个栈实现：一个记录后退，一个记录前进。\n打开新页面时压入后退栈，并清空前进栈。',
    files: isPaper ? [] : [drawing, report],
    rejectedCount: 0,
  }
  if (state === '已批阅') Object.assign(answer, { score: 92, comment: '思路清楚，图也画得准确。' })
  if (state === '待重做')
    Object.assign(answer, {
      rejectedCount: 1,
      reason: '示意图只画了后退，补上前进时两个栈的变化。',
      endTime: toTimeText(Date.now() + 72 * HOUR),
    })
  return answer
}

/** What a group task of this name asks, and how far the groups are. */
export function planGroupTask(taskName: string, roomIds: number[], begin: number) {
  const line = plan.split('\n').find(text => text.startsWith(`${taskName} |`))
  const [, paperId = '', description = '', states = ''] = line?.split('|').map(part => part.trim()) ?? []
  const groups = seedClasses()
    .rooms.filter(({ id }) => roomIds.includes(id))
    .flatMap(splitClass)
  return {
    description,
    paperId: paperId || null,
    groups: groups.map((group, index) => ({
      ...group,
      answer: makeAnswer(states.split(' ')[index] ?? '-', group, begin, !!paperId),
    })),
  }
}

/** The answer sheets of groups that have handed in a paper. */
export const inventGroupSheets = (
  activities: { id: number; paperId?: string | null; groups?: ActivityGroup[] }[],
  findPaper: (id: string) => StoredPaper,
): Sheet[] =>
  activities.flatMap(({ id: activityId, paperId, groups = [] }) =>
    groups.flatMap(({ id: groupId, answer }) => {
      if (!paperId || !answer) return []
      const { submittedById: userId, submitTime: completeTime, state, score } = answer
      const review = state === '已批阅' ? 'reviewed' : undefined
      const sheet = inventSheet(findPaper(paperId), { userId, completeTime, review, score }, true)
      return { ...sheet, id: activityId * 100_000 + groupId, activityId, groupId, marks: {} }
    }),
  )
