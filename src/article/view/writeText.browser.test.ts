import { expect, test } from 'vitest'
import { writeText } from './writeText'

test('a text in several portions comes whole and in order', async () => {
  const blocks = Array.from({ length: 2000 }, (_, n) => `<p>第${n}段</p>\n`)
  const html = `开头${blocks.join('')}结尾`
  const text = document.createElement('div')
  await writeText(text, html, undefined, new AbortController().signal)
  expect(text.innerHTML).toBe(html)
})
