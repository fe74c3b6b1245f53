/*
 * Checks that `parseAttributes` reads the attributes' text, tolerates a broken or missing one, and
 * picks the expected picture for each row of a table.
 */
import { expect, test } from 'vitest'
import type { SentTask } from '@/service/api/taskRecords'
import { parseAttributes } from './parseAttributes'

test('a record keeps what can be read of it', () => {
  const read = (attributes?: string) => parseAttributes({ name: '视频', attributes }).attributes
  expect(read('{"type":"video","url":"/a.mp4;/b.mp4"}')).toEqual({ type: 'video', url: ['/a.mp4', '/b.mp4'] })
  // Cut-off JSON and no attributes at all both end as undefined instead of throwing.
  expect([read('{"type":'), read()]).toEqual([undefined, undefined])
})

test.each<[picture: string | undefined, record: SentTask, attributes?: object]>([
  ['text', { taskType: 'text' }],
  ['code', { taskType: 'code' }],
  ['code_artifact', { taskType: 'code', taskSubType: 'code_artifact' }],
  ['code_h5', {}, { type: 'code', subtype: 'code_h5' }],
  ['html', { taskType: 'file', foreignUrl: 'https://example.com' }],
  ['exam', { taskType: 'exam' }, { type: 'paper' }],
  ['work', {}, { type: 'paper' }],
  ['pdf', { taskType: 'file' }, { type: 'file', ext: '.PDF' }],
  ['doc', { name: '讲义.v2.docx' }, { type: 'file' }],
  ['txt', { name: '讲义' }, { type: 'file' }],
  [undefined, { name: '数据.csv' }, { type: 'file' }],
])('the picture %s stands for %o with %o', (picture, record, attributes) => {
  // Rows without attributes stay without them, since `JSON.stringify(undefined)` is undefined, not
  // a text.
  expect(parseAttributes({ ...record, attributes: JSON.stringify(attributes) }).icon).toBe(picture)
})
