/*
 * Lets answers reach useAnswer late and out of order. Each call of request puts its resolver into
 * the shared answers, so a test ends calls by their index; the second test empties the list to
 * count from 0 again.
 */
import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import type { ApiResponse } from './apiTypes'
import { useAnswer } from './useAnswer'

const answers: ((answer: ApiResponse<string>) => void)[] = []
const request = () => new Promise<ApiResponse<string>>(resolve => answers.push(resolve))
const say = (data: string, status = 200) => ({ data, status }) as ApiResponse<string>

test('the latest request counts, and a failed refresh leaves what is shown', async () => {
  const { data, reason, load, refresh } = useAnswer(request)
  const loads = [load(), load()]
  answers[1]!(say('second'))
  answers[0]!(say('first'))
  await Promise.all(loads)
  expect(data.value).toBe('second')

  const refreshed = refresh()
  answers[2]!(say('服务器忙', 500))
  await refreshed
  expect([data.value, reason.value]).toEqual(['second', ''])

  const loaded = load()
  expect(data.value).toBeUndefined()
  answers[3]!(say('统计服务维护中', 500))
  await loaded
  expect([data.value, reason.value]).toEqual([undefined, '统计服务维护中'])

  // The refresh is the newer call, so its failure is told as nothing is shown yet, and the load's
  // late success is dropped.
  const overtaken = [load(), refresh()]
  answers[5]!(say('服务器忙', 500))
  answers[4]!(say('late'))
  await Promise.all(overtaken)
  expect([data.value, reason.value]).toEqual([undefined, '服务器忙'])
})

test('what comes after the end of its component changes nothing', async () => {
  const scope = effectScope()
  const { data, reason, load } = scope.run(() => useAnswer(request))!
  answers.length = 0
  const loads = [load()]
  scope.stop()
  // The end of the scope sets the counter to NaN, which never equals itself, so even a later load
  // counts as overtaken.
  loads.push(load())
  answers[0]!(say('late'))
  answers[1]!(say('服务器忙', 500))
  await Promise.all(loads)
  expect([data.value, reason.value]).toEqual([undefined, ''])
})
