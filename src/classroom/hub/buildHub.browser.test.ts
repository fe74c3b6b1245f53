/*
 * Lets a hub connect to a server that accepts the connection and then says nothing, and checks
 * that the attempt fails by itself within 30 seconds of fake time.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { onServer } from '../../../tests/setup/onServer'
import { buildHub } from './buildHub'

test('a hub to which the network swallows the way is given up in time', async () => {
  const port = await onServer(async () => {
    const silent = process.getBuiltinModule('node:net').createServer().listen(0).unref()
    await new Promise(resolve => silent.once('listening', resolve))
    return (silent.address() as { port: number }).port
  })
  // Has to come before the start, so that the socket's 20-second timer runs on fake time.
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const start = buildHub(`http://localhost:${port}/signalr/livehub`).start()
  const outcome = start.then(
    () => 'open',
    () => 'given up',
  )
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect(await outcome).toBe('given up')
})
