import { beforeEach } from 'vitest'
import { createApp } from 'vue'
import { installKit } from '@/ui/installKit'
import type { StandIn } from '../../stand-in/startStandIn.ts'
import { emptyBrowser } from './beginPage'

createApp({}).use({ install: installKit }) // stores and calls show notices and dialogs

/** The stand-in platform behind the page, for tests in Node. */
export const { server } = globalThis as unknown as { server: StandIn }
beforeEach(() => {
  server.reset()
  emptyBrowser()
})
