/*
 * Collects quoted icon names from the source text and references within the drawings, and expects
 * an id for each.
 */
import { expect, test } from 'vitest'
import drawings from './icons.svg?raw'

test('every drawing that the application names is there', () => {
  const files = import.meta.glob<string>('/src/**/*.{ts,vue}', {
    query: '?raw',
    import: 'default',
    eager: true,
  })
  const findAll = (text: string, name: RegExp) => Array.from(text.matchAll(name), ([, found]) => found)
  // A name must end in a word character, so a bare prefix such as `icon-` before an inserted value
  // isn't collected.
  const named = Object.values(files).flatMap(code => findAll(code, /["'`](icon-[\w-]*\w)(?=["'`])/g))
  // Without a known name here, a search that finds nothing would pass the last check.
  expect(named).toContain('icon-close')
  const copied = findAll(drawings, /href="#([\w-]+)/g)
  const drawn = new Set(findAll(drawings, / id="([\w-]+)/g))
  expect([...named, ...copied].filter(name => !drawn.has(name))).toEqual([])
})
