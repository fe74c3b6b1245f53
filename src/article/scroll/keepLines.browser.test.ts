/*
 * Checks that keepLines moves the page along when the first paragraph changes its height, so that
 * a line further down stays put, and that it takes up a new position after the reader has
 * scrolled.
 */
import { expect, onTestFinished, test } from 'vitest'
import { keepLines } from './keepLines'

test('the lines that are being read stay in place while the text above them changes', async () => {
  const text = document.createElement('div')
  text.style.overflowAnchor = 'none' // as in Safari
  text.innerHTML = Array.from({ length: 60 }, (_, n) => `<p data-block-id="${n}">第${n}段</p>`).join('')
  document.body.append(text)
  const stop = keepLines(text)
  onTestFinished(() => {
    stop()
    text.remove()
  })
  const [first, line] = ['0', '30'].map(id => text.querySelector<HTMLElement>(`[data-block-id="${id}"]`)!)
  const getTop = () => Math.round(line!.getBoundingClientRect().top)
  // Longer than the 100 ms of stillness after which keepLines notes the line to hold.
  const rest = () => new Promise(resolve => setTimeout(resolve, 200))
  const expectKept = async (heights: number[]) => {
    const top = getTop()
    for (const height of heights) {
      first!.style.height = `${height}px`
      // Resize observers report after the callbacks of an animation frame, so a timeout set in one
      // runs once the page has been corrected.
      await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
      expect(getTop()).toBe(top)
    }
  }

  line!.scrollIntoView({ behavior: 'instant' })
  await rest()
  await expectKept([300, 500, 100])
  window.scrollBy({ top: -90, behavior: 'instant' }) // the reader goes elsewhere
  await rest()
  await expectKept([400])
})
