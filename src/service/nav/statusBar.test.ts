/*
 * Runs the real store and composable against a stubbed native status bar and checks which colours
 * arrive there and on the reader's page. Both the stubs and the page element are shared by the
 * tests, so they are wiped before each one. A case sets the device and the theme in the store
 * first, because the composable reads them when it is called.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { useGlobalStore } from '../state/globalStore'
import '../state/pinia'
import { useStatusBar } from './statusBar'

const setBackgroundColor = vi.fn(async () => {})
const setStyle = vi.fn(async () => {})
Object.assign(native, { statusBar: { setBackgroundColor, setStyle } })

/**
 * It has to be in the document, where the composable looks it up by its class.
 */
const page = document.createElement('main')
page.className = 'reader-main'
document.body.append(page)

beforeEach(() => {
  vi.clearAllMocks()
  page.removeAttribute('style')
  Object.assign(platformFlags, { isNativeMobile: true, isIos: true })
})

/** What a visit to `routeName`, or the theme picked there, does to the status bar and to the reader's page. */
function show(routeName: string, device: 'pc' | 'ipad' = 'ipad', activeTheme?: '' | 'dark') {
  useGlobalStore().setDevice(device)
  // Without a theme the visit counts as a mere opening, with green in the store. An empty string
  // is a picked theme, which `??` lets through.
  useGlobalStore().setResetPageStyle({ activeTheme: activeTheme ?? 'green' })
  useStatusBar().useStatusBarColor(routeName, activeTheme !== undefined)
  // The arguments of both stubs merge into one object, so a bar that was left alone adds neither
  // `color` nor `style`.
  const calls = [...setBackgroundColor.mock.calls, ...setStyle.mock.calls].flat()
  return { ...Object.assign({}, ...calls), page: page.style.backgroundColor }
}

// "Reader" and "ReaderClassReport" are no reading tabs, so they get the default blue.
test.each([
  ['Index', 'ipad', undefined, { color: '#f4f8fb', style: 'LIGHT', page: '' }],
  ['MyReport', 'ipad', undefined, { color: '#2e9da4', style: 'DARK', page: '' }],
  ['Reader', 'ipad', undefined, { color: '#0353a4', style: 'DARK', page: '' }],
  ['ReaderClassReport', 'pc', undefined, { color: '#0353a4', style: 'DARK', page: '' }],
  ['PrepareNotebook', 'pc', 'dark', { color: '#eeeeee', style: 'LIGHT', page: '' }],
  ['ReaderRead', 'ipad', undefined, { page: '' }],
  ['ReaderRead', 'ipad', '', { color: '#ffffff', style: 'LIGHT', page: '#ffffff' }],
  ['ReaderRead', 'ipad', 'dark', { color: '#282828', style: 'DARK', page: '#282828' }],
] as const)('%s on %s with the theme %s', (routeName, device, activeTheme, expected) => {
  expect(show(routeName, device, activeTheme)).toEqual(expected)
})

test('Android keeps the reader’s own background, and browsers have no status bar', () => {
  Object.assign(platformFlags, { isIos: false })
  expect(show('ReaderRead', 'ipad', 'dark')).toEqual({ color: '#282828', style: 'DARK', page: '' })
  // Otherwise the colours of the Android call would be merged into the browser's result.
  vi.clearAllMocks()
  Object.assign(platformFlags, { isNativeMobile: false })
  expect(show('Index')).toEqual({ page: '' })
})
