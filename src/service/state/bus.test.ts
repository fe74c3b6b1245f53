/*
 * Checks the order of handlers, their independence and their removal on the shared bus, which is
 * why `goNextPage` is emptied after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { bus } from './bus'

const reportError = vi.fn()
vi.stubGlobal('reportError', reportError)
afterEach(() => bus.off('goNextPage'))

test('everybody hears an event in the order of subscription, whatever happens to the others', () => {
  const heard: string[] = []
  const fault = new Error('no such page')
  bus.on('goNextPage', direction => heard.push(`first ${direction}`))
  bus.on('goNextPage', () => {
    throw fault
  })
  // It takes itself off while the event is being handed out; `off` stores a new list, so the
  // running loop still reaches the last handler.
  bus.once('goNextPage', direction => heard.push(`once ${direction}`))
  bus.on('goNextPage', direction => heard.push(`last ${direction}`))
  bus.emit('goNextPage', 'next')
  bus.emit('goNextPage', 'prev')
  expect(heard).toEqual(['first next', 'once next', 'last next', 'first prev', 'last prev'])
  expect(reportError).toHaveBeenCalledWith(fault)
})

test('whoever leaves takes only their own handler away', () => {
  const [leaving, staying, waiting] = [vi.fn(), vi.fn(), vi.fn()]
  bus.on('goNextPage', leaving)
  bus.once('goNextPage', waiting)
  bus.on('goNextPage', staying)
  bus.off('goNextPage', leaving)
  // `once` subscribes a wrapper, which is found here through the original handler that it carries.
  bus.off('goNextPage', waiting)
  bus.emit('goNextPage', 'next')
  expect([leaving, staying, waiting].map(handler => handler.mock.calls.length)).toEqual([0, 1, 0])
})
