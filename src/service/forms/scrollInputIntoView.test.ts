/*
 * Each test starts with the field just focused at a scroll position of 100 and the first timer
 * pending; 600 ms of fake time then cover both stages of 300 ms.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { platformFlags } from '../native/platformFlags'
import { scrollInputIntoView } from './scrollInputIntoView'

const page = document.scrollingElement!
const field = document.createElement('input')
field.scrollIntoView = vi.fn()
field.getBoundingClientRect = () => ({ top: 700, height: 40 }) as DOMRect

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  Object.assign(window, { visualViewport: { height: 400 } })
  platformFlags.isIos = true
  page.scrollTop = 100
  scrollInputIntoView({ target: field } as unknown as Event)
})
afterEach(() => void vi.useRealTimers())

test('a field below the keyboard comes to the middle of what is still visible', () => {
  vi.advanceTimersByTime(600)
  expect(field.scrollIntoView).toHaveBeenCalledOnce()
  expect(page.scrollTop).toBe(100 + 700 - 200 + 20)
})

test('a field that the system has moved stays where it is', () => {
  // 130 is more than the 100 noted at focus, so the first stage ends there and never starts the
  // second.
  page.scrollTop = 130
  vi.advanceTimersByTime(600)
  expect(field.scrollIntoView).not.toHaveBeenCalled()
  expect(page.scrollTop).toBe(130)
})
