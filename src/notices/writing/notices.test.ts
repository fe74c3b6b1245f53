/*
 * Pins the rules of notices where they turn over: one second before or after a time, one byte over
 * a size. The clock stands still at eight, so the times in the tables have exact ages. Stored
 * notices go through `fillForm` and then `buildRequest`, the way from the platform to the form and
 * back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getSendStatus } from '../sendStatus'
import { findAttachmentFault } from './findAttachmentFault'
import { buildRequest, fillForm, isBodyEmpty } from './noticeForm'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-10-20T08:00:00') }))
afterEach(() => void vi.useRealTimers())

const open = [
  { id: 1, name: '一班' },
  { id: 2, name: '二班' },
]
const ended = { id: 3, name: '三班', isEnded: true }
const keepAll = (ids: number[]) => ids
const notice = { id: 9, name: '测验', body: '<p>一</p>', isPublished: false }

// The span for sending includes both its ends: 07:59:00 is 60,000 ms old and still counts,
// 07:58:59 is 61,000 ms old and doesn't.
test.each([
  { publishTime: '2026-10-20T08:00:01', label: '未发放' },
  { publishTime: '2026-10-20T08:00:00', label: '发送中' },
  { publishTime: '2026-10-20T07:59:00', label: '发送中' },
  { publishTime: '2026-10-20T07:58:59', label: '未发放' },
  { label: '未发放' },
  { publishTime: '2026-10-20T07:58:59', isPublished: true, label: '已发放' },
])('a notice for $publishTime is $label at eight', ({ label, isPublished = false, publishTime }) => {
  expect(getSendStatus({ isPublished, publishTime }).label).toBe(label)
})

test('“all classes” holds for those that have not ended, and is told the platform when none has', () => {
  const form = fillForm({ ...notice, isAllRooms: true }, [...open, ended], keepAll)
  expect(form.roomIds).toEqual([1, 2])
  // Both open classes are chosen, but 2 of 3 rooms isn't all of them; without the ended one it is
  // 2 of 2.
  expect(buildRequest(form, [...open, ended], false).isAllRooms).toBe(false)
  expect(buildRequest(form, open, false).isAllRooms).toBe(true)
})

test.each([
  ['2026-10-20T08:00:01', false, { isTimed: true, publishTime: '2026-10-20T08:00:01' }],
  ['2026-10-20T08:00:01', true, { isTimed: false, publishTime: '2026-10-20T08:00:00' }],
  ['2026-10-20T07:59:59', false, { isTimed: false, publishTime: null }], // what has passed is no schedule
])('a notice for %s, published: %s', (publishTime, isPublished, times) => {
  const form = fillForm({ ...notice, publishTime }, open, keepAll)
  expect(buildRequest(form, open, isPublished)).toMatchObject(times)
})

test.each([
  ['<p>&nbsp; </p><p><br></p>', true],
  ['<p><img src="a.png"></p>', false],
])('whether %s says nothing: %s', (html, isEmpty) => {
  expect(isBodyEmpty(html)).toBe(isEmpty)
})

const MB = 1024 * 1024
test.each([
  ['a.pdf', 30 * MB - 1, ''],
  ['a.pdf', 30 * MB, '单个文件大小不能超过 30M!'],
  ['a.PDF', 20 * MB, ''], // 100 MB with the others
  ['a.pdf', 20 * MB + 1, '附件累计大小不能超过 100M!'],
  ['a.txt', 0, '文件是空的'],
  ['.pdf', 1, '无法识别的文件类型'],
  ['a.', 1, '无法识别的文件类型'],
  ['a.exe', 1, '不支持的文件类型：.exe'],
])('a file %s of %i bytes: "%s"', (name, size, fault) => {
  // The 30 MB cases get an empty neighbour: beside 80 MB, a file of 30 MB - 1 would break the
  // limit for the total first.
  const attached = {
    fileKey: 'k',
    name: 'b.mp4',
    fileExt: '.mp4',
    fileSize: size > 20 * MB + 1 ? 0 : 80 * MB,
  }
  // A fault need only begin the message, since the formats follow `.exe`. No fault needs the `$`,
  // because a bare `^` matches any message.
  expect(findAttachmentFault({ name, size }, [attached])).toMatch(new RegExp(`^${fault}${fault ? '' : '$'}`))
})
