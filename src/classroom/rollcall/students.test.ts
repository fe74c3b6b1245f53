/*
 * Checks that differently shaped records become the same students, and that picks and order
 * survive merging.
 */
import { expect, test } from 'vitest'
import { addPick, listCalled, readCalled, readStudent, readStudents } from './students'

// Field names come in either case and under other names, ids as number or text, and the method as
// 2 or as a word.
test.each([
  [{ StudentId: 5, StudentName: '林小满', IsSelected: true, SelectionMethod: 2 }, 'designated'],
  [{ userId: '5', userNickName: '林小满', isSelected: 1, selectionMethod: 'Random' }, 'random'],
])('%j is read as the same student', (record, selectionMethod) => {
  const student = { studentId: '5', studentName: '林小满', isSelected: true, selectionMethod }
  expect(readStudent(record)).toMatchObject(student)
})

test('whoever is picked counts as called, and keeps what was known of them', () => {
  const roster = readStudents([
    { studentId: 5, studentName: '林小满', schoolNo: '20260005' },
    { studentId: 21, studentName: '周晓晴', isSelected: true, selectedOrder: 1 },
  ])
  // The empty name is dropped before merging, so the known one stays. The order becomes 1 + 1 = 2,
  // which puts this student last.
  const called = listCalled(addPick(roster, { studentId: 5, studentName: '' }))
  expect(called.map(one => one.studentName)).toEqual(['周晓晴', '林小满'])
  expect(called[1]!.schoolNo).toBe('20260005')
})

// An empty `rollCallStudents` must not hide a filled `selectedStudents`, and records may also sit
// under numeric keys.
test.each([
  { rollCallStudents: [{ studentId: 5 }] },
  { rollCallStudents: [], selectedStudents: [{ studentId: 5 }] },
  { 0: { studentId: 5 } },
])('%j tells who was called', details => {
  expect(readCalled(details).map(({ studentId }) => studentId)).toEqual(['5'])
})
