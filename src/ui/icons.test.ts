import { expect, test } from 'vitest'
import drawings from './icons.svg?raw'

test('every drawing that the application names is there', () => {
  const files = import.meta.glob<string>('/src/**/*.{ts,vue}', {
    query: '?raw',
    import: 'default',
    eager: true,
  })
  const named = Object.values(files).flatMap(code => code.match(/(?<=["'`])icon-[\w-]*\w(?=["'`])/g) ?? [])
  expect(named).toContain('icon-close')
  const copied = drawings.match(/(?<=href="#)[\w-]+/g)!
  const drawn = new Set(drawings.match(/(?<= id=")[\w-]+/g))
  expect([...named, ...copied].filter(name => !drawn.has(name))).toEqual([])
})
