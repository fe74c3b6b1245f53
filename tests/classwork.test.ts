import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { ResourceCounts } from '../src/service/api/books.ts'
import type { StudyReportData } from '../src/service/api/studyReports.ts'
import type { SentTaskGroup } from '../src/service/api/readTask.ts'
import type { TaskCompletionSummary } from '../src/service/api/tasks.ts'
import { toTimeText } from '../stand-in/model/dates.ts'
import { startStandIn, type StandIn } from '../stand-in/startStandIn.ts'

let server: StandIn
beforeAll(async () => void (server = await startStandIn()))
beforeEach(() => server.reset())
afterAll(() => server.close())

/**
 * The body chooses the method: left out, the call is a GET; `null` makes a POST without content;
 * an object makes a POST with JSON.
 */
async function call<T>(path: string, body?: object | null) {
  const headers = { 'content-type': 'application/json' }
  const post = { method: 'POST', headers, body: body && JSON.stringify(body) }
  const answer = await fetch(server.origin + path, body === undefined ? {} : post)
  return { status: answer.status, data: (await answer.json()) as T }
}

test.each([
  ['lin', 201],
  ['student41', 200],
  ['', ''],
])('the reader’s menu promises %j what its lists hold', async (user, roomId) => {
  // The last row signs nobody in: a visitor gets no `taskCount`, but the same two videos and one
  // audio.
  if (user) server.signIn(user)
  const query = `from=read&bookId=12&roomId=${roomId}`
  const { data } = await call<ResourceCounts>(`/api-v2/book/resourcecounts?${query}`)
  const { taskCount, ...counts } = data
  expect([!!taskCount, counts.video, counts.audio]).toEqual([!!user, 2, 1])
  // Each remaining count is compared with the length of the list behind it. The kind stands in
  // both arrays so that a failure names it.
  for (const [kind, count] of Object.entries(counts)) {
    const path = `/api-v2/book/${kind === 'post' ? 'posts' : 'tasks'}?taskType=${kind}&${query}`
    const groups = (await call<SentTaskGroup[]>(path)).data
    expect([kind, groups.flatMap(({ items }) => items).length]).toEqual([kind, count])
  }
})

const LOCK_NOTE = '/api-v2/note/toggleLock?noteId=13'
const REMIND = '/api-v2/task/remind'
const RUN = '/code/run?taskId=122201'
// Each row gives the user, what is tried, the expected status, the path and the body. As in
// `call`, `null` posts without content and `undefined` makes a GET, as in the last two rows.
test.each([
  ['wang', 'hides a note from his class', 200, LOCK_NOTE, null],
  ['chen', 'may not: notes aren’t among an assistant’s rights', 403, LOCK_NOTE, null],
  ['chen', 'reminds the class', 200, REMIND, { taskId: 123202, roomId: 201 }],
  ['lin', 'may not', 403, REMIND, { taskId: 123202, roomId: 201 }],
  ['wang', 'may not once the class has ended', 400, REMIND, { taskId: 122102, roomId: 200 }],
  ['lin', 'runs a program', 200, RUN, null],
  ['student41', 'may not once the class has ended', 400, RUN, null],
  ['lin', 'hands a paper in before it counts as done', 400, '/api-v2/task/done?taskId=123202', null],
  ['lin', 'sees no tasks as a teacher does', 403, '/api-v2/book/tasks?bookId=12&from=prepare', undefined],
  ['lin', 'gets no teachers’ papers', 403, '/api-v2/file/cdnverify?bookId=12&resourceId=1100005', undefined],
])('%s %s', async (user, _what, status, path, body) => {
  server.signIn(user)
  expect((await call(path, body)).status).toBe(status)
})

test('a work sent back waits for the teacher again once it was handed in, and nobody who is done is reminded', async () => {
  // It leaves the teacher signed in, so the student has to sign in after it, and the reminder
  // further down goes out in the teacher's name.
  const summarize = async () => {
    server.signIn('wang')
    return (await call<TaskCompletionSummary>('/api-v2/task/summary?taskId=122201&roomId=201')).data
  }
  const before = await summarize()
  expect(before.rejectCount).toBe(1)
  server.signIn('lin')
  // Handing in moves the work from those sent back to those awaiting the teacher: the first count
  // falls from 1 to 0 and the other rises by one.
  await call('/code/submit?taskId=122201', null)
  const after = await summarize()
  expect(after).toMatchObject({ rejectCount: 0, unreviewedCount: before.unreviewedCount + 1 })

  // Emptied first, so that the length afterwards counts the notices of this reminder alone: one
  // for each student who isn't done.
  server.db.courseNotifications = []
  await call(REMIND, { taskId: 122201, roomId: 201 })
  expect(server.db.courseNotifications).toHaveLength(after.uncompleteCount)
  // 5 is the id of "lin", who has just handed the work in.
  expect(server.db.courseNotifications).not.toContainEqual(expect.objectContaining({ userId: 5 }))
})

test('a film that was watched far enough stays done, however little of it is seen again', async () => {
  server.signIn('lin')
  const watch = async (videoPercent: number) =>
    (await call('/api-v2/book/resourceLog', { bookId: 12, taskId: 123201, videoPercent })).data
  // The bound lies at 90 percent: 89 isn't enough, 90 is, and a later 5 doesn't take it back. The
  // calls are awaited one by one, as their order matters.
  expect([await watch(89), await watch(90), await watch(5)]).toEqual([false, true, true])
})

test('the teacher reads the program that was handed in, while its student goes on with it', async () => {
  const page = 'id=1&taskId=122201'
  server.signIn('lin')
  await call(`/code/submit?${page}`, { code: 'int done;' })
  // Running the program keeps a newer text beside the one handed in. The student gets "int next;"
  // back, while the teacher still gets "int done;".
  await call(`/code/run?${page}`, { code: 'int next;' })
  expect((await call(`/code/program?${page}`)).data).toEqual({ code: 'int next;' })
  server.signIn('wang')
  expect((await call(`/code/program?${page}&studentId=5`)).data).toEqual({ code: 'int done;' })
  // Another student may not read it, even when naming the right `studentId`.
  server.signIn('student21')
  expect((await call(`/code/program?${page}&studentId=5`)).status).toBe(403)
})

test('reading counts as long as it takes, and not after the end of the class', async () => {
  // Five reports follow each other at once, so time counted per call instead of by the clock would
  // show in the sum.
  const read = async (percent: number) => {
    for (let n = 0; n < 5; n++) await call(`/api-v2/book/studylog?articleId=1233&percent=${percent}`, null)
    return (await call<StudyReportData>('/api-v2/book/report/bytask?bookId=12')).data
  }
  server.signIn('lin')
  const study = server.db.studies.find(one => one.userId === 5 && one.bookId === 12)!
  // The number is copied before reading starts, since `study` is the server's own record and
  // changes with it.
  const { seconds } = study
  // Setting the last report back by 60 seconds stands for a minute of reading, without the test
  // having to wait.
  study.studyTime = toTimeText(Date.now() - 60_000)
  const report = await read(100)
  // The five calls together add that one minute; 61 is allowed because a second may pass while
  // they run.
  expect([60, 61]).toContain(report.studyTime - seconds)
  server.db.rooms.find(({ id }) => id === 201)!.isEnded = true
  // Another minute is set up, so an unchanged report shows that the end of the class stopped the
  // count, not a lack of time.
  study.studyTime = toTimeText(Date.now() - 60_000)
  expect(await read(10)).toEqual(report)
})
