/*
 * Checks that download addresses are reduced to an API path without its prefix, or else kept as a
 * whole address, whether given directly or carried inside another address.
 */
import { expect, test } from 'vitest'
import { resolveDownload } from './resolveDownload'

/**
 * Base64 may hold "+", which a query would read as a space, hence the encoding.
 */
const carried = (target: string) => `https://cdn.demo.cn/get?url=${encodeURIComponent(btoa(target))}`

test.each([
  ['/api-v2/file/5?key=a', '/file/5?key=a'],
  ['https://demo.cn/api-v2/file/5?key=a', '/file/5?key=a'],
  [carried('/api-v2/file/5?key=a'), '/file/5?key=a'],
  [carried('https://files.demo.cn/a.md'), 'https://files.demo.cn/a.md'],
  ['https://files.demo.cn/a.md?sign=1', 'https://files.demo.cn/a.md?sign=1'],
])('%s leads to %s', (address, target) => {
  expect(resolveDownload(address)).toBe(target)
})
