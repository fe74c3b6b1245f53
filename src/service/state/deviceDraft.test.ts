/*
 * Checks that a draft too large for the device is stored again without its unfinished picture.
 */
import { expect, test, vi } from 'vitest'
import { openDeviceDraft } from './deviceDraft'

test('what was written stays on the device when a photo on its way to the platform has no room there', () => {
  const store = Storage.prototype.setItem
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    // The photo alone exceeds this limit, so the first write fails; the lightened draft fits.
    if (text.length > 1000) throw new DOMException('full', 'QuotaExceededError')
    store.call(this, key, text)
  })
  const draft = openDeviceDraft<string>('answers', 1)
  const photo = `<img alt="" src="data:image/jpeg;base64,${'A'.repeat(1000)}">`
  // Only the `data:` picture gives way to a notice.
  draft.keep({ base: '', written: `<p>答${photo}<img src="https://x.cn/1.png">案</p>` })
  expect(draft.find()?.written).toBe(
    '<p>答［图片没有上传完，请重新添加］<img src="https://x.cn/1.png">案</p>',
  )
})
