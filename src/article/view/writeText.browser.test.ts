/*
 * Checks that writeText delivers a long text complete, and how much of it is there before the
 * first wait.
 */
import { expect, test } from 'vitest'
import { writeText } from './writeText'

test('a text in several portions comes whole and in order', async () => {
  const blocks = Array.from({ length: 2000 }, (_, n) => `<p>第${n}段</p>\n`)
  const html = `开头${blocks.join('')}结尾`
  const text = document.createElement('div')
  await writeText(text, html, undefined, new AbortController().signal)
  expect(text.innerHTML).toBe(html)
})

test('what is wanted of a long text is there at once', async () => {
  const html = Array.from({ length: 2000 }, (_, n) => `<p id="p${n}">第${n}段</p>`).join('')
  const text = document.createElement('div')
  // The fonts never come, so only the first portion is written: 900 blocks before p900 plus 150,
  // which is p0 to p1049.
  void writeText(text, html, new Promise(() => {}), new AbortController().signal, 'p900')
  expect(text.querySelector('#p1000')).not.toBeNull()
  expect(text.querySelector('#p1900')).toBeNull()
})
