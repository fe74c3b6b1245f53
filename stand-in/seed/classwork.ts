import type { ArtifactFile, TaskSettings } from '../../src/service/api/tasks.ts'
import { endOfDay, toTimeText } from '../model/dates.ts'
import { hash } from '../drawings/svg.ts'
import { listTasksOfArticle, type Task } from '../model/tasks.ts'
import { listArticleIds } from './books/readTextbook.ts'
import { seedActivities, type Activity } from './activities.ts'
import { inventSheet, type Sheet } from './answerSheets.ts'
import { seedClasses, type Room } from './classes.ts'
import { seedDiscussions } from './discussions.ts'
import { lookUp } from './findPassage.ts'
import { drawing, inventGroupSheets, report } from './groupTasks.ts'
import { makePaper, type StoredPaper } from './papers/readPapers.ts'
import { inventPrograms } from './programs.ts'
import { seedTasks } from './tasks.ts'

/** How a class gets a task. That stays when the task is withdrawn, which leaves it without a `publishTime`. */
export type Publication = {
  taskId: number
  /** Missing: what the book's author has set, with which new classes begin. */
  roomId?: number
  /** Ahead: the class gets it then. */
  publishTime: string | null
} & Omit<TaskSettings, 'taskId' | 'roomIds' | 'publishTime'>

/** How far a student is with a task, once it has been opened. */
export interface Progress {
  taskId: number
  roomId: number
  userId: number
  /** Of the last time that it was finished or handed in. */
  completeTime?: string
  /** What has become of the work that was handed in. */
  review?: 'unreview' | 'reviewed' | 'reject'
  commentTime?: string
  score?: number
  /** Why it was sent back, how often, and until when it may be done again. */
  reason?: string
  rejectedCount?: number
  endTime?: string
  /** Runs of a program. */
  runs: number
  /** The highest, 0 to 100. */
  videoPercent?: number
  watchedSeconds?: number
  /** When the player last reported. */
  watchTime?: string
}

/**
 * What the classes of book 12 were set: task | classes | days ago | deadline in days from now | share of the students
 * who have done it | how far 林小满 is: finished, a score, something to do again, a paper that was begun, runs of a
 * program, part of a film.
 */
const plan = `
课程大纲（旧版） | 201 202 | 30 | | |
复杂度速查表 | 201 202 | 28 | | 70% | 完成
第一次小测 | 201 202 | 25 | -18 | 90% | 92分
第一章测验 | 201 202 | 25 | 5 | 70% | 重写
实现顺序表的删除操作 | 201 | 24 | -10 | 60% |
2.1课后练习 | 201 202 | 24 | -8 | 80% | 86分
为什么从零开始数数 | 201 | 20 | | 50% |
点名册该用顺序表还是单链表？ | 201 202 | 14 | | |
反转单链表 | 201 202 | 14 | 4 | 50% | 重做
链表画图三步法 | 201 | 14 | | 40% |
实验二：维护点名册 | 201 202 | 10 | 3 | 30% |
阅读：后进先出 | 201 | 7 | | 80% | 完成
你身边的“后进先出” | 201 | 7 | | |
用栈实现括号匹配 | 201 | 6 | 9 | 40% | 3次
顺序栈的入栈与出栈过程演示 | 201 | 5 | | 50% | 40%
3.2课后练习 | 201 | 5 | 6 | 30% |
银行排队模拟 | 201 | 2 | | 20% |
3.4课后练习 | 201 | 2 | 9 | 40% | 暂存
画一棵你的二叉树 | 201 | 2 | 12 | 20% |
在线演示：往树里加一个数 | 201 | 1 | | 30% |
期中考试 | 201 202 | 1 | 8 | |
栈的随堂测验 | 201 202 | 1 | 30 | |
第一次小测（补考） | 201 | 1 | 30 | |
2.1课后练习 | 200 | 180 | -150 | 100% |
反转单链表 | 200 | 170 | -140 | 80% |
3.2课后练习 | 200 | 150 | -120 | 60% |`

const DAY = 86_400_000
const isProgram = ({ taskSubType }: Task) => taskSubType === 'code_program'

/** When a class gets a task and until when. Exams take one afternoon, or can be begun at any time. */
function makePublication(task: Task, roomId: number, daysAgo: string, deadline: string): Publication {
  const day = deadline && endOfDay(Number(deadline)).slice(0, 10)
  return {
    taskId: task.id,
    roomId,
    publishTime: toTimeText(Date.now() - Number(daysAgo) * DAY),
    ...(day && { endTime: `${day}T23:59:59` }),
    ...(task.taskType === 'work' && { answerShow: 1 }),
    ...(task.taskType === 'exam' &&
      (task.examMinutes
        ? { startTime: toTimeText(Date.now() - Number(daysAgo) * DAY) }
        : { startTime: `${day}T14:00:00`, endTime: `${day}T15:40:00` })),
  }
}

/** Reads the plan's last column. */
function readState(
  state: string,
  completeTime: string,
): Omit<Progress, 'taskId' | 'roomId' | 'userId'> | undefined {
  const number = parseInt(state)
  if (state.endsWith('分')) return { completeTime, runs: 0, review: 'reviewed', score: number }
  if (state.endsWith('次')) return { runs: number }
  if (state.endsWith('%')) return { runs: 0, videoPercent: number, watchedSeconds: 12 }
  if (state === '重做')
    return {
      completeTime,
      runs: 7,
      review: 'reject',
      rejectedCount: 1,
      reason: '链表只有一个结点时会出错，请补上这种情况再提交。',
    }
  if (state === '重写')
    return {
      completeTime,
      runs: 0,
      review: 'reject',
      rejectedCount: 1,
      reason: '简答题只写了结论，请补上理由再提交。',
    }
  if (state === '暂存') return { runs: 0 }
  return state ? { completeTime, runs: 0 } : undefined
}

/** What a classmate has made of a task: different for everybody, the same each time. */
function inventState(task: Task, luck: number, completeTime: string): ReturnType<typeof readState> {
  const runs = isProgram(task) ? 1 + (luck % 9) : 0
  if (task.taskType === 'video') return { completeTime, runs, videoPercent: 100, watchedSeconds: 30 }
  if (!isProgram(task) && !['work', 'exam'].includes(task.taskType)) return { completeTime, runs }
  return luck % 3
    ? { completeTime, runs, review: 'reviewed', score: 98 - (luck % 37) }
    : { completeTime, runs, review: 'unreview' }
}

/** How far the students of a class are. */
function makeProgress(task: Task, publication: Publication, room: Room, share: string, own: string) {
  const start = Date.parse((publication.startTime ?? publication.publishTime)!)
  const end = Math.min(Date.now(), publication.endTime ? Date.parse(publication.endTime) : Infinity)
  return room.studentIds.flatMap((userId): Progress | [] => {
    const luck = hash(`${userId}${task.name}`) % 100
    const done = start + ((end - start) * (luck + 1)) / 101
    const completeTime = toTimeText(done)
    const state =
      userId === 5
        ? readState(own, completeTime)
        : luck < parseInt(share) && inventState(task, luck, completeTime)
    if (!state) return []
    const isLookedAt = state.review && state.review !== 'unreview'
    const commentTime = isLookedAt ? toTimeText(Math.min(Date.now(), done + DAY)) : undefined
    return { taskId: task.id, roomId: room.id, userId, ...state, commentTime }
  })
}

/** Reads a line of the plan. */
function setTask(tasks: Task[], rooms: Room[], line: string) {
  type Line = [name: string, roomIds: string, daysAgo: string, deadline: string, share: string, own: string]
  const [name, roomIds, daysAgo, deadline, share, own] = line.split('|').map(part => part.trim()) as Line
  const task = tasks.find(one => one.name === name)
  if (!task) throw new Error(`No task of book 12 is called “${name}”`)
  return rooms
    .filter(({ id }) => roomIds.includes(String(id)))
    .map(room => {
      const publication = makePublication(task, room.id, daysAgo, deadline)
      return { publication, progress: makeProgress(task, publication, room, share, own) }
    })
}

export interface Works {
  taskId: number
  roomId: number
  userId: number
  items: ArtifactFile[][]
}

interface Regrade {
  id: number
  taskId: number
  roomId: number
  userName: string
  /** Milliseconds since 1970. */
  startedAt: number
  totalCount: number
  isDone: boolean
}

interface Lock {
  sheetId: number
  userId: number
  /** Milliseconds since 1970. */
  endsAt: number
}

/** What a class has written in a quiz. Every other sheet has its teacher's points. */
function inventQuizSheets(
  { id: activityId, type, paperId, answers }: Activity,
  findPaper: (id: string) => StoredPaper,
): Sheet[] {
  if (type !== 'exam' || !paperId) return []
  return answers.map(({ userId, time }) => {
    const review = hash(`${userId}${paperId}`) % 2 ? 'reviewed' : undefined
    const sheet = inventSheet(findPaper(paperId), { userId, completeTime: time, review }, false)
    return { ...sheet, id: activityId * 100_000 + userId, activityId }
  })
}

export function seedClasswork() {
  const made = seedTasks()
  const tasks = listArticleIds(12).flatMap(id => listTasksOfArticle(made, { id, bookId: 12, ...lookUp(id) }))
  const { rooms } = seedClasses()
  const work = plan
    .trim()
    .split('\n')
    .flatMap(line => setTask(tasks, rooms, line))
  // who has answered a topic is done with it
  const answers = seedDiscussions().replies.flatMap((reply): Progress | [] => {
    const task = tasks.find(({ postId }) => postId === reply.postId)
    if (!task || !reply.isPrimary) return []
    const { userId, createTime: completeTime } = reply
    return { taskId: task.id, roomId: reply.roomId!, userId, completeTime, runs: 0 }
  })
  const { activities } = seedActivities()
  const findPaper = (id: string) =>
    makePaper(id, tasks.find(({ attributes }) => String(attributes?.resourceid) === id)!.name)
  const progress = [...work.flatMap(one => one.progress), ...answers]
  return {
    publications: work.map(({ publication }): Publication => publication),
    progress,
    sheets: [
      ...progress.flatMap((one): Sheet | [] => {
        const { taskId, roomId, userId } = one
        const { taskType, attributes } = tasks.find(({ id }) => id === taskId)!
        if (taskType !== 'work' && taskType !== 'exam') return []
        const sheet = inventSheet(findPaper(String(attributes!.resourceid)), one, userId === 5)
        return { ...sheet, id: taskId * 1000 + userId, taskId, roomId }
      }),
      ...inventGroupSheets(activities, findPaper),
      ...activities.flatMap(activity => inventQuizSheets(activity, findPaper)),
    ],
    /** Files that students have handed in, by the position of the task's items. */
    works: progress.flatMap(({ taskId, roomId, userId }): Works | [] => {
      const isWork = tasks.find(({ id }) => id === taskId)!.artifacts
      return isWork ? { taskId, roomId, userId, items: [[drawing], [report]] } : []
    }),
    programs: inventPrograms(
      progress,
      taskId => isProgram(tasks.find(({ id }) => id === taskId)!),
      activities,
    ),
    /** Papers that are or were marked anew by machine. */
    regrades: [] as Regrade[],
    /** Classes whose ".dj" files a machine grades just now, until when in ms. */
    djRuns: [] as { taskId: number; roomId: number; endsAt: number }[],
    /** Who grades which sheet just now. */
    gradingLocks: [] as Lock[],
  }
}
