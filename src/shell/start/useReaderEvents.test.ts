/*
 * Calls the composable in a component that renders nothing, with the application's own routes on a
 * history in memory. The tests then act from outside, by the bus or the router, and look at the
 * resulting address or at the calls that stop the sound.
 */
import { mount } from '@vue/test-utils'
import { createMemoryHistory, createRouter } from 'vue-router'
import { expect, test, vi } from 'vitest'
import { areaPorts } from '@/service/areaPorts'
import { bus, type GotoReaderPayload } from '@/service/state/bus'
import { routes } from '../router/routes'
import { useReaderEvents } from './useReaderEvents'

/** The application at `address`. */
async function start(address: string) {
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push(address)
  mount({ setup: useReaderEvents, render: () => null }, { global: { plugins: [router] } })
  return router
}

// In the second case both queries have a `from`: the payload says `home`, the current address says
// `shelf`, and `shelf` wins. The first case goes to the reader, which takes over nothing from the
// current address.
test.each<{ payload: GotoReaderPayload; address: string }>([
  {
    payload: { name: 'Read', params: { bookId: 12 }, query: { tab: 'note' } },
    address: '/reader/12/read?tab=note',
  },
  {
    payload: { name: 'Read', params: { bookId: 12 }, query: { tab: 'note', from: 'home' }, isTeacher: true },
    address: '/prepare/12/read?tab=note&from=shelf',
  },
  // the preparation mode has no such tab
  {
    payload: { name: 'ClassRoom', params: { bookId: 12 }, isTeacher: true },
    address: '/reader/12/classroom',
  },
])('a screen that asks for $payload gets $address', async ({ payload, address }) => {
  const router = await start('/personal?from=shelf')
  bus.emit('gotoReaderEvent', payload)
  await vi.waitFor(() => expect(router.currentRoute.value.fullPath).toBe(address), 20_000) // the reader's code loads
})

test('sound plays on between the pages of the reader and ends outside', async () => {
  const stopAudio = vi.spyOn(areaPorts, 'stopAudio')
  const router = await start('/reader/12/read')
  // Both paths count as inside the reader, so the watched value stays true.
  await router.push('/prepare/12/read')
  expect(stopAudio).not.toHaveBeenCalled()
  await router.push('/index')
  expect(stopAudio).toHaveBeenCalledOnce()
})
