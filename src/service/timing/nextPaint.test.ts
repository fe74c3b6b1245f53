import { afterEach, expect, test, vi } from 'vitest'
import { nextPaint } from './nextPaint'

afterEach(() => vi.restoreAllMocks())

test.each([true, false])(
  'work goes on where nothing is drawn (hidden from the start: %s)',
  async isHidden => {
    // The callback is never called, so the visible page gets on only by the timer of 100 ms.
    const draw = vi.spyOn(globalThis, 'requestAnimationFrame').mockReturnValue(0)
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
    await nextPaint()
    expect(draw).toHaveBeenCalledTimes(isHidden ? 0 : 1)
  },
)
