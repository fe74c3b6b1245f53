/*
 * Stores settings in localStorage and reads them back through the getters, which parse the stored
 * map anew at each call. Storage is emptied between tests, because all books share one key.
 */
import { beforeEach, expect, test } from 'vitest'
import type { BookExtendedSettings } from '../api/books'
import {
  getPaperInteractiveMode,
  isCodeHighlightEnabled,
  isDragProgressAllowed,
  isSimulationEmbedded,
  readBookExtendedSettings,
  writeBookExtendedSettings,
} from './extendedSettings'

beforeEach(() => localStorage.clear())

// The last two rows differ in who chose "noCard": the book's choice turns into "embed" inside a
// card, while the teacher's overrides the book's "dialog" and stays "noCard" in both places.
test.each<[BookExtendedSettings, inText: string | null, inCard: string | null]>([
  [{}, null, null],
  [{ bookPaperInteractive: 'dialog' }, 'dialog', 'dialog'],
  [{ bookPaperInteractive: 'noCard' }, 'noCard', 'embed'],
  [{ bookPaperInteractive: 'dialog', teacherPaperInteractive: 'noCard' }, 'noCard', 'noCard'],
])('with %o papers open as %s in the text and as %s in a card', (settings, inText, inCard) => {
  writeBookExtendedSettings(12, settings)
  // Asked with '12' and with 12: object keys are strings, so both find the same entry.
  expect([getPaperInteractiveMode('12'), getPaperInteractiveMode(12, true)]).toEqual([inText, inCard])
})

test('each book has its own settings; without any, everything is allowed and nothing embedded', () => {
  writeBookExtendedSettings(11, {
    isCodeHighlight: false,
    allowDragProgress: false,
    bookSimulationInteractive: 'embed',
  })
  writeBookExtendedSettings(12, { isCodeHighlight: true })
  const read = (id: number) => [
    isCodeHighlightEnabled(id),
    isDragProgressAllowed(id),
    isSimulationEmbedded(id),
  ]
  // Book 12 lacks two of the fields and book 13 has no entry; the permissions only test for `!==
  // false`, so undefined allows.
  expect([11, 12, 13].map(read)).toEqual([
    [false, false, true],
    [true, true, false],
    [true, true, false],
  ])
  // JSON cut off halfway reads as an empty map.
  localStorage.setItem('bookExtendedSettings', '{"12":')
  expect([readBookExtendedSettings(12), ...read(12)]).toEqual([null, true, true, false])
})
