/*
 * Runs the real reader screen to check the bar that plays recordings and its place among other
 * floating parts. The first test follows the labels of the play buttons, which show what the audio
 * store reports, from tap to tap and out of the reader. The second adds a video and measures boxes
 * on the page, since the bar, the small film, the text and the menu must not overlap.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '@/service/settings'
import { openScreen } from '../../tests/setup/openScreen'
import { previewVideo } from './previewVideo'

test('a recording of the text plays in a bar while one reads on, one at a time, and ends with the reading', async () => {
  const { app, router } = await openScreen('/reader/14/read/1413', { as: 'lin', width: 1440 })
  const bar = page.getByRole('region', { name: '音频播放' })
  // Looked up anew at each call, so polling sees the buttons that are on the page at that moment.
  const buttons = () => app.findAll('.audio-play-btn').map(({ element }) => element as HTMLElement)
  const labels = () => buttons().map(button => button.ariaLabel)
  const tap = (index: number) => page.elementLocator(buttons()[index]!).click()
  await expect.poll(labels).toEqual(['播放', '播放'])

  await tap(0)
  await expect.element(bar).toHaveTextContent('F、升F、G、降G')
  await expect.poll(labels).toEqual(['暂停', '播放'])
  await bar.getByRole('button', { name: '静音' }).click()
  await tap(1)
  await expect.poll(labels).toEqual(['播放', '暂停'])
  await expect.element(bar).not.toHaveTextContent('F、升F、G、降G')
  // A new recording resets its elapsed time and length, but the store keeps the volume, so the
  // second one starts muted as well.
  await expect.element(bar.getByRole('button', { name: '取消静音' })).toBeVisible()
  await bar.getByRole('button', { name: '暂停' }).click()
  await expect.poll(labels).toEqual(['播放', '播放'])

  await router.push('/personal')
  await expect.element(bar).not.toBeInTheDocument()
})

test('a film that begins silences the recording; small, it covers neither its bar nor the end of the text', async () => {
  const { app, router } = await openScreen('/reader/14/read/1413', { as: 'lin' })
  const findRecording = () => app.find('.audio-play-btn')
  await expect.poll(() => findRecording().exists()).toBe(true)
  await page.elementLocator(findRecording().element).click()
  await expect.poll(() => findRecording().attributes('aria-label')).toBe('暂停')
  await previewVideo({ url: `${settings.cdnOrigin}/files/video/stack.mp4` })
  // The recording is paused, not taken away: the bar has to stay for the measurements that follow.
  await expect.poll(() => findRecording().attributes('aria-label')).toBe('播放')

  await page.getByRole('button', { name: '画中画' }).click()
  const getTop = (selector: string) => document.querySelector(selector)!.getBoundingClientRect().top
  const film = document.querySelector('.viewer')!
  await expect.poll(() => film.getBoundingClientRect().bottom).toBeLessThan(getTop('.audio-bar'))
  // The browser stops such a scroll at the page's end, so each round measures the text at its
  // lowest position.
  await expect
    .poll(() => {
      scrollTo({ top: 1e6, behavior: 'instant' }) // the text still grows
      return document.querySelector('.next-article')!.getBoundingClientRect().bottom
    })
    .toBeLessThan(getTop('.viewer'))
  document.getElementById('closeVideo')!.click()

  await router.push('/reader/14/resource')
  await expect.poll(() => document.querySelector('.resource-card')).toBeTruthy()
  expect(document.querySelector('.audio-bar')!.getBoundingClientRect().bottom).toBeLessThanOrEqual(
    getTop('.bottom-menu'),
  )
})
