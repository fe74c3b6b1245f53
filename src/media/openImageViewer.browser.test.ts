/*
 * Opens the viewer on the real page and reads its state from the document, as `openImageViewer`
 * returns nothing to wait for. One test goes through a repeated opening, another list, a step to
 * the next picture and closing.
 */
import { expect, test } from 'vitest'
import { settings } from '@/service/settings'
import { openImageViewer } from './openImageViewer'

const viewers = () => document.querySelectorAll('.viewer-container')
const shown = () => document.querySelector<HTMLImageElement>('.viewer-canvas img')?.src

test('one viewer shows the chosen picture, and leaves nothing behind', async () => {
  const files = `${settings.cdnOrigin}/files`
  const picture = document.createElement('canvas').toDataURL()
  openImageViewer(0, [picture])
  openImageViewer(0, [picture]) // a double click: the first one's picture is loaded, but doesn't know yet
  await expect.poll(shown).toBe(picture)

  // The upload key in the middle gets the server's address with its suffix; the last one is
  // already a full address and loses the suffix.
  openImageViewer(1, [picture, 'figure/stack%3A%20A.svg', `${files}/figure/stack%3A%20B.svg!screenshow`])
  await expect.poll(shown).toBe(`${files}/figure/stack%3A%20A.svg!screenshow`)
  expect(viewers()).toHaveLength(1)
  document.querySelector<HTMLElement>('.viewer-next')!.click()
  await expect.poll(shown).toBe(`${files}/figure/stack%3A%20B.svg`) // the whole picture, not the server's small one

  document.querySelector<HTMLElement>('.viewer-close')!.click()
  await expect.poll(viewers).toHaveLength(0)
})
