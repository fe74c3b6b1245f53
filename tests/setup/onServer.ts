import { beforeEach, vi } from 'vitest'
import { commands } from 'vitest/browser'
import { settings } from '@/service/settings'
import type { StandIn } from '../../stand-in/startStandIn.ts'

const run = (commands as unknown as Record<string, (...args: unknown[]) => Promise<unknown>>).besideStandIn!

/** For tests in the browser: runs `work`, which sees its arguments only, beside the stand-in platform. */
export const onServer = <T, A extends unknown[]>(work: (server: StandIn, ...args: A) => T, ...args: A) =>
  run(String(work), args) as Promise<Awaited<T>>

/** Holds back the next answer to a call. Returns the way to let it go. */
export async function hold(call: string) {
  await onServer((server, call) => void Object.assign(server, { [call]: server.hold(call) }), call)
  return () => onServer((server, call) => (server as never as Record<string, () => void>)[call]!(), call)
}

let callsUnderWay = 0
const { send } = XMLHttpRequest.prototype
XMLHttpRequest.prototype.send = function (body) {
  callsUnderWay++
  this.addEventListener('loadend', () => callsUnderWay--)
  send.call(this, body)
}
const { fetch } = window
window.fetch = (...call) => {
  callsUnderWay++ // a screen that closes sends its last words this way
  return fetch(...call).finally(() => callsUnderWay--)
}

beforeEach(async () => {
  // The last calls of the test before would be refused after the reset, and open the login dialog in this one.
  // Held ones go out with the reset.
  await vi.waitUntil(() => !callsUnderWay, { timeout: 500, interval: 5 }).catch(() => {})
  await onServer(server => server.reset())
  const origin = await onServer(server => server.origin)
  Object.assign(settings, {
    apiOrigin: origin,
    adminApiOrigin: origin,
    cdnOrigin: origin,
    fileServerOrigin: origin,
  })
})
