/*
 * Plays taps on a large GIF inside an article and checks who gets to hear them: the loader, which
 * listens in the capture phase, or the article's own click handler.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import {
  addGifReplayIcon,
  bindLargeGifLoader,
  getGifSource,
  isLargeGifPending,
  unbindLargeGifLoader,
} from './largeGif'

/**
 * One article serves all tests and is never put into the page; clicks travel up through it all the
 * same.
 */
const article = document.createElement('article')
const onClick = vi.fn()
article.addEventListener('click', onClick)

beforeEach(() => {
  onClick.mockClear()
  // The binding hangs on the article, not on its content, so new markup alone wouldn't remove it.
  unbindLargeGifLoader(article)
  article.innerHTML =
    '<p><img class="large-gif" src="https://a.test/still.jpg" data-full-gif="https://a.test/full.gif"></p>'
})

test('the first tap on a large GIF only sets it going, the second reaches the article', () => {
  const image = article.querySelector('img')!
  const onGifLoaded = vi.fn()
  bindLargeGifLoader(article, { onGifLoaded })
  // Binding twice must still lead to a single call of `onGifLoaded`.
  bindLargeGifLoader(article, { onGifLoaded })
  expect([isLargeGifPending(image), getGifSource(image)]).toEqual([true, 'https://a.test/still.jpg'])
  image.click()
  expect([isLargeGifPending(image), getGifSource(image)]).toEqual([false, 'https://a.test/full.gif'])
  expect(onGifLoaded).toHaveBeenCalledExactlyOnceWith(image, 'https://a.test/full.gif')
  expect(onClick).not.toHaveBeenCalled()
  // The picture is no longer pending, so the loader lets this click through.
  image.click()
  expect(onClick).toHaveBeenCalledOnce()
})

test('an article that was left hears its taps itself', () => {
  bindLargeGifLoader(article)
  unbindLargeGifLoader(article)
  article.querySelector('img')!.click()
  expect(onClick).toHaveBeenCalledOnce()
})

test('a GIF has one replay button', () => {
  const image = article.querySelector('img')!
  addGifReplayIcon(image)
  addGifReplayIcon(image)
  expect(article.querySelectorAll('[title=重新播放]')).toHaveLength(1)
})
