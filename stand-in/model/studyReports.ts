/*
 * Computes reading and task reports for a student, a class or all the books of a user. reportStudy
 * is the core: it goes through the articles of a book, joins reading percentages with the tasks
 * set to the class, and is called by reportRoom for each student, by reportChapters for one and by
 * summarizeStudies for each book on a page. reportTasks counts over the whole class and uses
 * listSetTasks directly. The one function that writes is closeReadings, whose snapshots in
 * db.closedReadings then take the place of the live readings and study time for that class.
 */
import type { BookReportSummary, MyReportSummary } from '../../src/service/api/personal.ts'
import type {
  RoomStudyReport,
  RoomStudyReportItem,
  RoomTaskReport,
  StudentChapterReport,
  StudyKind,
  StudyReportData,
} from '../../src/service/api/studyReports.ts'
import { sortBySchoolNo, type SortOrder } from '../../src/service/lists/sortBySchoolNo.ts'
import type { Db } from '../db.ts'
import { paged } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'
import type { Reading } from '../seed/reading.ts'
import { getBookId, listArticles, type Article } from './articles.ts'
import { findBookRole } from './bookRoles.ts'
import { findBook } from './books.ts'
import { findSemester, isRoomEnded } from './classes.ts'
import { findProgress, isDone, isMeantFor } from './progress.ts'
import { listStudents } from './roster.ts'
import { listStudies } from './shelf.ts'
import { findPublication, isPublished, listTasksOfArticle, type Task } from './tasks.ts'

/**
 * countKinds and reportTasks build their field names from this list and cast the result, so a
 * StudyKind missing here would leave fields undefined that the types promise.
 */
const kinds: StudyKind[] = ['text', 'video', 'file', 'code', 'post', 'work', 'exam']
/**
 * The keys are compared with a task's fromType, and their order is the order of the taskReports.
 */
const categories = { fromBook: '教材内容', fromAuthor: '编者任务', fromTeacher: '教师任务' }

/**
 * Gives whole percents, and 0 when there is nothing to count: 1 of 3 is 33.
 */
const toPercent = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)
/**
 * Rounds to one decimal, so 80, 85 and 91 give 85.3. An empty list gives 0.
 */
const getMean = (values: number[]) =>
  values.length ? Math.round((10 * values.reduce((sum, value) => sum + value, 0)) / values.length) / 10 : 0

/** Whether a task is in the list that a class was set, and done by the student. */
interface SetTask {
  task: Task
  isDone: boolean
  /**
   * Absent as long as the task isn't done, so that means skip it and don't count it as zero.
   */
  score?: number
}

/**
 * Count is what is done and Sum is what was set: two work tasks with one done give workCount 1 and
 * workSum 2. A kind without tasks still gets both fields, as zeros.
 */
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

/**
 * Without a room there are no set tasks, so somebody who reads outside a class gets zeros for
 * tasks but still has a reading progress.
 */
function listSetTasks(db: Db, article: Article, student: Account, room?: Room): SetTask[] {
  if (!room) return []
  const learner = { roomId: room.id, userId: student.id }
  return listTasksOfArticle(db, article)
    .filter(task => isPublished(findPublication(db, task.id, room.id)) && isMeantFor(db, task, learner))
    .map(task => {
      const progress = findProgress(db, { ...learner, taskId: task.id })
      // A score that is there before the task counts as done is held back, which keeps it out of
      // the means.
      return { task, isDone: isDone(progress), score: isDone(progress) ? progress?.score : undefined }
    })
}

/** Whoever opens an article again has read it all the same. */
export const getFurthest = ({ percent = 0, furthest = percent }: Partial<Reading> = {}) => furthest
/**
 * Gives 0 for an article never opened, through the defaults of getFurthest, and the plain percent
 * for a reading without a furthest value.
 */
const findPercent = ({ readings }: Db, articleId: number, userId: number) =>
  getFurthest(readings.find(one => one.userId === userId && one.articleId === articleId))

/** An ended class keeps its report when a student begins to read the book with the next one. */
export function closeReadings(db: Db, userId: number, bookId: number) {
  // Several classes can match, since a student may have read the same book with more than one that
  // has ended.
  const isEndedClass = (room: Room) =>
    room.studentIds.includes(userId) && getBookOfRoom(db, room) === bookId && isRoomEnded(db, room)
  const own = db.readings.filter(one => one.userId === userId && getBookId(one.articleId) === bookId)
  // Copies the numbers out of the readings, so later reading can't alter the snapshot. For the
  // same reason this has to run before the new reading is written.
  const percents = Object.fromEntries(own.map(one => [one.articleId, getFurthest(one)]))
  const seconds = findSeconds(db, userId, bookId)
  // The first snapshot of a class stays. Calling this again adds no second one and doesn't
  // overwrite the first.
  for (const { id: roomId } of db.rooms.filter(isEndedClass))
    if (!findClosed(db, userId, roomId)) db.closedReadings.push({ roomId, userId, seconds, percents })
}
/**
 * Without a roomId nothing matches, as each stored snapshot carries the id of its room. Reading
 * outside a class therefore uses the live figures.
 */
const findClosed = ({ closedReadings }: Db, userId: number, roomId?: number) =>
  closedReadings.find(one => one.roomId === roomId && one.userId === userId)
const findSeconds = ({ studies }: Db, userId: number, bookId: number) =>
  studies.find(one => one.userId === userId && one.bookId === bookId)?.seconds ?? 0

/**
 * Notes with an empty body are not counted.
 */
const countNotes = ({ notes }: Db, userId: number, isWanted: (articleId: number) => boolean) =>
  notes.filter(note => note.userId === userId && note.body && isWanted(note.articleId)).length

/** How far a student has come in a book, of its tasks with those that the class was set. */
export function reportStudy(
  db: Db,
  { bookId, student, room = findBookRole(db, bookId, student).room }: ReportSubject,
  by: 'task' | 'chapter',
): StudyReportData {
  const book = findBook(db, bookId)
  // Only reading percentages and seconds come from the snapshot. Tasks and their scores are looked
  // up afresh even for a closed class.
  const closed = findClosed(db, student.id, room?.id)
  // Once there is a snapshot, an article missing from it counts as 0 and the live reading is not
  // consulted, or progress made with the next class would leak into this report.
  const chapters = listArticles(db, book).map(article => ({
    article,
    tasks: listSetTasks(db, article, student, room),
    percent: closed ? (closed.percents[article.id] ?? 0) : findPercent(db, article.id, student.id),
  }))
  const tasks = chapters.flatMap(chapter => chapter.tasks)
  // A score of 0 is kept here, since only undefined is left out.
  const getScore = (kind: StudyKind) =>
    getMean(tasks.flatMap(({ task, score }) => (task.taskType === kind && score !== undefined ? score : [])))
  // Each article weighs the same, whatever its length: 100, 50 and 0 give 50.
  const readingProgress = Math.round(getMean(chapters.map(({ percent }) => percent)))
  const scores = { workScore: getScore('work'), examScore: getScore('exam') }
  // The total is the mean of work and exam scores, and a mean of 0 is left out of it: 80 for work
  // and 0 for exams give 80, not 40. Depending on the argument by, the result has either
  // taskReports or charpterReports, never both.
  return {
    bookName: book.name,
    bookCoverKey: book.coverKey,
    studentAvatarImageKey: student.avatarImageKey,
    studentNickName: student.nickName,
    studentSchoolNo: student.schoolNo ?? '',
    taskProgress: toPercent(countDone(tasks), tasks.length),
    readingProgress,
    bookProgress: readingProgress,
    studyTime: closed?.seconds ?? findSeconds(db, student.id, bookId),
    ...countKinds(tasks),
    ...scores,
    totalScore: getMean(Object.values(scores).filter(Boolean)),
    ...(by === 'task'
      ? {
          taskReports: Object.entries(categories).flatMap(([fromType, firstCategoryName]) => {
            // A category without tasks gets no row, so the list can be shorter than categories.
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

/** How each student of a class has come along. */
export function reportRoom(db: Db, room: Room, query: URLSearchParams): RoomStudyReport {
  const keyword = query.get('keyword') ?? ''
  // The keyword is looked up in nickname and school number joined by a space, with upper and lower
  // case kept apart.
  const items = listStudents(db, room)
    .filter(({ nickName, schoolNo }) => `${nickName} ${schoolNo}`.includes(keyword))
    .map((student): RoomStudyReportItem => {
      // Passes the room on, because the default in reportStudy would pick a class by itself, which
      // need not be this one.
      const report = reportStudy(db, { bookId: getBookOfRoom(db, room), student, room }, 'task')
      const { studentNickName, studentSchoolNo, ...figures } = report
      // Notes carry an article and no class, so this counts all that the student wrote in the
      // book, also those from another class.
      const noteCount = countNotes(db, student.id, id => getBookId(id) === getBookOfRoom(db, room))
      return { ...figures, studentId: student.id, studentNickName, studentSchoolNo, noteCount }
    })
  // With any other sortBy the students stay in the order of listStudents.
  const isSorted = query.get('sortBy') === 'SchoolNo'
  return {
    ...describeHead(db, room),
    items: isSorted ? sortBySchoolNo(items, query.get('sortOrder') as SortOrder) : items,
  }
}

/** How far a class is with each kind of task. */
export function reportTasks(db: Db, room: Room): RoomTaskReport {
  const book = findBook(db, getBookOfRoom(db, room))
  const students = listStudents(db, room)
  // Holds one entry for each task and each student it is meant for: 4 tasks for all of 30 students
  // make 120 entries. A class without students therefore shows no tasks, even if some are
  // published.
  const tasks = listArticles(db, book).flatMap(article =>
    students.flatMap(student => listSetTasks(db, article, student, room)),
  )
  const ofKind = (kind: StudyKind) => tasks.filter(({ task }) => task.taskType === kind)
  // Brings the entries back to distinct tasks, so the 120 entries from 4 tasks count as 4.
  const getCount = (own: SetTask[]) => new Set(own.map(({ task }) => task.id)).size
  const getScore = (kind: StudyKind) => getMean(ofKind(kind).flatMap(({ score }) => score ?? []))
  // For each kind, Count is the number of different tasks, while CompletedCount and TotalCount
  // count pairs of task and student. Dividing the latter two gives the completion of the class.
  return {
    ...describeHead(db, room),
    taskCount: getCount(tasks),
    workScore: getScore('work'),
    examScore: getScore('exam'),
    ...(Object.fromEntries(
      kinds.flatMap(kind => [
        [`${kind}Count`, getCount(ofKind(kind))],
        [`${kind}CompletedCount`, countDone(ofKind(kind))],
        [`${kind}TotalCount`, ofKind(kind).length],
      ]),
    ) as Record<`${StudyKind}${'Count' | 'CompletedCount' | 'TotalCount'}`, number>),
  }
}

const getBookOfRoom = (db: Db, { semesterId }: Room) => findSemester(db, semesterId).bookId
/**
 * The student count comes from the room itself, so a keyword in reportRoom shortens the items but
 * doesn't change this number.
 */
function describeHead(db: Db, room: Room) {
  const { name: bookName, coverKey: bookCoverKey } = findBook(db, getBookOfRoom(db, room))
  return {
    bookName,
    bookCoverKey,
    roomName: room.name,
    roomCode: room.code,
    studentCount: room.studentIds.length,
  }
}

/** What a student has written about some articles, questions and answers alike. */
function countPosts({ posts, replies }: Db, userId: number, isWanted: (articleId: number) => boolean) {
  // Topics by everybody are gathered first, because a student's reply may stand below somebody
  // else's topic. Filtering by user before the replies are matched would lose it.
  const topics = posts.filter(({ articleId }) => isWanted(articleId))
  const answers = replies.filter(reply => topics.some(({ id }) => id === reply.postId))
  return [...topics, ...answers].filter(one => one.userId === userId).length
}

/** A student's way through the book of a class. */
export function reportChapters(db: Db, student: Account, room: Room): StudentChapterReport {
  const bookId = getBookOfRoom(db, room)
  // Asks for 'chapter', as charpterReports is missing from the result otherwise.
  const report = reportStudy(db, { bookId, student, room }, 'chapter')
  const count = (isWanted: (articleId: number) => boolean) => ({
    noteCount: countNotes(db, student.id, isWanted),
    postCount: countPosts(db, student.id, isWanted),
  })
  const chapters = report.charpterReports ?? []
  // Serves as the divisor by which the study time is shared out among the chapters.
  const readSum = chapters.reduce((sum, { readingProgress = 0 }) => sum + readingProgress, 0)
  // Only the time for the whole book is known, so each chapter gets a share by its progress: 600
  // seconds with chapters at 100 and 50 give 400 and 200. If nothing has been read, readSum is 0
  // and so is each share. The paper counts take in finished works and exams only.
  return {
    bookId,
    bookName: report.bookName,
    studentNickName: report.studentNickName,
    studentAvatarImageKey: report.studentAvatarImageKey,
    studyTime: report.studyTime,
    progress: report.readingProgress,
    paperCount: report.workCount + report.examCount,
    ...count(id => getBookId(id) === bookId),
    chapterReports: chapters.map(({ articleId, articleName, readingProgress = 0, workCount, examCount }) => ({
      articleId,
      name: articleName,
      progress: readingProgress,
      studyTime: readSum && Math.round((report.studyTime * readingProgress) / readSum),
      paperCount: workCount + examCount,
      ...count(id => id === articleId),
    })),
  }
}

/** What somebody has studied in all books, with one page of these. */
export function summarizeStudies(db: Db, user: Account, query: URLSearchParams): MyReportSummary {
  const studies = listStudies(db, user, query.get('sort'))
  // Leaves out the room, so reportStudy finds the class itself. The study time is taken from the
  // entry in the list, not from that report, and so stays the live sum even where a snapshot
  // exists.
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
      postCount: countPosts(db, user.id, isHere),
      noteCount: countNotes(db, user.id, isHere),
    }
  }
  // Cuts out the page before describing the books, since each description runs a full report. The
  // totals below still cover all studies, notes and posts of the user.
  const page = paged(studies, query)
  return {
    studentId: user.id,
    studyTime: studies.reduce((sum, { seconds }) => sum + seconds, 0),
    noteCount: countNotes(db, user.id, () => true),
    postCount: countPosts(db, user.id, () => true),
    bookReports: { ...page, items: page.items.map(describe) },
  }
}
