/*
 * Mounts the back button on a real hash router, clicks it and checks the path on which the router
 * ends. Before a test a fresh router opens /room, and the tests add pages to this history or
 * replace it. Going back in the browser's history finishes after the click, so `arrivesAt` polls
 * for the path.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { createRouter, createWebHashHistory, type RouteLocationRaw, type Router } from 'vue-router'
import ToLastPage from './ToLastPage.vue'

const screen = { render: () => null }
const routes = [
  { path: '/index', alias: '/', component: screen },
  { path: '/shelf', component: screen },
  { path: '/report', name: 'StudyReport', component: screen },
  { path: '/room', component: screen },
]
let router: Router

beforeEach(async () => {
  history.replaceState(null, '') // as if the first page had been opened from a link
  router = createRouter({ history: createWebHashHistory(), routes })
  await router.push('/room')
})

async function leave(props: { customized?: boolean; isReadReport?: boolean; routeObj?: RouteLocationRaw }) {
  const button = mount(ToLastPage, { props, global: { plugins: [router] } })
  await button.trigger('click')
  return button
}
const arrivesAt = (path: string) => vi.waitFor(() => expect(router.currentRoute.value.path).toBe(path))

test('goes one page back, to the given page, or from a report of the reader to the others', async () => {
  await router.push('/shelf')
  // The history is /room, /shelf here, so one step back is /room.
  await leave({})
  await arrivesAt('/room')
  await leave({ routeObj: '/shelf' })
  await arrivesAt('/shelf')
  await leave({ isReadReport: true })
  await arrivesAt('/report')
})

test('leads to the start page when there is none to go back to', async () => {
  history.replaceState(null, '')
  // A router made on a cleared history state takes the present entry as its first, and `replace`
  // adds none before it.
  router = createRouter({ history: createWebHashHistory(), routes })
  await router.replace('/room')
  await leave({})
  await arrivesAt('/')
})

test('leaves the decision to a screen that asked for it', async () => {
  const button = await leave({ customized: true, routeObj: '/shelf' })
  expect(button.emitted('returnfunc')).toHaveLength(1)
  expect(router.currentRoute.value.path).toBe('/room')
})
