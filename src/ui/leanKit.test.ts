/*
 * Collects the kit components named in the screens' source text and checks that `isUsed` accepts
 * the style class of each.
 */
import { expect, test } from 'vitest'
import { isUsed } from '../../scripts/leanKit'

test('no component is used whose styles the build leaves out', () => {
  const screens = import.meta.glob<string>('/src/**/*.vue', { query: '?raw', import: 'default', eager: true })
  const names = new Set(
    Object.values(screens).flatMap(source => Array.from(source.matchAll(/<Q([A-Z]\w+)/g), one => one[1]!)),
  )
  // Guards against a search that finds nothing and so passes.
  expect(names.size).toBeGreaterThan(20)
  const toClass = (name: string) => `.q${name.replace(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)}`
  expect([...names].map(toClass).filter(one => !isUsed(one))).toEqual([])
})
