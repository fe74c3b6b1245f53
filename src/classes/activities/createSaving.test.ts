import { expect, test } from 'vitest'
import { createTeaching, updateTeaching } from '@/service/api/teaching'
import type { TeachingActivityForm } from '@/service/api/activityRecords'
import { server } from '../../../tests/setup/server'
import { createSaving } from './createSaving'

test('an activity whose answer got lost isn’t started twice', async () => {
  server.signIn('wang')
  const save = createSaving<Omit<TeachingActivityForm, 'bookId' | 'semesterId'>>(
    { bookId: '12', semesterId: '51' },
    'Vote',
    createTeaching,
    updateTeaching,
  )
  const form = {
    name: '先讲图还是先讲查找',
    type: 'Vote' as const,
    roomIds: [201],
    isPublish: true,
    option: [{ code: 'A', content: '图' }],
  }
  server.fail('/teaching', 0)
  await expect(save(form)).rejects.toThrow()
  const { id } = (await save(form))!
  const started = server.db.activities.filter(({ name }) => name === form.name)
  expect(started.map(one => one.id)).toEqual([id])
})
