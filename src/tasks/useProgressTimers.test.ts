/*
 * Runs the timers in a bare app on fake time and reads from the mocked `post` what would have been
 * reported. `after` is the tool of nearly every check: it forgets earlier calls, fires an event,
 * lets time pass and returns the new reports. Time and timers carry on between the calls of one
 * test, so their order matters.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, nextTick, type App } from 'vue'
import { useContentReady } from '@/service/book/contentReady'
import { useVideoProgress } from '@/service/book/useVideoProgress'
import { requestAPI } from '@/service/http/requestAPI'
import { bus, type StudyTimer } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { useProgressTimers } from './useProgressTimers'

const MINUTE = 60_000
const reading: StudyTimer = { type: 'study', params: { articleId: 21 } }
const watching: StudyTimer = { type: 'video', params: { bookId: 12, taskId: 7, resourceId: 9 } }

let app: App
let isTaskDone: boolean
const post = vi.spyOn(requestAPI, 'post')
const completed = vi.fn()

beforeEach(() => {
  // Fake time must begin before the mount, or the timers would start on the real clock.
  vi.useFakeTimers()
  isTaskDone = false
  // `isTaskDone` is read at each call, so a test can change the answer halfway.
  post.mockReset().mockImplementation(async () => ({ status: 200, data: isTaskDone }) as never)
  completed.mockReset()
  bus.on('taskCompletedEvent', completed)
  useUserStore().keepUserInfo({ id: 1, userType: 'student' })
  useFocusStore().setCurrentRoomEnded(false)
  useGlobalStore().setArticleInfo({ id: 21 })
  // Reported as 37: the fraction is cut off, not rounded.
  useGlobalStore().setPercentage(37.9)
  useContentReady().updateArticleReady(true)
  useVideoProgress().saveVideoInfo({ id: 'r-9', currentTime: 30, percent: 0.5 })
  app = createApp({ setup: useProgressTimers, render: () => null })
  app.mount(document.createElement('div'))
})
// Unmounting comes before the real clock returns, so that the fake timers are cleared by their own
// functions.
afterEach(() => {
  app.unmount()
  bus.off('taskCompletedEvent', completed)
  vi.useRealTimers()
})

/** What is reported from an event on, for some time. */
async function after(event: () => void, ms = 0) {
  post.mockClear()
  event()
  // The watcher that starts and stops the interval runs only after Vue's next flush.
  await nextTick()
  await vi.advanceTimersByTimeAsync(ms)
  // A report on a video has a body and shows as its percentage, one on reading shows as its
  // address.
  return post.mock.calls.map(([url, body]) => (body ? (body as { videoPercent: number }).videoPercent : url))
}
const start = (timer: StudyTimer) => () => bus.emit('startTimerEvent', timer)
const stop = (timer: StudyTimer) => () => bus.emit('stopTimerEvent', timer)
const setHidden = (isHidden: boolean) => () => {
  // The getter is replaced before the event, because the listener reads `document.hidden` when it
  // hears it.
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
  document.dispatchEvent(new Event('visibilitychange'))
}

test('reading is reported at once and every minute, but not while a video plays or nobody looks', async () => {
  const studyLog = '/book/studylog?articleId=21&percent=37'
  // Reports at 0, 60 and 120 seconds.
  expect(await after(start(reading), 2 * MINUTE)).toEqual([studyLog, studyLog, studyLog])
  // Each report on a video waits a second to settle: those of 0 and 60 seconds go out at 1 and 61.
  expect(await after(start(watching), MINUTE + 1000)).toEqual([50, 50])
  expect(await after(setHidden(true), MINUTE)).toEqual([])
  expect(await after(stop(watching), MINUTE)).toEqual([50]) // how far it was watched
  // The video has ended meanwhile, so it is the interrupted reading that goes on.
  expect(await after(setHidden(false))).toEqual([studyLog])
  expect(await after(stop(reading), MINUTE)).toEqual([])
})

test('an article’s place is reported once it has been shown, never that of the one before', async () => {
  // Article 21 is still the one shown, so nothing may be sent under the id 22. The id is text here
  // and a number below: they are compared as strings.
  expect(await after(start({ type: 'study', params: { articleId: '22' } }), MINUTE)).toEqual([])
  const showArticle = () => {
    useGlobalStore().setPercentage(80)
    useGlobalStore().setArticleInfo({ id: 22 })
  }
  expect(await after(showArticle)).toEqual(['/book/studylog?articleId=22&percent=80'])
})

test('turning pages takes back nothing of what had been read', async () => {
  useFocusStore().toggleTurnPageMode()
  onTestFinished(useFocusStore().$reset)
  useGlobalStore().setArticleInfo({ id: 21, percent: 60 })
  // The larger of 37.9, the current place, and 60, what had been read.
  expect(await after(start(reading))).toEqual(['/book/studylog?articleId=21&percent=60'])
  useGlobalStore().setPercentage(75)
  // Now 75 is the larger one. The place is read at each report, so moving on needs no new start.
  expect(await after(() => {}, MINUTE)).toEqual(['/book/studylog?articleId=21&percent=75'])
})

test('a video completes its task, even one shorter than a minute', async () => {
  // After half a second the first report is still settling.
  await after(start(watching), 500)
  isTaskDone = true
  // Stopping cancels the settling report and sends its own, hence one 50 and not two.
  expect(await after(stop(watching), MINUTE)).toEqual([50])
  expect(completed.mock.calls).toEqual([[{ taskId: 7, completed: true }]])
})

test('a video that goes on above the next article completes its task, too, and leaves the minutes to that article', async () => {
  await after(start(reading))
  await after(start(watching), 1000)
  const studyLog = '/book/studylog?articleId=21&percent=37'
  // Reading takes over the minutes although the video was never stopped.
  expect(await after(start(reading), MINUTE)).toEqual([studyLog, studyLog])
  isTaskDone = true
  // The stop still reports the video, but leaves the running timer alone, as that one is for
  // reading by now.
  expect(await after(stop(watching), MINUTE)).toEqual([50, studyLog])
  expect(completed.mock.calls).toEqual([[{ taskId: 7, completed: true }]])
})

test.each([
  ['guests', () => useUserStore().keepUserInfo({})],
  ['students of an ended class', () => useFocusStore().setCurrentRoomEnded(true)],
])('%s leave no trace', async (_who, become) => {
  become()
  // Stopping is tried as well, since its report doesn't come from the interval.
  for (const event of [start(reading), start(watching), stop(watching)])
    expect(await after(event, MINUTE)).toEqual([])
})

test('a film whose end the platform hasn’t heard of counts as watched when it is opened again', async () => {
  const { saveVideoInfo } = useVideoProgress()
  saveVideoInfo({ id: 'r-9', currentTime: 60, percent: 1 })
  await after(start(watching))
  const playFromStart = () => saveVideoInfo({ id: 'r-9', currentTime: 1, percent: 0.02 })
  // The percentage was taken at the start, when it stood at 1. Read only when the second is over,
  // it would be 2.
  expect(await after(playFromStart, 1000)).toEqual([100])
})
