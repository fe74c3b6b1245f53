import { expect, test } from 'vitest'
import { createTeaching, updateTeaching } from '@/service/api/teaching'
import type { TeachingActivityForm } from '@/service/api/activityRecords'
import { server } from '../../../tests/setup/server'
import { createSaving } from './createSaving'

function begin(name: string) {
  server.signIn('wang')
  const save = createSaving<Omit<TeachingActivityForm, 'bookId' | 'semesterId'>>(
    { bookId: '12', semesterId: '51' },
    'Vote',
    createTeaching,
    updateTeaching,
  )
  const option = [{ code: 'A', content: '图' }]
  return { save, form: { name, type: 'Vote' as const, roomIds: [201], isPublish: true, option } }
}

test('an activity whose answer got lost isn’t started twice', async () => {
  const { save, form } = begin('先讲图还是先讲查找')
  server.fail('/teaching', 0)
  await expect(save(form)).rejects.toThrow()
  const { id } = (await save(form))!
  const started = server.db.activities.filter(({ name }) => name === form.name)
  expect(started.map(one => one.id)).toEqual([id])
})

test('a vote with the words of an earlier one is started, though the first try failed', async () => {
  const earlier = server.db.activities.find(({ type, endTime }) => type === 'vote' && endTime)!
  const { save, form } = begin(earlier.name)
  server.fail('/teaching')
  expect(await save(form)).toBeUndefined()
  expect((await save(form))!.id).toBe(server.db.activities.at(-1)!.id)
  expect(server.db.activities.filter(({ name }) => name === earlier.name)).toHaveLength(2)
})
