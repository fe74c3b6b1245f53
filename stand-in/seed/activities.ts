import type { QuestionRecord, QuizContent } from '../../src/service/api/activityRecords.ts'
import type { GroupTaskForm } from '../../src/service/api/teamTasks.ts'
import { hash } from '../drawings/svg.ts'
import type { Attendance } from '../model/attendance.ts'
import { toTimeText } from '../model/dates.ts'
import { seedClasses } from './classes.ts'
import { planGroupTask, type ActivityGroup } from './groupTasks.ts'
import { seedLessons } from './lessons.ts'

/** What classes do together: started from the teaching tools, or from a slide in a lesson. */
export interface Activity
  extends QuizContent, Pick<GroupTaskForm, 'teamTaskType' | 'fromType' | 'groupingType' | 'groupsPerRoom'> {
  id: number
  /** The lesson whose slide it belongs to. */
  lessonId?: number
  type: 'question' | 'vote' | 'exam' | 'post' | 'code' | 'teamTask' | 'rollCall' | 'attendance'
  bookId: number
  semesterId: number
  roomIds: number[]
  /** Who made it. */
  userId: number
  createTime: string
  /** Drafts have none. */
  startTime?: string
  /** When it is over. Without it, it runs until somebody ends it. */
  endTime?: string
  sampleId?: number
  postId?: number
  answers: ActivityAnswer[]
  /** Whom a roll-call has called, in order. */
  calls?: { userId: number; method: 'random' | 'designated' }[]
  /** Of a group task. */
  groups?: ActivityGroup[]
}

interface ActivityAnswer {
  userId: number
  /** Letters of the chosen options. */
  answer: string
  time: string
}

export type Question = QuestionRecord & { questionId: number; chapter: string }

/** Number | chapter | question | options, the right ones with "*". */
const questions = `
1 | 2.1 | 在长度为 <i>n</i> 的顺序表的表头插入一个元素，需要移动多少个元素？ | 1个 | <i>n</i>/2个 | *<i>n</i>个 | 不用移动
2 | 2.2 | 单链表中，已知指针指向待删结点的前一个结点，删除该结点的时间复杂度是？ | *O(1) | O(log <i>n</i>) | O(<i>n</i>) | O(<i>n</i>²)
3 | 3.1 | 元素按A、B、C的次序入栈，下列哪些出栈次序是可能的？ | *A、B、C | *B、C、A | C、A、B | *C、B、A
4 | 3.2 | 循环队列用“少用一个位置”的办法区分队空和队满，容量为8的数组最多放几个元素？ | 6 | *7 | 8 | 9
5 | 4.1 | 深度为4的二叉树最多有多少个结点？ | 8 | *15 | 16 | 31`

function readQuestion(line: string): Question {
  const [id, chapter, title, ...texts] = line.split('|').map(part => part.trim()) as [string, string, string]
  const options = (texts as string[]).map((text, index) => ({
    id: Number(id) * 10 + index,
    code: 'ABCD'[index]!,
    content: { html: `<p>${text.replace('*', '')}</p>` },
    isRight: text.startsWith('*'),
  }))
  return {
    questionId: Number(id),
    chapter,
    questionType: options.filter(({ isRight }) => isRight).length > 1 ? '多选题' : '单选题',
    title: { html: `<p>${title}</p>` },
    options,
  }
}
const seedQuestions = () => questions.trim().split('\n').map(readQuestion)

/**
 * What 王老师's classes have done: kind | classes | hours since it began ("-" for a draft) | minutes that it takes (none:
 * no limit) | share of the students who have answered | name | of a question its number, of a vote its options.
 */
const toolPlan = `
attendance | 201 202 | 171 | 5 | 95% | 签到 |
question | 201 | 170 | 2 | 90% | 表头插入要移动多少元素 | 1
rollCall | 201 | 170 | 1 | | 点名 | 24 5 28
vote | 201 202 | 146 | 60 | 80% | 实验课改到哪天？ | 周二下午 周四晚上 周六上午
exam | 201 202 | 98 | 40 | 85% | 线性表随堂测验 | 1100003
teamTask | 201 | 75 | 4320 | 60% | 分组画出栈与队列的应用 |
question | 201 | 26 | 5 | 70% | 可能的出栈次序 | 3
vote | 201 202 | 3 | | 40% | 期中考试想开卷还是闭卷？ | 开卷 闭卷 开一半闭一半
question | 201 | 0.2 | 1440 | 20% | 循环队列能放几个元素 | 4
teamTask | 201 202 | 24 | 10080 | 10% | 为校园食堂设计排队系统 |
exam | 202 | - | 20 | | 树的随堂测验 | 454003
vote | 201 | - | 5 | | 下次课先讲图还是先讲查找？ | 图 查找
question | 201 202 | - | 2 | | 满二叉树的结点数 | 5
teamTask | 201 | 50 | 10080 | | 用栈模拟浏览器的前进与后退 |
teamTask | 201 | 320 | 7200 | | 整理第二章的易错题 |
teamTask | 201 | 5 | 10080 | | 分组练习：二叉树 |
teamTask | 201 | 200 | 7200 | | 分组练习：栈与队列 |`

/** What happened in the lessons: lesson | kind | minutes after the beginning | seconds | share | name | as above. */
const slidePlan = `
1 | question | 12 | 60 | 90% | 表头插入要移动多少元素 | 1
1 | vote | 30 | 45 | 100% | 这一节听懂了吗？ | 都懂了 懂一半 请再讲一遍
1 | post | 40 | 600 | 50% | 点名册该用顺序表还是单链表？ | 1
2 | question | 15 | 120 | 80% | 删除结点的时间复杂度 | 2
2 | code | 35 | 900 | 60% | 反转单链表 | 4750
3 | question | 20 | 60 | 90% | 可能的出栈次序 | 3
3 | post | 45 | 600 | 40% | 你身边的“后进先出” | 2
4 | exam | 60 | 900 | 90% | 栈与队列小测 | 832726`

const MINUTE = 60_000
const seedRooms = () => seedClasses().rooms

/** What an activity is about, as its kind needs it. */
function readContent(type: Activity['type'], text = ''): Partial<Activity> {
  if (type === 'question') return { questionId: Number(text), allowRevision: false }
  if (type === 'exam') return { paperId: text, description: '无', isObjective: true }
  if (type === 'post') return { postId: Number(text) }
  if (type === 'code') return { sampleId: Number(text) }
  if (type === 'rollCall')
    return { calls: text.split(' ').map(id => ({ userId: Number(id), method: 'random' as const })) }
  if (type !== 'vote') return {}
  const option = text.split(' ').map((content, index) => ({ content, code: 'ABCD'[index]! }))
  return { option, multiple: false, allowRevision: true }
}

/** Invents what a class has answered: different for everybody, the same each time. */
function inventAnswers({ id, type, roomIds, startTime, endTime }: Activity, share: string): ActivityAnswer[] {
  if (!startTime || !['question', 'vote', 'exam', 'post', 'code'].includes(type)) return []
  const begin = Date.parse(startTime)
  const end = Math.min(Date.now(), endTime ? Date.parse(endTime) : Infinity)
  return seedRooms()
    .filter(room => roomIds.includes(room.id))
    .flatMap(({ studentIds }) => studentIds)
    .flatMap(userId => {
      const luck = hash(`${userId}:${id}`) % 100
      if (luck >= parseInt(share)) return []
      const answer = type === 'question' || type === 'vote' ? 'ABC'[luck % 3]! : ''
      return { userId, answer, time: toTimeText(begin + ((end - begin) * (luck + 1)) / 101) }
    })
}

const make = (activity: Activity, share: string): Activity => ({
  ...activity,
  answers: inventAnswers(activity, share),
})

function readTool(line: string, index: number): Activity {
  type Line = [Activity['type'], string, string, string, string, string, string]
  const [type, rooms, hours, minutes, share, name, content] = line.split('|').map(part => part.trim()) as Line
  const begin = Date.now() - (Number(hours) || 0) * 60 * MINUTE
  const isDraft = hours === '-'
  const activity: Activity = {
    id: 500 + index,
    type,
    name,
    bookId: 12,
    semesterId: 51,
    roomIds: rooms.split(' ').map(Number),
    userId: 7,
    createTime: toTimeText(begin - 10 * MINUTE),
    duration: minutes ? Number(minutes) * 60 : null,
    ...(!isDraft && { startTime: toTimeText(begin) }),
    ...(!isDraft && minutes && { endTime: toTimeText(begin + Number(minutes) * MINUTE) }),
    ...readContent(type, content),
    ...(type === 'teamTask' && planGroupTask(name, rooms.split(' ').map(Number), begin)),
    answers: [],
  }
  return make(activity, share)
}

function readSlide(line: string, index: number): Activity {
  type Line = [string, Activity['type'], string, string, string, string, string]
  const [lessonId, type, after, seconds, share, name, content] = line
    .split('|')
    .map(part => part.trim()) as Line
  const lesson = seedLessons().lessons.find(({ id }) => id === Number(lessonId))!
  const begin = Date.parse(lesson.startTime) + Number(after) * MINUTE
  const activity: Activity = {
    id: 700 + index,
    lessonId: lesson.id,
    type,
    name,
    bookId: lesson.bookId,
    semesterId: lesson.semesterId,
    roomIds: lesson.roomIds,
    userId: lesson.teacherId,
    createTime: toTimeText(begin),
    duration: Number(seconds),
    startTime: toTimeText(begin),
    endTime: toTimeText(begin + Number(seconds) * 1000),
    ...readContent(type, content),
    answers: [],
  }
  return make(activity, share)
}

export const seedActivities = () => ({
  questions: seedQuestions(),
  activities: [...toolPlan.trim().split('\n').map(readTool), ...slidePlan.trim().split('\n').map(readSlide)],
  /** How attendances run. Those from before are made up when somebody looks at them. */
  attendances: [] as Attendance[],
})
