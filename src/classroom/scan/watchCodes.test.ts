/*
 * Feeds sightings by hand into one watcher per test, with faked time, because both counting and
 * zooming depend on what came before.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { watchCodes } from './watchCodes'

const onFound = vi.fn()
const zoom = { current: 1, max: 4, set: (value: number) => (zoom.current = value) }
/**
 * The frame covers 200 × 200 = 40000, so a code below 12 % of that, 4800, is small.
 */
const frame = { left: 100, top: 100, right: 300, bottom: 300 }
const square = (x: number, y: number, size: number): [number, number][] => [
  [x, y],
  [x + size, y + size],
]
const watch = () =>
  watchCodes({ getWindow: () => ({ width: 400, height: 800 }), getFrame: () => frame, zoom, onFound })

beforeEach(() => {
  vi.useFakeTimers()
  onFound.mockReset()
  zoom.current = 1
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers()
})

test('a code in the frame counts when it is seen for the third time, one beside it never', () => {
  const see = watch()
  // An area of 22500 is large enough to count without zooming.
  const aimed = { rawValue: 'a', cornerPoints: square(120, 120, 150) }
  const beside = { rawValue: 'b', cornerPoints: square(10, 400, 80) }
  for (let times = 0; times < 4; times++) see({ barcodes: [beside] })
  see({ barcodes: [aimed] })
  see({ barcodes: [aimed] })
  expect(onFound).not.toHaveBeenCalled()
  see({ barcodes: [aimed] })
  expect(onFound).toHaveBeenCalledExactlyOnceWith(aimed)
})

test('the camera comes nearer to a small code, step by step, and then takes it', () => {
  const see = watch()
  // An area of 1600 asks for a zoom, and a sighting that zooms isn't counted.
  const small = { rawValue: 'a', cornerPoints: square(180, 180, 40) }
  see({ barcodes: [small] })
  expect(zoom.current).toBeCloseTo(1.18)
  see({ barcodes: [small] }) // too soon for another step: it counts
  vi.advanceTimersByTime(300)
  see({ barcodes: [small] })
  // The second step gives 1.18 × 1.18 ≈ 1.39.
  expect(zoom.current).toBeCloseTo(1.39)
  // Beyond 95 % of the maximum, 3.8, no step is taken, so the next two sightings count as second
  // and third.
  zoom.current = 3.9
  see({ barcodes: [small] })
  see({ barcodes: [small] })
  expect(onFound).toHaveBeenCalledOnce()
})
