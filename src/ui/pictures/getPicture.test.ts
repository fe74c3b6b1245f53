/*
 * Checks that a drawn name gives its file's address, others an empty string.
 */
import { expect, test } from 'vitest'
import { getPicture } from './getPicture'

test('cards find their picture by name, and nothing where none was drawn', () => {
  expect(getPicture('pdf')).toContain('pdf.png')
  expect(getPicture('source_play')).toBe('')
  expect(getPicture()).toBe('')
})
