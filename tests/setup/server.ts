import { beforeEach } from 'vitest'
import { createApp } from 'vue'
import { pinia } from '@/service/state/pinia'
import { installKit } from '@/ui/installKit'
import type { StandIn } from '../../stand-in/startStandIn.ts'

createApp({}).use({ install: installKit }) // stores and calls show notices and dialogs

/** The stand-in platform behind the page, for tests in Node. */
export const { server } = globalThis as unknown as { server: StandIn }
beforeEach(() => {
  server.reset()
  const user = pinia.state.value.user as { ownerId?: number } | undefined
  if (user) user.ownerId = undefined // each test begins with a page of its own
})
