/*
 * Checks the rules that turn a task into form values and back into settings, without any screen or
 * server. Most tests build a task with make, pass it through toForm, perhaps change the deadline,
 * and look at the outcome of toSettings or findFault. Dates lie far in the past or future so that
 * results don't depend on the day of the run; one test fixes the clock instead.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { TreeTask } from '@/service/api/tasks'
import { changeDeadline, findFault, normalizeAnswerShow, toForm, toSettings } from './taskSettings'

const [PAST, SOON, LATER] = ['2020-03-05T08:00:00', '2099-03-05T08:00:00', '2099-03-05T09:30:00'] as const
const make = (taskType: TreeTask['taskType'], fields: Partial<TreeTask> = {}): TreeTask => ({
  id: 1,
  articleId: 1,
  taskType,
  ...fields,
})

// Without a deadline 0 isn't on offer, so a stored 0 becomes 2. Unknown text falls back to the
// default: 0 with a deadline, 2 without.
test.each([
  [undefined, true, 0],
  [undefined, false, 2],
  [0, false, 2],
  ['1', false, 1],
  ['老师批阅后显示', true, 2],
  ['作业截止期后显示', false, 2],
  ['随便', true, 0],
])('answers stored as %j, with a deadline: %s, show as %i', (stored, hasDeadline, shown) => {
  expect(normalizeAnswerShow(stored, hasDeadline)).toBe(shown)
})

// 172,800 seconds become 48 hours in the form and 48 × 3600 seconds again when sent. Clearing the
// deadline turns 0 into 2, and the reminder is dropped because it counts back from the deadline.
test('homework without a deadline sends neither that nor a reminder, and shows its answers after grading', () => {
  const form = toForm(make('work', { endTime: SOON, answerShow: 0, remindBeforeSeconds: 172_800 }))
  expect(toSettings(form)).toMatchObject({ endTime: SOON, answerShow: 0, remindBeforeSeconds: 172_800 })
  changeDeadline(form, '')
  expect(toSettings(form)).toMatchObject({ endTime: null, answerShow: 2, remindBeforeSeconds: undefined })
})

// Both forms show 2 before the deadline is set. What tells them apart is storedAnswerShow, which
// is undefined for the fresh one.
test('the first deadline of homework lets answers show after it, unless something else was chosen', () => {
  const [fresh, chosen] = [toForm(make('work')), toForm(make('work', { answerShow: 2 }))]
  for (const form of [fresh, chosen]) changeDeadline(form, '2099/03/05 08:00:00')
  expect([fresh.answerShow, chosen.answerShow]).toEqual([0, 2])
})

// An absent key and a key holding undefined differ here: toForm tests with "in", so {} gives false
// and { isObjective: undefined } gives true.
test('blanks are graded by hand where the record says nothing, by machine where nobody has decided', () => {
  const listed = [{}, { isObjective: undefined }, { isObjective: false }, { isObjective: true }]
  const read = (fields: Partial<TreeTask>) => toForm(make('exam', fields)).grading.isObjective
  expect(listed.map(read)).toEqual([false, true, false, true])
})

// Ticked but without a time, neither field is sent, so what the server holds isn't overwritten by
// a half-filled form.
test('timed publishing is sent with its time only, and ends when it is unticked', () => {
  const send = (fields: Partial<TreeTask>) => {
    const { isTimed, publishTime } = toSettings(toForm(make('post', fields)))
    return [isTimed, publishTime]
  }
  expect(send({})).toEqual([false, null])
  expect(send({ isTimed: true })).toEqual([undefined, undefined])
  expect(send({ isTimed: true, publishTime: SOON })).toEqual([true, SOON])
})

const exam = (startTime?: string, endTime?: string, isPublished = false) =>
  make('exam', { startTime, endTime, isPublished })
// The first message counts all forms, then those lacking times: 2 and 1 for two exams of which one
// has no end. Homework without a deadline is a fault only when publishing, as the third row shows.
test.each<[string | undefined, TreeTask[], boolean?]>([
  [undefined, [exam(SOON, LATER), make('work')]],
  ['总任务有2个，剩余1个任务未设置时间！', [exam(SOON, LATER), exam(SOON)]],
  ['总任务有1个，剩余1个任务未设置时间！', [make('work')], true],
  ['选择时间不能早于当前时间！', [exam(SOON, LATER), exam(PAST, LATER)]],
  ['选择时间不能早于当前时间！', [make('work', { endTime: PAST })]],
  ['截止时间不能等于开始时间！', [exam(SOON, LATER), exam(SOON, SOON)]],
  ['定时发布时间不能早于当前时间！', [make('post', { isTimed: true, publishTime: PAST })]],
])('%s', (fault, tasks, isPublishing = false) => {
  expect(findFault(tasks.map(toForm), isPublishing)).toBe(fault)
})

// Times are rounded up to the end of their minute: 08:00:10 counts as 08:00:59, still ahead of
// 08:00:50, while 07:59:50 counts as 07:59:59 and is over.
test('an exam may begin in the minute in which it is set', () => {
  vi.useFakeTimers({ now: new Date('2030-03-05T08:00:50') })
  onTestFinished(() => void vi.useRealTimers())
  const begin = (time: string) => findFault([toForm(exam(`2030-03-05T${time}`, LATER))], false)
  expect(begin('08:00:10')).toBeUndefined()
  expect(begin('07:59:50')).toBe('选择时间不能早于当前时间！')
})

// One exam for each condition: the second has begun but isn't published, the third is published
// but hasn't begun.
test('only a published exam that has begun is locked', () => {
  const tasks = [exam(PAST, LATER, true), exam(PAST, LATER), exam(SOON, LATER, true)]
  expect(tasks.map(task => toForm(task).isLocked)).toEqual([true, false, false])
})
