import type { BrowserCommand } from 'vitest/node'
import { startStandIn, type StandIn } from '../../stand-in/startStandIn.ts'

const servers: Record<string, Promise<StandIn>> = {}

/** Runs a function, given as text, beside the stand-in platform of the calling page. */
export const besideStandIn: BrowserCommand<[work: string, args: unknown[]]> = async (page, work, args) => {
  if (!servers[page.sessionId])
    page.project.vitest.onClose(async () => (await servers[page.sessionId])?.close())
  const server = await (servers[page.sessionId] ??= startStandIn())
  return new Function('server', 'args', `return (${work})(server, ...args)`)(server, args)
}
