import { expect, test } from 'vitest'
import { settings } from '../settings'
import { buildImageUrl, getAvatarUrl, getCoverUrl, getQrcodeUrl } from './imageUrl'

test('pictures come in the size that is asked for, and have a placeholder', () => {
  Object.assign(settings, { cdnOrigin: 'https://cdn.test', fileServerOrigin: 'https://files.test' })
  expect([buildImageUrl('abc'), getCoverUrl('abc'), getCoverUrl(''), getAvatarUrl(null)]).toEqual([
    'https://cdn.test/files/abc',
    'https://cdn.test/files/abc!screenshow',
    'https://files.test/largecover/',
    'https://files.test/largeavatar/',
  ])
})

test('a QR code holds the whole text', () => {
  expect(new URL(getQrcodeUrl('a&b=班级'), location.origin).search).toBe('?text=a%26b%3D%E7%8F%AD%E7%BA%A7')
})
