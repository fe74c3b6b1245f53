/*
 * Hands pasteFigures a bare object with `clipboardData` and no `inputType`, so it takes the
 * clipboard's way, and reads the inserted text from the third argument of execCommand.
 */
import { expect, test, vi } from 'vitest'
import { pasteFigures } from './pasteFigures'

// 86 goes only from more than 11 digits.
test.each([
  ['138 0000 0007', '13800000007'],
  ['+86 138-0000-0007', '13800000007'],
  ['0086 138 0000 0007', '13800000007'],
  ['008642', undefined],
  ['86 42 15', '864215'],
])('of %s the field gets %s', (copied, figures) => {
  const insert = (document.execCommand = vi.fn<typeof document.execCommand>())
  const clipboardData = { getData: () => copied }
  pasteFigures({ clipboardData, preventDefault: () => {} } as unknown as ClipboardEvent)
  expect(insert.mock.calls[0]?.[2]).toBe(figures) // nothing: the browser pastes it as it is
})
