/*
 * Checks the exact addresses and bodies that the service calls produce, without a network. A stub
 * adapter on the shared client answers each request with its own config, so a table of calls can
 * be compared with the expected address and JSON text. A separate test covers a call that must
 * fail for an empty list.
 */
import { expect, test } from 'vitest'
import type { ApiResponse } from '../http/apiTypes'
import { apiClient } from '../http/requestAPI'
import { verifyOldPhoneCode } from './account'
import { getTeacherExclusiveLinkInfo } from './applications'
import { getArticleDetails } from './articles'
import { searchBook } from './books'
import { getCoursewareImageList, getCoursewarePreviewFile, getCoursewareThumbnails } from './courseware'
import { checkPaperHasScore, getExamResult, getRegradeList, submitExamResult } from './exams'
import { rejectTask, setTaskScore } from './tasks'
import { checkRoomGroups } from './teamTasks'

// Axios merges its defaults into a request when it is made, so replacing the adapter here works
// although the service modules are already imported. The data is an empty object, so calls that
// reshape their answer must cope with missing fields.
apiClient.defaults.adapter = async config => ({ status: 200, statusText: '', data: {}, headers: {}, config })

/**
 * All four differ, so ids put in each other's place change the address.
 */
const [taskId, roomId, studentId, resultId] = [1, 2, 3, 4]
const mark = { taskId, roomId, studentId }
const sheet = { paperResultId: 4, answers: [] }
const rejection = '/task/reject?taskId=1&roomId=2&studentId=3'

// Given ids may be left out: with `makeupExamId` 6 the regrade list drops `taskId` 1. A null
// `roomId` is still written, as "roomId=null", because `getArticleDetails` tests for the key and
// not its value.
test.each<[address: string, call: () => Promise<ApiResponse>, body?: string]>([
  ['/article/details?id=5', () => getArticleDetails({ id: 5 })],
  ['/article/details?id=5&roomId=null', () => getArticleDetails({ id: 5, roomId: null })],
  ['/book/search?articleId=5&keyword=C%23%20%26', () => searchBook({ articleId: 5, keyword: 'C# &' })],
  ['/account/verifyOldPhoneCode?mobileCode=1%262', () => verifyOldPhoneCode('1&2')],
  ['/teacher/exclusivelinkinfo/..%2F7%3Fa', () => getTeacherExclusiveLinkInfo('../7?a')],
  ['/courseware/imagelist?coursewareId=5&convert=false', () => getCoursewareImageList(5)],
  ['/courseware/previewfile/5', () => getCoursewarePreviewFile({ id: 5 })],
  ['/courseware/previewfile/5?classroomId=6', () => getCoursewarePreviewFile({ id: 5, classroomId: 6 })],
  ['/courseware/thumbnails?id=3&id=5', () => getCoursewareThumbnails([3, 5])],
  ['/teaching/roomgroup/check?roomids=1,2', () => checkRoomGroups([1, 2])],
  ['/exam/result?resultId=4&activityId=8', () => getExamResult({ resultId, activityId: 8, id: 9 })],
  ['/exam/result?resultId=4&resourceId=7&roomId=2', () => getExamResult({ resultId, resourceId: 7, roomId })],
  ['/regrade/list?roomId=2&makeupExamId=6', () => getRegradeList({ roomId, taskId, makeupExamId: 6 })],
  [
    '/exam/submitResult?makeupExamId=6',
    () => submitExamResult({ ...sheet, makeupExamId: 6 }),
    '{"paperResultId":4,"answers":[],"makeupExamId":6}',
  ],
  ['/paper/hasscore', () => checkPaperHasScore(5), '[5]'],
  ['/paper/hasscore', () => checkPaperHasScore(), '[]'],
  ['/task/setscore?taskId=1&roomId=2&studentId=3&score=', () => setTaskScore(mark)],
  [`${rejection}&reason=`, () => rejectTask(mark)],
  [
    `${rejection}&reason=&endTime=2026-09-01%2008%3A00`,
    () => rejectTask({ ...mark, endTime: '2026-09-01 08:00' }),
  ],
])('calls %s', async (address, call, body) => {
  const { config } = await call()
  // The body is already serialized, so the order of its keys counts; rows without one expect
  // undefined.
  expect([config.url, config.data]).toEqual([address, body])
})

// The error has to arrive as a rejected promise; one thrown directly would escape `expect` and
// fail the test.
test('without slides there are no thumbnails to ask for', async () => {
  await expect(getCoursewareThumbnails([])).rejects.toThrow('ids must be a non-empty array')
})
