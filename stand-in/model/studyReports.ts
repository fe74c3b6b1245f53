import type { BookReportSummary, MyReportSummary } from '../../src/service/api/personal.ts'
import type { StudyKind, StudyReportData } from '../../src/service/api/studyReports.ts'
import type { Db } from '../db.ts'
import { paged } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'
import { getBookId, listArticles, type Article } from './articles.ts'
import { findBookRole } from './bookRoles.ts'
import { findBook } from './books.ts'
import { findProgress, isDone } from './progress.ts'
import { listStudies } from './shelf.ts'
import { findPublication, isPublished, listTasksOfArticle, type Task } from './tasks.ts'

const kinds: StudyKind[] = ['text', 'video', 'file', 'code', 'post', 'work', 'exam']
const categories = { fromBook: '教材内容', fromAuthor: '编者任务', fromTeacher: '教师任务' }

const toPercent = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)
const getMean = (values: number[]) =>
  values.length ? Math.round((10 * values.reduce((sum, value) => sum + value, 0)) / values.length) / 10 : 0

/** Whether a task is in the list that a class was set, and done by the student. */
interface SetTask {
  task: Task
  isDone: boolean
  score?: number
}

const countKinds = (tasks: SetTask[]) =>
  Object.fromEntries(
    kinds.flatMap(kind => {
      const own = tasks.filter(({ task }) => task.taskType === kind)
      return [
        [`${kind}Count`, own.filter(one => one.isDone).length],
        [`${kind}Sum`, own.length],
      ]
    }),
  ) as Record<`${StudyKind}${'Count' | 'Sum'}`, number>

const countDone = (tasks: SetTask[]) => tasks.filter(one => one.isDone).length

function listSetTasks(db: Db, article: Article, student: Account, room?: Room): SetTask[] {
  if (!room) return []
  return listTasksOfArticle(db, article)
    .filter(({ id }) => isPublished(findPublication(db, id, room.id)))
    .map(task => {
      const progress = findProgress(db, task.id, student.id)
      return { task, isDone: isDone(progress), score: progress?.score }
    })
}

const findPercent = ({ readings }: Db, articleId: number, userId: number) =>
  readings.find(one => one.userId === userId && one.articleId === articleId)?.percent ?? 0

const countNotes = ({ notes }: Db, userId: number, isWanted: (articleId: number) => boolean) =>
  notes.filter(note => note.userId === userId && note.body && isWanted(note.articleId)).length

/** How far a student has come in a book, of its tasks with those that the class was set. */
export function reportStudy(
  db: Db,
  { bookId, student, room = findBookRole(db, bookId, student).room }: ReportSubject,
  by: 'task' | 'chapter',
): StudyReportData {
  const book = findBook(db, bookId)
  const chapters = listArticles(db, book).map(article => ({
    article,
    tasks: listSetTasks(db, article, student, room),
    percent: findPercent(db, article.id, student.id),
  }))
  const tasks = chapters.flatMap(chapter => chapter.tasks)
  const getScore = (kind: StudyKind) =>
    getMean(tasks.flatMap(({ task, score }) => (task.taskType === kind && score !== undefined ? score : [])))
  const readingProgress = Math.round(getMean(chapters.map(({ percent }) => percent)))
  const scores = { workScore: getScore('work'), examScore: getScore('exam') }
  return {
    bookName: book.name,
    bookCoverKey: book.coverKey,
    studentAvatarImageKey: student.avatarImageKey,
    studentNickName: student.nickName,
    studentSchoolNo: student.schoolNo ?? String(20_260_000 + student.id),
    taskProgress: toPercent(countDone(tasks), tasks.length),
    readingProgress,
    bookProgress: readingProgress,
    studyTime: db.studies.find(one => one.userId === student.id && one.bookId === bookId)?.seconds ?? 0,
    ...countKinds(tasks),
    ...scores,
    totalScore: getMean(Object.values(scores).filter(Boolean)),
    ...(by === 'task'
      ? {
          taskReports: Object.entries(categories).flatMap(([fromType, firstCategoryName]) => {
            const own = tasks.filter(({ task }) => task.fromType === fromType)
            const progress = toPercent(countDone(own), own.length)
            return own.length ? { firstCategoryName, progress, ...countKinds(own) } : []
          }),
        }
      : {
          charpterReports: chapters.map(({ article, tasks: own, percent }) => ({
            articleId: article.id,
            articleName: article.name,
            readingProgress: percent,
            noteCount: countNotes(db, student.id, id => id === article.id),
            taskCount: countDone(own),
            taskSumount: own.length,
            ...countKinds(own),
          })),
        }),
  }
}
interface ReportSubject {
  bookId: number
  student: Account
  /** Without it the class in which the student reads the book. */
  room?: Room
}

/** What somebody has studied in all books, with one page of these. */
export function summarizeStudies(db: Db, user: Account, query: URLSearchParams): MyReportSummary {
  const studies = listStudies(db, user, query.get('sort'))
  const countPosts = (isWanted: (articleId: number) => boolean) => {
    const topics = db.posts.filter(({ articleId }) => isWanted(articleId))
    const replies = db.replies.filter(reply => topics.some(({ id }) => id === reply.postId))
    return [...topics, ...replies].filter(({ userId }) => userId === user.id).length
  }
  const describe = ({ bookId, seconds }: (typeof studies)[number]): BookReportSummary => {
    const isHere = (articleId: number) => getBookId(articleId) === bookId
    const { bookName, bookCoverKey, readingProgress, workCount, examCount } = reportStudy(
      db,
      { bookId, student: user },
      'task',
    )
    return {
      id: bookId,
      bookId,
      bookName,
      bookCoverKey,
      progress: readingProgress,
      studyTime: seconds,
      paperCount: workCount + examCount,
      postCount: countPosts(isHere),
      noteCount: countNotes(db, user.id, isHere),
    }
  }
  const page = paged(studies, query)
  return {
    studentId: user.id,
    studyTime: studies.reduce((sum, { seconds }) => sum + seconds, 0),
    noteCount: countNotes(db, user.id, () => true),
    postCount: countPosts(() => true),
    bookReports: { ...page, items: page.items.map(describe) },
  }
}
