/*
 * Holds a line at the window's top while blocks above and below it change height, in a real
 * browser because layout, scrolling and resize observation all take part.
 */
import { expect, onTestFinished, test } from 'vitest'
import { holdPlace } from './holdPlace'
import { getPageTop } from './pagePosition'

test('a place near the end of a text is held while the text below it gets shorter, too', async () => {
  const text = document.createElement('div')
  text.innerHTML = '<p style="height: 3000px"></p><p>读到这里</p><p style="height: 500px"></p>'
  document.body.append(text)
  const [above, line, below] = text.querySelectorAll('p')
  const release = holdPlace(text, () => getPageTop(line!))
  onTestFinished(() => {
    release()
    text.remove()
  })
  const setHeight = async (block: HTMLElement, height: number) => {
    block.style.height = `${height}px`
    // Resize observers run after a frame's animation callbacks, so the timeout resolves once the
    // place has been corrected.
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  }
  await setHeight(below!, 400)
  below!.style.height = '100px'
  // Reading scrollY forces a layout with the short text, so the browser moves the page up before
  // the observer runs. That must not pass for the reader's own scrolling.
  expect(window.scrollY).toBeLessThan(3000) // laid out in between, as for measuring
  await setHeight(below!, innerHeight)
  await setHeight(above!, 3500)
  expect(Math.round(line!.getBoundingClientRect().top)).toBe(0)
})
