import { beforeEach, expect, test, vi } from 'vitest'

/** The memory as it is after the page has been loaded again. */
async function loadPage() {
  vi.resetModules()
  return (await import('./useVideoProgress')).useVideoProgress()
}
beforeEach(() => localStorage.clear())

test('a video goes on where it was left, after a restart too', async () => {
  const { saveVideoInfo, getVideoId } = await loadPage()
  saveVideoInfo({ id: getVideoId('', 8), currentTime: 10, percent: 0.1 })
  saveVideoInfo({ id: getVideoId(5, 8), currentTime: 20, percent: 0.2 })
  saveVideoInfo({ id: 'r-5', currentTime: 30 })
  const { getCurrentVideoInfo } = await loadPage()
  expect([getCurrentVideoInfo('t-8'), getCurrentVideoInfo('r-5')]).toEqual([
    { id: 't-8', currentTime: 10, percent: 0.1 },
    { id: 'r-5', currentTime: 30 },
  ])
})

test.each(['{', '{"a":1}', 'null'])('stored text that holds no list (%s) is forgotten', async text => {
  localStorage.setItem('videoInfoV2', text)
  const { videoArr, saveVideoInfo } = await loadPage()
  expect(videoArr).toEqual([])
  saveVideoInfo({ id: 'r-5', currentTime: 30 })
  expect((await loadPage()).videoArr).toHaveLength(1)
})
