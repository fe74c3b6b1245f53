import { builtinEnvironments, type Environment } from 'vitest/runtime'
import { startStandIn } from '../../stand-in/startStandIn.ts'

const happyDom = builtinEnvironments['happy-dom']

/** A happy-dom page on a stand-in platform, which runs outside the page's imitated globals. */
export default {
  ...happyDom,
  async setupVM() {
    const server = await startStandIn()
    const page = await happyDom.setupVM!({ happyDOM: { url: server.origin } })
    Object.assign(page.getVmContext(), { server, MessageChannel }) // happy-dom has none
    const teardown = async () => {
      await page.teardown()
      await server.close()
    }
    return { ...page, teardown }
  },
} satisfies Environment
