/*
 * Follows a picture's key into an address and back again. buildImageUrl encodes a raw key but
 * leaves an encoded one alone, and readFileKey takes off the host, style and version to recover
 * the key. The origins set by the first test stay in the shared settings, and the address test
 * after it builds on them.
 */
import { expect, test } from 'vitest'
import { settings } from '../settings'
import { readFileKey } from './readFileKey'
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

// A single character outside the plain set marks the whole key as raw, so in "销量%20年" even "%20"
// is part of the name and becomes "%2520". A "?" stays only before something like "v=".
test.each([
  ['uploads/7_C#截图.png', 'uploads/7_C%23截图.png'],
  ['uploads/7_100%完成.png', 'uploads/7_100%25完成.png'],
  ['uploads/7_销量%20年.png', 'uploads/7_销量%2520年.png'],
  ['uploads/7_what?.png', 'uploads/7_what%3F.png'],
  ['figure/stack%3A%20A.svg', 'figure/stack%3A%20A.svg'], // it came encoded
  ['cover/12.png?v=2', 'cover/12.png?v=2'],
  ['cover/C%23.png?v=2', 'cover/C%23.png?v=2'],
])('the picture with the key %s has an address that leads to it', (key, path) => {
  expect(buildImageUrl(key)).toBe(`${settings.cdnOrigin}/files/${path}`)
})

// "!screenshow" is cut off as a style, but the "!" in "OK!.png" stays, because a dot follows it
// and a style consists of word characters up to the end. An address without "/files/" comes back
// whole.
test.each([
  ['https://cdn.test/files/uploads/7_C%23%E6%88%AA%E5%9B%BE.png!screenshow', 'uploads/7_C#截图.png'],
  ['https://cdn.test/files/uploads/7_OK!.png?v=1', 'uploads/7_OK!.png'],
  ['uploads/7_100%完成.png', 'uploads/7_100%完成.png'],
  ['https://school.test/logo.png', 'https://school.test/logo.png'],
])('the picture at %s is known by %s', (image, key) => {
  expect(readFileKey(image)).toBe(key)
})

test('a QR code holds the whole text', () => {
  // Unencoded, the "&" would end the parameter after "a".
  expect(new URL(getQrcodeUrl('a&b=班级'), location.origin).search).toBe('?text=a%26b%3D%E7%8F%AD%E7%BA%A7')
})
