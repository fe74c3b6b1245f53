import { beforeEach } from 'vitest'
import type { StandIn } from '../../stand-in/startStandIn.ts'

/** The stand-in platform behind the page, for tests in Node. */
export const { server } = globalThis as unknown as { server: StandIn }
beforeEach(() => server.reset())
