/*
 * Follows one edited map through a full device storage and a restarted page until it is forgotten.
 */
import { expect, test, vi } from 'vitest'
import { createEmptyDocument } from './mindMapDocument'
import { openUnsavedMap } from './unsavedMaps'

test('edits of a map whose pictures find no room on the device come back with the pictures of the platform’s map', async () => {
  const store = Storage.prototype.setItem
  // The picture alone is longer than 1000 characters, so a text fits just when a short name stands
  // for it.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    if (text.length > 1000) throw new DOMException('full', 'QuotaExceededError')
    store.call(this, key, text)
  })
  const image = `data:image/jpeg;base64,${'A'.repeat(1000)}`
  const draw = (text: string) => ({
    ...createEmptyDocument(),
    root: { data: { text: `<img src="${image}">${text}`, image } },
  })
  openUnsavedMap(12).keep({ base: { came: [], sent: [] }, written: draw('乙') })

  // Fresh modules start with an empty inMemory, which leaves the device's copy as the source.
  vi.resetModules() // the page has ended
  const left = (await import('./unsavedMaps')).openUnsavedMap(12)
  expect(left.restore()).toBeNull()
  expect(left.restore(draw('甲'))?.written).toEqual(draw('乙'))
  left.forget(draw('乙'))
  expect(left.find()).toBeNull()
})
