import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startStandIn, type StandIn } from '../stand-in/startStandIn.ts'

let server: StandIn
beforeAll(async () => void (server = await startStandIn()))
beforeEach(() => server.reset())
afterAll(() => server.close())

const TASK = 513 // lin's group has handed in, by a classmate
const submit = (userName: string, teachingActivityId = TASK) =>
  server.callAs(userName, 'POST', '/teaching/teamtask/submit', {
    teachingActivityId,
    groupId: 2011,
    submissionContent: '补上了前进的图。',
    files: [],
  })
const readState = async () =>
  (await server.callAs('lin', 'GET', `/teaching/teamtask/result?TeachingActivityId=${TASK}`)).taskStatus

test('one answer stands for a group, until its teacher sends it back to all of them', async () => {
  expect(await submit('lin')).toMatchObject({ errorMessage: '组员已提交，请等待批阅' })
  expect(await submit('student24')).toMatchObject({ errorMessage: '您不在这个小组里' })
  const judgement = { teachingActivityId: TASK, groupId: 2011 }
  const reject = (userName: string) =>
    server.callAs(userName, 'POST', '/teaching/teamtask/reject', { ...judgement, reason: '请补图' })
  expect(await reject('lin')).toMatchObject({ errorMessage: '您没有操作权限' })
  await reject('wang')
  expect(await readState()).toBe('待重做')
  // The same call was turned down above; it passes now because the rejection has set the task to
  // 待重做.
  expect(await submit('lin')).toEqual({})
  expect(await readState()).toBe('待批阅')
  await server.callAs('wang', 'POST', '/teaching/teamtask/check', { ...judgement, score: 88, comment: '好' })
  // A grade closes the answer for good: unlike after the first submission, the message now speaks
  // of grading.
  expect(await submit('lin')).toMatchObject({ errorMessage: '该小组的答案已批阅，不能修改' })
})
