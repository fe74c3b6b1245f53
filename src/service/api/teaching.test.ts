/*
 * Runs the teaching and team-task calls against the test server, whose signed-in user decides what
 * each request may see or do. The first test takes one activity through its states in order,
 * switching between teacher and student; the second feeds in a prepared answer and checks only how
 * it is read.
 */
import { expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import {
  createTeaching,
  endTeaching,
  getTeachingList,
  getTeachingResult,
  getTeachingSummary,
  publishTeaching,
  submitTeaching,
} from './teaching'
import { getTeamTask } from './teamTasks'

test('a question goes from draft to result: the class answers once, and learns the solution at the end', async () => {
  const listNames = async () => {
    const answer = await getTeachingList({ page: 1, pageSize: 15, bookId: 12, roomId: 201 })
    return answer.data.items.map(({ name }) => name)
  }
  // `id` is declared further down, so this may only be called once the draft has been created.
  const readSolution = async () =>
    (await getTeachingResult(id)).data.questionDetail?.options?.filter(({ isRight }) => isRight).length

  server.signIn('wang')
  const form = { type: 'Question', name: '满二叉树', questionId: 5, duration: 60 } as const
  const draft = { ...form, bookId: 12, semesterId: 51, roomIds: [201], isPublish: false }
  const id = (await createTeaching(draft)).data.teachingActivityId
  server.signIn('lin')
  expect(await listNames()).not.toContain('满二叉树')
  expect((await publishTeaching(id)).status).toBe(403)

  server.signIn('wang')
  await publishTeaching(id)
  server.signIn('lin')
  expect(await listNames()).toContain('满二叉树')
  const body = { teachingActivityId: id, answers: [{ questionId: 5, answer: 'B', files: [] }] }
  // The array's awaits run one after the other, so the second submission meets a stored first one
  // and gets 400.
  expect([await submitTeaching(id, body), await submitTeaching(id, body)].map(one => one.status)).toEqual([
    200, 400,
  ])
  // Zero, not undefined: the options do arrive while the activity runs, but none is marked right.
  expect(await readSolution()).toBe(0)

  server.signIn('wang')
  await endTeaching(id)
  const { data } = await getTeachingSummary(id)
  // One submission, and it chose B, the option at index 1: 1 of 1 right gives 100.
  expect([data.submissionCount, data.correctRate, data.question?.options[1]?.count]).toEqual([1, 100, 1])
  server.signIn('lin')
  expect(await readSolution()).toBe(1)
})

test('a group task reads the same whichever names the platform gives its fields', async () => {
  // Month 11 is December, and the division turns milliseconds into seconds; 08:00 UTC is expected
  // back as 16:00, eight hours ahead.
  server.answer('/teaching/teamtask/9', {
    taskStatus: 'inprogress',
    taskType: 'Work',
    endTimestamp: Date.UTC(2026, 11, 24, 8) / 1000,
    rooms: [
      {
        id: 1,
        roomName: '一班',
        groups: [{ groupId: 7, groupName: '甲组', members: [{ studentId: 21, id: 5 }] }],
      },
      { roomId: 2, name: '二班', groups: [{ id: 8, name: '乙组', studentList: [{ userId: 22, id: 6 }] }] },
      { room: { id: 3, name: '三班' } },
    ],
  })
  // `studentId` 21 and `userId` 22 must win over the members' own `id` 5 and 6.
  expect((await getTeamTask(9)).data).toMatchObject({
    status: 'InProgress',
    teamTaskType: 'work',
    endTime: '2026-12-24T16:00:00', // as its clock shows it
    rooms: [
      {
        id: 1,
        roomName: '一班',
        groups: [{ groupId: 7, groupName: '甲组', memberCount: 1, members: [{ studentId: 21 }] }],
      },
      {
        id: 2,
        roomName: '二班',
        groups: [{ groupId: 8, groupName: '乙组', memberCount: 1, members: [{ studentId: 22 }] }],
      },
      { id: 3, roomName: '三班' },
    ],
  })
})
