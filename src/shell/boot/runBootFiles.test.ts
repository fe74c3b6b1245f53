/*
 * Checks that boot steps run in order, and that a redirect or failure keeps the application from
 * being mounted. Each case goes through `boot`, which puts the step under test between two that
 * leave a mark. The spies on `location` stand in for leaving the page, and are shared by all
 * tests.
 */
import { createApp } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { runBootFiles, type BootStep } from './runBootFiles'

const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
// Calls are forgotten while the empty implementations stay. The fresh element drops what an
// earlier test has mounted.
beforeEach(() => {
  vi.clearAllMocks()
  document.body.innerHTML = '<div id="q-app"></div>'
})

/** Boots with `step` between others; tells which of them ran and what the page shows. */
async function boot(step: BootStep) {
  // Names equal paths, so `{ name: '/about' }` resolves. The base `#` turns that into `#/about`.
  const routes = ['/', '/about'].map(path => ({ path, name: path, component: {} }))
  const router = createRouter({ history: createMemoryHistory('#'), routes })
  const done: string[] = []
  // The first step marks itself a microtask late: a runner that didn't wait for it would put it
  // behind later marks.
  const steps: BootStep[] = [
    () => Promise.resolve().then(() => void done.push('first')),
    step,
    () => void done.push('last'),
  ]
  const app = createApp({ render: () => 'shown' })
  const outcome = await runBootFiles({ app, router }, steps).catch((error: Error) => error.message)
  return { done, outcome, shown: document.getElementById('q-app')!.textContent }
}

test('the application shows after all steps, one after another', async () => {
  expect(await boot(() => {})).toEqual({ done: ['first', 'last'], outcome: undefined, shown: 'shown' })
})

// An address within the application differs only after the `#`, which loads nothing by itself,
// hence one reload. A full web address needs none.
test.each<{ name: string; step: BootStep; address: string; reloads: number }>([
  {
    name: 'asks for a route',
    step: ({ redirect }) => redirect({ name: '/about' }),
    address: '#/about',
    reloads: 1,
  },
  {
    name: 'asks for a site',
    step: ({ redirect }) => redirect('https://a.test/'),
    address: 'https://a.test/',
    reloads: 0,
  },
  {
    name: 'throws an address',
    step: () => Promise.reject({ url: '/about' }),
    address: '#/about',
    reloads: 1,
  },
])('a step that $name leaves for it, and nothing shows', async ({ step, address, reloads }) => {
  expect(await boot(step)).toEqual({ done: ['first'], outcome: undefined, shown: '' })
  expect(assign).toHaveBeenCalledExactlyOnceWith(address)
  expect(reload).toHaveBeenCalledTimes(reloads)
})

// An error without `url` is no redirect, so it reaches the caller.
test('a step that fails ends the start', async () => {
  expect(await boot(() => Promise.reject(new Error('broken')))).toEqual({
    done: ['first'],
    outcome: 'broken',
    shown: '',
  })
  expect(assign).not.toHaveBeenCalled()
})
