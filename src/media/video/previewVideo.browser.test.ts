/*
 * Plays demo videos through `previewVideo` and checks what outlasts a player: the place in a
 * video, the chosen speed and the timer events. Before each test the video is looked up, a small
 * app with a router is mounted and the settings of book 12 are written; after it the viewer is
 * closed. The tests share `stack` and `id`, and most save a place under `id` first to decide where
 * playing begins.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h, markRaw } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { getBookTextResources } from '@/service/api/books'
import { writeBookExtendedSettings } from '@/service/book/extendedSettings'
import { useVideoProgress } from '@/service/book/useVideoProgress'
import { platformFlags } from '@/service/native/platformFlags'
import { settings } from '@/service/settings'
import { bus } from '@/service/state/bus'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../../tests/setup/onServer'
import { previewVideo } from '../previewVideo'

const { getCurrentVideoInfo, saveVideoInfo } = useVideoProgress()

/** A video of a demo book. */
async function findFilm(bookId: number, articleId: number, name: string) {
  const { data } = await getBookTextResources({ bookId, articleId, from: 'read' })
  const items = data.flatMap(group => group.items)
  // Found by its name, as the id comes from the server; a name that isn't in the text throws here.
  return { bookId, resourceId: items.find(item => item.name === name)!.resourceId! }
}
let stack: Awaited<ReturnType<typeof findFilm>>
/** Under which the place in it is kept. */
let id: string

const findVideo = () => document.querySelector('video')!
/** Nobody has touched this page: it may only play without sound. */
async function playFrom(second: number) {
  // Waits for the resumed place before playing, so a video that began at 0 can't simply play on
  // until it passes. Until there is a video the value is undefined, and the poll goes on.
  await expect.poll(() => findVideo()?.currentTime).toBeGreaterThanOrEqual(second)
  findVideo().muted = true
  await findVideo().play()
  await expect.poll(() => findVideo().currentTime).toBeGreaterThan(second)
}

async function close() {
  // Does no harm when nothing is open, so it may run again after a test that has closed its video
  // itself.
  document.getElementById('closeVideo')?.click()
  await expect.poll(() => document.querySelector('.viewer')).toBeNull()
}

beforeEach(async () => {
  stack = await findFilm(12, 1232, '顺序栈的入栈与出栈过程演示')
  id = `r-${stack.resourceId}`
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', component: { render: () => null } }],
  })
  // Without `markRaw` the reactive store would hand out a proxy of the router that unwraps its
  // refs, and `currentRoute.value` would be lost.
  Object.assign(useUserStore(), { $router: markRaw(router) })
  // Installing the router in an app starts its first navigation.
  mount({ render: () => h('div') }, { global: { plugins: [router] } })
  writeBookExtendedSettings(12, {})
})
afterEach(close)

test('a video goes on where it was left, also after a look that was too short to load it', async () => {
  saveVideoInfo({ id, currentTime: 12, percent: 0.6 })
  // Not awaited: the viewer is closed as soon as its video element exists. The 0 of a video that
  // hasn't loaded must not replace the saved 12.
  void previewVideo(stack)
  await expect.poll(findVideo).toBeTruthy()
  await close()
  expect(getCurrentVideoInfo(id)).toMatchObject({ currentTime: 12 })

  await previewVideo(stack)
  await playFrom(12)
  await close()
  expect(getCurrentVideoInfo(id)!.currentTime).toBeGreaterThan(12)
})

test('a video whose address has run out gets another one, and goes on where it stopped', async () => {
  saveVideoInfo({ id, currentTime: 12, percent: 0.6 })
  const expired = { status: true, data: `${settings.cdnOrigin}/files/video/expired.mp4` }
  await onServer((server, answer) => server.answer('/file/video', answer), expired)
  await previewVideo(stack)
  // Two quick clicks must still leave a single video, which the count at the end checks.
  await page.getByRole('button', { name: '重新加载' }).dblClick()
  await playFrom(12)
  await expect.poll(() => document.querySelectorAll('video').length).toBe(1)
})

test('the time is counted while a video plays, and its place is known when counting ends', async () => {
  const events: string[] = []
  const onStart = () => events.push('start')
  // Reads the saved place inside the handler, so it must be written before the event goes out:
  // saved later, this would say 3 instead of 8.
  const onStop = () => events.push(`stop at ${Math.trunc(getCurrentVideoInfo(id)!.currentTime)}`)
  bus.on('startTimerEvent', onStart)
  bus.on('stopTimerEvent', onStop)
  saveVideoInfo({ id, currentTime: 3 })
  await previewVideo(stack)
  await playFrom(3)
  findVideo().currentTime = 8
  findVideo().pause()
  await expect.poll(() => events).toEqual(['start', 'stop at 8'])
  await findVideo().play()
  // The timer must run again before the viewer closes, or closing would have nothing to stop and
  // the fourth event would be missing.
  await expect.poll(() => events.length).toBe(3)
  await close()
  expect(events).toEqual(['start', 'stop at 8', 'start', expect.stringMatching(/^stop at/)])
  bus.off('startTimerEvent', onStart)
  bus.off('stopTimerEvent', onStop)
})

test('where the book forbids it, nothing is skipped or hurried, until the end has been seen', async () => {
  writeBookExtendedSettings(12, { allowDragProgress: false, allowSpeedControl: false })
  // A stored speed of 2 must not get around the book's ban, so the video is expected to play at 1.
  localStorage.setItem('videoRateVal', '2x')
  saveVideoInfo({ id, currentTime: 16 })
  await previewVideo(stack)
  await playFrom(16)
  expect(findVideo().playbackRate).toBe(1)
  await expect.element(page.getByTitle('播放速度')).not.toBeVisible()
  findVideo().pause()
  const place = findVideo().currentTime
  // One jump ahead and one back from a place just past 16. Both are far beyond the tolerance of
  // 0.3 seconds in `lockProgress`, and the video hasn't ended yet, so each is put back.
  for (const jump of [19.6, 2]) {
    findVideo().currentTime = jump
    await expect.poll(() => Math.abs(findVideo().currentTime - place)).toBeLessThan(1)
  }
  await findVideo().play()
  // The video lasts 20 seconds, so some four are left to play from 16.
  await expect.poll(() => findVideo().ended, { timeout: 15_000 }).toBe(true)
  // Playing an ended video makes the browser seek to its start. That jump back is allowed once the
  // end was reached, and the furthest point falls with it.
  await findVideo().play()
  await expect.poll(() => findVideo().currentTime).toBeLessThan(place)
  await playFrom(0.5)
})

test('the speed that was chosen holds for the next video', async () => {
  await previewVideo({ url: `${settings.cdnOrigin}/files/video/stack.mp4` })
  await playFrom(0)
  findVideo().playbackRate = 1.5
  // The browser reports a new rate in a later event, and only then is it stored. The next video
  // reads "1.5x" back as 1.5.
  await expect.poll(() => localStorage.getItem('videoRateVal')).toBe('1.5x')
  await previewVideo({ url: `${settings.cdnOrigin}/files/video/partition.mp4` })
  await playFrom(0)
  expect(findVideo().playbackRate).toBe(1.5)
})

test('whoever may not see a video hears why', async () => {
  // The refusal doesn't reject here: `previewVideo` catches it and shows the message.
  await previewVideo(await findFilm(15, 1511, '尚未开放的视频'))
  await expect.element(page.getByText('该视频将在开课后开放')).toBeVisible()
  expect(document.querySelector('.viewer')).toBeNull()
})

test('the full screen on iOS keeps to the book’s rules', async () => {
  // Only dragging is forbidden, so the slider is disabled and the skip button is absent, while the
  // speed can still be chosen.
  writeBookExtendedSettings(12, { allowDragProgress: false })
  platformFlags.isIos = true
  await previewVideo(stack)
  // Reset before the first expectation, so a failure below can't leave the flag set for other
  // tests.
  platformFlags.isIos = false
  await page.getByRole('button', { name: '全屏' }).click()
  await userEvent.click(document.querySelector('.custom-video-player')!)
  await expect.element(page.getByRole('slider', { name: '进度' }).last()).toBeDisabled()
  await expect.element(page.getByText('00:20')).toBeVisible()
  expect(page.getByRole('button', { name: '前进10秒' }).query()).toBeNull()
  await page.getByRole('button', { name: '倍速' }).click()
  await page.getByRole('button', { name: '1.25x' }).click()
  expect(findVideo().playbackRate).toBe(1.25)
  await page.getByRole('button', { name: '小窗口' }).click()
  await expect.element(page.getByRole('button', { name: '恢复' })).toBeVisible()
})
