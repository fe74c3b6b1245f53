/*
 * Runs the font script twice on a page with a frame and expects one style element in each
 * document, since the script is run again whenever the web view's address changes.
 */
import { expect, test } from 'vitest'
import { fixedFontScaleScript } from './inAppWebView'

test('a page and the frames in it keep their text size, however often they are asked to', async () => {
  const frame = document.createElement('iframe')
  frame.srcdoc = '<p>附录</p>'
  // The handler is set before the frame is attached, so the load can't be missed.
  const loaded = new Promise(resolve => (frame.onload = resolve))
  document.body.append(frame)
  await loaded
  // The function sees globals only, as the script does in a foreign page; a reference to an import
  // would fail here.
  for (let visit = 0; visit < 2; visit++) new Function(fixedFontScaleScript)()
  for (const page of [document, frame.contentDocument!]) {
    expect(page.querySelectorAll('[data-fixed-font-scale="1"]')).toHaveLength(1)
    expect(getComputedStyle(page.body).getPropertyValue('text-size-adjust')).toBe('100%')
  }
})
