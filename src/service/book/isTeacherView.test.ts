/*
 * Varies one visit to book 12 by role, route query and demo settings, and checks which of them
 * alone is enough for the teacher's screens.
 */
import { expect, test } from 'vitest'
import { useGlobalStore } from '../state/globalStore'
import '../state/pinia'
import { isTeacherView } from './isTeacherView'

const student = { isTeacher: false, userInfo: { id: 7 } }
const teacher = { isTeacher: true, userInfo: { id: 7 } }
/**
 * The id is text here and a number in the user's data; both are compared as strings.
 */
const visit = { userStore: student, bookInfo: { teacherId: '7' }, routeQuery: {}, bookId: 12 }

test.each([
  ['a student with the teacher’s id', visit, false],
  ['the book’s teacher', { ...visit, userStore: teacher }, true],
  ['another teacher', { ...visit, userStore: teacher, bookInfo: { teacherId: 8 } }, false],
  ['a teacher in a book without one', { ...visit, userStore: teacher, bookInfo: {} }, false],
  ['an assistant', { ...visit, routeQuery: { from: 'assistant' } }, true],
  ['an author', { ...visit, routeQuery: { isAuthor: 'true' } }, true],
  ['a visitor who tries the book as a student', { ...visit, bookInfo: { demoRoleType: 'student' } }, false],
  ['a visitor who tries the book as a teacher', { ...visit, bookInfo: { demoRoleType: 'teacher' } }, true],
  ['a visitor of another book', { ...visit, bookId: 13, bookInfo: { demoRoleType: 'teacher' } }, false],
])('%s', (_, by, expected) => {
  // Book 12 is a demo book in all rows, yet only demoRoleType "teacher" makes use of it. Book 13
  // isn't listed, so the same role has no effect there.
  useGlobalStore().addDemoBookId(12)
  expect(isTeacherView(by)).toBe(expected)
})
