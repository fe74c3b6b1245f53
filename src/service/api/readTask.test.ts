/*
 * Feeds partial records to `readTask` and `readItem` and compares only the fields that their
 * normalising changes.
 */
import { expect, test } from 'vitest'
import { readItem, readTask, type SentTask } from './readTask'

test('a record keeps what can be read of it', () => {
  const read = (attributes?: string) => readTask({ name: '视频', attributes }).attributes
  expect(read('{"type":"video","url":"/a.mp4;/b.mp4"}')).toEqual({ type: 'video', url: ['/a.mp4', '/b.mp4'] })
  expect([read('{"type":'), read()]).toEqual([undefined, undefined])
})

test('only tasks have an id, in whichever form the platform says that something is none', () => {
  const read = (taskType: unknown) => {
    const { id, itemId } = readItem({ id: 7, taskType } as SentTask)
    // One of the two is undefined here; `toEqual` ignores such keys, so each expectation names
    // only the other.
    return { id, itemId }
  }
  expect(read('work')).toEqual({ id: 7 })
  expect([read(''), read(undefined)]).toEqual([{ itemId: 7 }, { itemId: 7 }])
})

test('when answers show is a choice, also where it is the first or an old text, but not where it is empty', () => {
  const read = (answerShow: unknown) => readTask({ answerShow } as SentTask).answerShow
  // 0 is falsy, so it survives only through its own check ahead of the `|| undefined` that drops
  // ''.
  expect([0, 2, '作业截止期后显示', ''].map(read)).toEqual([0, 2, '作业截止期后显示', undefined])
})
