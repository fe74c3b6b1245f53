/*
 * Lays partial devices over one phone, so each row names only what differs from it.
 */
import { expect, test } from 'vitest'
import { isTablet } from './isTablet'

/**
 * Nothing here makes a tablet by itself: several touch points count only with a Macintosh agent,
 * and 412 is below 768.
 */
const phone = {
  model: 'Pixel 8',
  userAgent: 'Mozilla/5.0 (Linux; Android 14; Pixel 8) Mobile',
  touchPoints: 5,
  width: 412,
}
test.each([
  [{}, false],
  [{ model: 'iPad13,1' }, true],
  [{ model: 'iPhone15,2', userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)' }, false],
  [{ model: '', userAgent: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)' }, true],
  [{ model: '', userAgent: 'Mozilla/5.0 (Linux; Android 13; SM-X700)', width: 753 }, true],
  [{ model: 'MatePad', width: 800 }, true],
])('a device like %o is a tablet: %s', (device, expected) => {
  expect(isTablet({ ...phone, ...device })).toBe(expected)
})
