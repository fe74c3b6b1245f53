/*
 * Posts message events to the window and checks which of them reach the two handlers, judged by
 * origin, message name and the form of the task id. Each test starts with a new listener and
 * cleared mocks, and the settings changed for it are put back afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { settings } from '@/service/settings'
import { watchTaskMessages } from './taskMessages'

const onRun = vi.fn()
const onSubmit = vi.fn()
let stop: () => void
const before = { ...settings }
beforeEach(() => {
  vi.clearAllMocks()
  Object.assign(settings, { mainSiteOrigin: 'https://www.example.cn', platformDomain: 'example.cn' })
  stop = watchTaskMessages({ onRun, onSubmit })
})
afterEach(() => {
  stop()
  Object.assign(settings, before)
})

const send = (data: unknown, origin = location.origin) =>
  window.dispatchEvent(new MessageEvent('message', { data, origin }))
const submission = (taskId: unknown) => ({ message: 'taskSubmit', data: { taskId } })

// The 7 stays a number and '8' a string, since `isId` checks the form and converts nothing. The 9
// comes after `stop()`, so it must not appear.
test('pages report runs and submissions until nobody listens any more', () => {
  send({ message: 'taskComplete', data: { taskId: 7 } })
  send(submission('8'))
  stop()
  send(submission(9))
  expect([onRun.mock.calls, onSubmit.mock.calls]).toEqual([[[7]], [['8']]])
})

test.each([
  ['https://www.example.cn', true],
  ['https://art.example.cn', true],
  ['https://example.cn.attacker.com', false],
  ['https://simulations.com', false],
  ['null', false],
])('a page of %s is heard: %s', (origin, isHeard) => {
  send(submission(7), origin)
  expect(onSubmit).toHaveBeenCalledTimes(Number(isHeard))
})

test('only the ids of tasks are taken, and other messages ignored', () => {
  for (const id of ['7 or 1', {}, undefined, '']) send(submission(id))
  // A bare string has no `message`, null is replaced by an empty object, and `resize` fails on its
  // name although its id is valid.
  for (const data of ['taskSubmit', null, { message: 'resize', data: { taskId: 7 } }]) send(data)
  expect(onSubmit).not.toHaveBeenCalled()
})
