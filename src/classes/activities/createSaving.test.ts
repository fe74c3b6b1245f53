/*
 * Checks against the test server that `createSaving` starts no activity twice and leaves a begun
 * one as first sent, even when an answer gets lost. `begin` signs in and returns a fresh `save`
 * with a form to match; a second call plays the page opened anew, as nothing kept in the first
 * closure is left. The tests then break or hold requests, save again, and count what the server's
 * database holds under the form's name.
 */
import { expect, test } from 'vitest'
import { createTeaching, getTeaching, updateTeaching } from '@/service/api/teaching'
import type { TeachingActivity, TeachingActivityForm } from '@/service/api/activityRecords'
import { server } from '../../../tests/setup/server'
import { createSaving } from './createSaving'

/**
 * By default `opened` lists no classes, so `findBegun` can't match an activity that has some; the
 * tests without `opened` thus rest on what `saveOnce` finds in the record.
 */
function begin(name: string, opened = { name: '', roomIds: [] as number[] }) {
  server.signIn('wang')
  const { save } = createSaving<Omit<TeachingActivityForm, 'bookId' | 'semesterId'>, TeachingActivity>(
    { bookId: '12', semesterId: '51' },
    {
      type: 'Vote',
      opened,
      create: createTeaching,
      update: updateTeaching,
      read: getTeaching,
      describe: stored => stored,
    },
  )
  const option = [{ code: 'A', content: '图' }]
  return { save, form: { name, type: 'Vote' as const, roomIds: [201], isPublish: true, option } }
}

test.each(['there', 'still gone'])(
  'what lost its answer isn’t started twice; as its form opened, the network was %s',
  async network => {
    if (network !== 'there') server.fail('/teaching/list')
    const { save, form } = begin('先讲图还是先讲查找')
    server.fail('/teaching', 0)
    await expect(save(form, '发布成功')).rejects.toThrow()
    const { id } = (await save(form, '发布成功'))!
    const started = server.db.activities.filter(({ name }) => name === form.name)
    // Comparing the list of ids checks two things at once: there is one activity, and it is the
    // one the second `save` reported.
    expect(started.map(one => one.id)).toEqual([id])
  },
)

test('on a slow line, nothing is started before the earlier activities are known', async () => {
  const release = server.hold('/teaching/list')
  const { save, form } = begin('先讲图还是先讲查找')
  const isStarted = () => server.db.activities.some(({ name }) => name === form.name)
  const saving = save(form, '发布成功')
  // Gives a start that came too early time to reach the database; without the wait, the next check
  // would pass for any order.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(isStarted()).toBe(false)
  release()
  await saving
  expect(isStarted()).toBe(true)
})

test('a vote with the words of an earlier one is started, though the first try failed', async () => {
  const earlier = server.db.activities.find(({ type, endTime }) => type === 'vote' && endTime)!
  const { save, form } = begin(earlier.name)
  server.fail('/teaching')
  // An answer whose status isn't 200 makes `save` return undefined, whereas a lost answer makes it
  // reject.
  expect(await save(form, '发布成功')).toBeUndefined()
  expect((await save(form, '发布成功'))!.id).toBe(server.db.activities.at(-1)!.id)
  // The ended vote and the new one: an equal name alone must not count as proof that the first try
  // worked.
  expect(server.db.activities.filter(({ name }) => name === earlier.name)).toHaveLength(2)
})

test.each([
  { change: 'kept as a draft', changed: { isPublish: false } },
  { change: 'started for one more class', changed: { roomIds: [201, 202] } },
])('what has begun although its answer got lost can’t be $change', async ({ changed }) => {
  const { save, form } = begin('先讲图还是先讲查找')
  server.fail('/teaching', 0)
  await expect(save(form, '发布成功')).rejects.toThrow()
  expect(await save({ ...form, ...changed }, '发布成功')).toMatchObject({ hasBegun: true })
  expect(document.body.textContent).toContain('活动已经开始，内容以第一次提交的为准')
  // Still one activity with class 201 alone, so the second form was neither sent as an update nor
  // started beside it.
  expect(server.db.activities.filter(({ name }) => name === form.name)).toMatchObject([{ roomIds: [201] }])
})

test('an older draft of the same name stays what it is', async () => {
  const { save, form } = begin('先讲图还是先讲查找')
  await save({ ...form, isPublish: false }, '暂存成功')
  const { save: saveAgain } = begin(form.name)
  server.fail('/teaching')
  await saveAgain(form, '发布成功')
  await saveAgain(form, '发布成功')
  expect(server.db.activities.filter(({ name }) => name === form.name)).toHaveLength(2)
})

test('a form that an ended page has left starts nothing twice, and isn’t taken for what began long ago', async () => {
  const earlier = server.db.activities.find(
    ({ type, startTime, endTime }) => type === 'vote' && startTime && !endTime,
  )!
  const { save, form } = begin(earlier.name, earlier)
  // Sends the very classes of `opened`, because `findBegun` compares name and classes with those
  // when the page is opened again. The earlier vote matches both too, but `isJustMade` rules it
  // out.
  const { id } = (await save({ ...form, roomIds: earlier.roomIds }, '发布成功'))!
  expect(id).not.toBe(earlier.id)
  const { save: saveAgain } = begin(earlier.name, earlier)
  expect(await saveAgain(form, '发布成功')).toMatchObject({ id, hasBegun: true })
  // The begun activity is still found, but its name differs from the form's, so this counts as a
  // new one.
  expect((await saveAgain({ ...form, name: '另一个' }, '发布成功'))!.id).not.toBe(id)
})
