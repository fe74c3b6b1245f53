import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { ExamPaper, StartedExam } from '../src/service/api/paperRecords.ts'
import type { TaskDetails } from '../src/service/api/taskRecords.ts'
import type { TaskCompletionSummary } from '../src/service/api/tasks.ts'
import { startStandIn, type StandIn } from '../stand-in/startStandIn.ts'

let server: StandIn
beforeAll(async () => void (server = await startStandIn()))
beforeEach(() => server.reset())
afterAll(() => server.close())

/** What the tests read of the platform's answers. */
interface Answer {
  id: number
  paperResultId: number
  items: { id?: number; paperResultId?: number }[]
  answers: object[]
  score?: number
}
/**
 * `T` is the caller's claim and isn't checked. A refusal comes back like any other answer, with an
 * `errorMessage`, so a call whose result is ignored can fail unnoticed.
 */
const get = async <T = Answer>(userName: string, path: string) =>
  (await server.callAs(userName, 'GET', path)) as unknown as T
const post = async <T = Answer>(userName: string, path: string, body: object = {}) =>
  (await server.callAs(userName, 'POST', path, body)) as unknown as T

/**
 * Put into a record, it makes a deadline or a last sign of life lie in the past without any
 * waiting.
 */
const LONG_AGO = '2000-01-01T08:00:00'
const CLASS = 201 // lin's
/**
 * Gives every question of every group the same text; missing groups or questions count as none.
 * With an empty text it serves merely to list the question ids.
 */
const answer = ({ questionGroups = [] }: ExamPaper, text: string) =>
  questionGroups.flatMap(({ questions = [] }) =>
    questions.map(({ questionId }) => ({ questionId, answer: text, files: [] })),
  )
const start = (taskId: number) => post<StartedExam>('lin', `/exam/start?taskId=${taskId}`)

async function findRow(taskId: number, roomId = CLASS) {
  const path = `/task/summary?taskId=${taskId}&roomId=${roomId}`
  const { items } = await get<TaskCompletionSummary>('wang', path)
  // Undefined if she isn't listed. Two undefined rows would be equal, so tests that compare rows
  // first check that there is one.
  return items.find(({ studentNickName }) => studentNickName === '林小满')
}

test('an exam that nobody came back to is in at its end, and a page that comes later changes nothing', async () => {
  const exam = 123350
  const { paper, paperResultId } = await start(exam)
  await post('lin', '/exam/save', { paperResultId, answers: answer(paper, 'A') })
  expect(await findRow(exam)).toMatchObject({ taskStatus: '' })
  // The last sheet is the one that `start` has just added. With its start so far back the exam's
  // time is over, and the next look at the summary finds it handed in although no request did so.
  server.db.sheets.at(-1)!.startTime = LONG_AGO
  expect(await findRow(exam)).toMatchObject({ taskStatus: '待批阅', paperResultId })

  const questions = answer(paper, '').map(({ questionId }) => ({ questionId, score: 5, comment: '' }))
  await post('wang', '/exam/check', { paperResultId, questions })
  const graded = await findRow(exam)
  expect(graded).toMatchObject({ taskStatus: '已批阅' })
  // The page comes back with other answers after the marking. Neither the row nor the stored
  // answer may change: it stays A, not B.
  await post('lin', '/exam/submitresult', { paperResultId, answers: answer(paper, 'B') })
  expect(await findRow(exam)).toEqual(graded)
  expect(server.db.sheets.at(-1)!.answers[0]!.answer).toBe('A')
})

test('homework isn’t taken once it is overdue or withdrawn, and can be handed in when it is back', async () => {
  const homework = 123202
  const { paper, paperResultId } = await start(homework)
  const handIn = () => post('lin', '/exam/submitresult', { paperResultId, answers: answer(paper, 'A') })
  // The record itself and not a copy, so changing its end takes effect on the server at once.
  const publication = server.db.publications.find(one => one.taskId === homework && one.roomId === CLASS)!
  const { endTime } = publication
  publication.endTime = LONG_AGO
  expect(await handIn()).toMatchObject({ errorMessage: '任务已过期' })
  // Put back before the withdrawal, so that the next refusal has a single cause, as its different
  // message shows.
  publication.endTime = endTime

  const publish = (isPublished: boolean) =>
    post('wang', '/task/publishbytask', { isPublished, tasks: [{ taskId: homework, roomIds: [CLASS] }] })
  await publish(false)
  expect(await handIn()).toMatchObject({ errorMessage: '该任务不存在' })
  await publish(true)
  // Still the sheet that was started before: withdrawing the homework hasn't discarded it.
  expect(await handIn()).toMatchObject({ id: paperResultId, canRedo: false })
  expect(await findRow(homework)).toMatchObject({ taskStatus: '待批阅' })
})

/** What 王老师 has for a class, published or not. */
async function listSettable(roomId: number) {
  const path = `/task/listofbook?bookId=12&from=prepare&roomId=${roomId}`
  const chapters = await get<{ children: { children: TaskDetails[] }[] }[]>('wang', path)
  // Chapters hold articles and articles hold tasks; two levels are flattened to get one list.
  return chapters.flatMap(chapter => chapter.children.flatMap(article => article.children))
}

async function openClass(semesterId: number) {
  const { id } = await post('wang', '/room/create', { semesterId, name: '新班' })
  // Returns the server's own record, since the answer to a creation is used just for its id. Later
  // changes, such as students who join or leave, show in it.
  return server.db.rooms.find(room => room.id === id)!
}

test('a new class begins with what the book’s author has published', async () => {
  // Names no class, as the author publishes for the book. The class opened afterwards has exactly
  // this one task published.
  const tasks = [{ taskId: 122150, roomIds: [] }]
  await post('zhou', '/task/publishbytask', { isPublished: true, tasks })
  const { id } = await openClass(51)
  expect((await listSettable(id)).filter(task => task.isPublished)).toMatchObject([{ id: 122150 }])
})

test('a teacher finds a make-up exam in the class whose students take it, also once it is withdrawn', async () => {
  const hasMakeup = async (roomId: number) => (await listSettable(roomId)).some(task => task.isMakeup)
  const { id } = await openClass(51)
  // The class with the make-up exam has it, a new class of the same term doesn't, so it isn't
  // offered to every class of the book.
  expect([await hasMakeup(CLASS), await hasMakeup(id)]).toEqual([true, false])
  const { paper } = await get<{ paper: object }>('wang', `/statistics/task?taskId=121252&roomId=${CLASS}`)
  expect(paper).toMatchObject({ completedCnt: 0, incompleteCnt: 1 }) // nobody else has missed the first one
  const tasks = [{ taskId: 121252, roomIds: [CLASS] }]
  await post('wang', '/task/publishbytask', { isPublished: false, tasks })
  expect(await hasMakeup(CLASS)).toBe(true)
})

const join = (code: string) => post('lin', '/room/enroll', { code, nickName: '林小满', schoolNo: '20260005' })

test('who goes on to the next term’s class keeps the marks of the closed one, who changes classes loses them', async () => {
  const test = 121251
  const marked = await findRow(test)
  expect(marked).toMatchObject({ taskStatus: '已批阅', score: 92 })

  // Ending the term closes its class; nothing is done to the class itself.
  server.db.semesters.find(({ id }) => id === 51)!.endTime = LONG_AGO
  const next = { bookId: 12, name: '下学期', endTime: '2099-01-31T23:59:59' }
  const { id: semesterId } = await post('wang', '/semester/createoredit', next)
  const first = await openClass(semesterId)
  // Lin is still in the old class, but a closed one doesn't count as having a room.
  expect(await post('lin', `/room/enrollcheck?code=${first.code}`)).toMatchObject({ hasRoom: false })
  await join(first.code)
  expect(await findRow(test)).toEqual(marked)

  await post('wang', '/task/publishbytask', {
    isPublished: true,
    tasks: [{ taskId: test, roomIds: [first.id] }],
  })
  // The same task starts afresh in the new class: the 92 belongs to the closed one and doesn't
  // carry over.
  expect(await findRow(test, first.id)).not.toHaveProperty('score')
  const { paper, paperResultId } = await start(test)
  await post('lin', '/exam/submitresult', { paperResultId, answers: answer(paper, 'A') })
  expect(await findRow(test, first.id)).toMatchObject({ paperResultId })

  // A second class of the same running term replaces the first. Lin leaves its list and the sheet
  // handed in there is deleted, while the marked row of the closed class stays.
  await join((await openClass(semesterId)).code)
  expect(first.studentIds).toEqual([])
  expect(server.db.sheets.some(({ id }) => id === paperResultId)).toBe(false)
  expect(await findRow(test)).toEqual(marked)
})

test('a lesson takes in whoever joins its class, keeps the answers of its exam, and ends what it has begun', async () => {
  const { id: classroomId } = await post('wang', '/classroom/begin', { coursewareId: 3, roomIds: [CLASS] })
  const begin = (type: string, about: object) =>
    post('wang', '/activity/create', { classroomId, type, name: '', duration: null, ...about })
  const { id: activityId } = await begin('exam', { paperId: 832726 })
  await begin('post', { postId: 2 })
  const { code } = server.db.rooms.find(({ id }) => id === CLASS)!
  // Sun joins when the lesson and both activities have already begun, and still finds both: who
  // takes part isn't fixed at the start.
  await post('sun', '/room/enroll', { code, nickName: '孙一鸣', schoolNo: '7' })
  const open = await get('sun', `/activity/listavailable?classroomId=${classroomId}&status=未结束`)
  expect(open.items).toMatchObject([{ name: '3.2课后练习' }, { name: '讨论' }])

  const paper = await get<ExamPaper>('sun', '/paper/832726/exam')
  await post('sun', '/activity/submit', { activityId, type: 'exam', answers: answer(paper, 'A') })
  const { items } = await get('wang', `/activity/studentlist?activityId=${activityId}&status=completed`)
  // The teacher reaches the answers by way of the student list, whose row carries the id of the
  // sheet.
  const sheet = await get('wang', `/exam/result?resultId=${items[0]!.paperResultId}&activityId=${activityId}`)
  expect(sheet.answers[0]).toMatchObject({ myAnswer: 'A' })

  // Without a recent sign from the teacher the lesson counts as over, and its two activities turn
  // up among the ended ones although nobody ended them.
  server.db.lessons.at(-1)!.lastSignTime = LONG_AGO // nobody says goodbye
  const over = await get('wang', `/activity/listavailable?classroomId=${classroomId}&status=已结束`)
  expect(over.items).toHaveLength(2)
})

test('a group’s points stand in its paper, and its members hear when work comes back', async () => {
  const { id: teachingActivityId, groups } = server.db.activities.find(
    one => one.name === '分组练习：二叉树',
  )!
  // Takes a group that has handed something in, as there would be nothing to mark otherwise.
  const { id: groupId } = groups!.find(one => one.answer)!
  const group = { teachingActivityId, groupId }
  const path = `/teaching/teamtask/result?teachingActivityId=${teachingActivityId}&groupId=${groupId}`
  const { paperResultId } = await get('wang', path)
  const read = () =>
    get('wang', `/exam/result?resultId=${paperResultId}&teachingActivityId=${teachingActivityId}`)
  // No score before the marking, so the 96 below can only come from the call in between.
  expect(await read()).not.toHaveProperty('score')
  await post('chen', '/teaching/teamtask/check', { ...group, score: 96, comment: '画得好' })
  const sheet = await read()
  expect(sheet.score).toBe(96)
  expect(sheet.answers).toContainEqual(expect.objectContaining({ comment: '画得好' }))

  const waiting = { teachingActivityId: 513, groupId: 2011 }
  await post('wang', '/teaching/teamtask/reject', { ...waiting, reason: '请补图' })
  await post('wang', '/task/reject?taskId=122201&roomId=201&studentId=24&reason=')
  // The last five notices, in order: one for each of the four members of group 2011, then one for
  // student 24, whose own homework was returned.
  const titles = server.db.courseNotifications.slice(-5).map(one => [one.notificationType, one.userId])
  expect(titles).toEqual([...[21, 5, 22, 23].map(id => ['分组任务打回重做', id]), ['打回重做', 24]])
})

test('a deleted class leaves everybody else’s lists whole', async () => {
  await post('wang', `/room/delete?id=${CLASS}`)
  const page = 'bookId=12&page=1&pageSize=50'
  // The path stands in both arrays so that a failure names the list that broke.
  for (const path of [
    `/roomnotification/list?${page}`,
    `/teaching/list?${page}`,
    '/classroom/list?coursewareId=2',
  ])
    expect([path, (await get('wang', path)).items]).toEqual([path, expect.any(Array)])
  // The lists of lin, whose class it was, become empty rather than fail.
  expect(await get('lin', '/notification/course/bookgroups?page=1&pageSize=9')).toMatchObject({ items: [] })
})

test('who teaches with the slides of a colleague finds the lessons of their own classes', async () => {
  const { db } = server
  // Copies the term and the class for another teacher under new ids. The copies are shallow, so
  // class 260 shares its list of students with the original.
  db.semesters.push({ ...db.semesters.find(({ id }) => id === 51)!, id: 60, teacherId: 13 })
  db.rooms.push({ ...db.rooms.find(({ id }) => id === CLASS)!, id: 260, semesterId: 60 })
  const list = async (userName: string) =>
    (await get(userName, '/classroom/list?coursewareId=3')).items.map(({ id }) => id)
  const before = await list('wang')
  const { id: running } = await post('wang', '/classroom/begin', { coursewareId: 3, roomIds: [CLASS] })
  // Wang's lesson with the same slides is running, but xu is told of none: 0 stands for no lesson.
  expect(await post('xu', '/courseware/checkstatus?id=3')).toEqual({ classroomId: 0 })
  const { id: own } = await post('xu', '/classroom/begin', { coursewareId: 3, roomIds: [260] })
  // Each sees the lessons of their own classes; wang's new one comes after the earlier ones.
  expect([await list('xu'), await list('wang')]).toEqual([[own], [...before, running]])
})
