/*
 * Checks the address at which a simulation runs and the scale at which old pages are drawn.
 */
import { expect, test } from 'vitest'
import { getSimulationPage, hasFixedCanvas, scaleCanvas } from './simulationPage'

test.each([
  ['https://demo.cn/a/index.html', undefined, 'https://demo.cn/a/index.html'],
  [
    'https://demo.cn/tarqwebglplayer/index.html?res=http%3A%2F%2Fdemo.cn%2Fa%26b',
    7,
    `${location.origin}/libs/arplayer/v1.0.0/index.html?res=https://demo.cn/a&b`,
  ],
  ['https://demo.cn/tarqwebglplayer/index.html', 7, 'https://demo.cn/tarqwebglplayer/index.html'],
  ['javascript:alert(1)', undefined, ''],
])('%s of maker %s runs at %s', (url, thirdid, page) => {
  expect(getSimulationPage({ attributes: { url, thirdid } })).toBe(page)
})

test('old pages keep their proportions, others fill the space', () => {
  expect(hasFixedCanvas('https://demo.cn/Files/H5/12/index.html')).toBe(true)
  expect(hasFixedCanvas('https://demo.cn/files/page/tree.html')).toBe(false)
  const space = { width: 683, height: 806 }
  // The width gives 683 / 1366 = 0.5 and the height 806 / 806 = 1. The smaller one wins, except in
  // landscape, where the height alone counts.
  expect(scaleCanvas(space, false)).toBe(0.5)
  expect(scaleCanvas(space, true)).toBe(1)
})
