import { once } from 'node:events'
import { existsSync } from 'node:fs'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { serve, type HttpBindings } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono, type MiddlewareHandler } from 'hono'
import { cors } from 'hono/cors'
import { attachHubs } from './attachHubs.ts'
import { seed } from './db.ts'
import { ApiError, readCall } from './route.ts'
import { hubs as hubMethods, services } from './services.ts'

const ownPage = /^https?:\/\/([\w-]+\.)*localhost(:\d+)?$/

/** The platform and the built application on one origin. Port 0 takes a free one. */
export async function startStandIn(port = 0) {
  const db = seed()
  const held: (() => void)[] = []
  const plans: [call: string, treat: MiddlewareHandler<{ Bindings: HttpBindings }>][] = []

  const app = new Hono<{ Bindings: HttpBindings }>()
  app.use(cors({ origin: page => (ownPage.test(page) ? page : null), credentials: true }))
  for (const [base, routes] of Object.entries(services)) {
    app.use(`${base}/*`, (c, next) => {
      const call = c.req.url.slice(c.req.url.indexOf(base) + base.length)
      const index = plans.findIndex(([text]) => text === call || text === call.split('?')[0])
      return index < 0 ? next() : plans.splice(index, 1)[0]![1](c, next)
    })
    for (const [name, run] of Object.entries(routes)) {
      const [method, path] = name.split(' ') as [string, string]
      app.on(method, base + path, async c => {
        const answer = await run(await readCall(c, db, hubs))
        return answer instanceof Response ? answer : c.json(answer ?? {})
      })
    }
    app.all(`${base}/*`, c => c.json({ errorMessage: '接口不存在' }, 404))
  }
  if (existsSync('dist')) app.use(serveStatic({ root: 'dist' }))
  app.onError((error, c) => {
    if (!(error instanceof ApiError)) console.error(error)
    return c.json({ errorMessage: error.message }, error instanceof ApiError ? error.status : 500)
  })

  const http = serve({ fetch: app.fetch, port, hostname: 'localhost' }) as Server
  http.maxRequestsPerSocket = 1 // browsers silently repeat a call that is lost on a used connection
  const hubs = attachHubs(http, hubMethods, token => db.accounts.find(({ id }) => id === db.sessions[token]))
  await once(http, 'listening')
  return {
    origin: `http://localhost:${(http.address() as AddressInfo).port}`,
    db,
    hubs,
    /** Holds back the next answer to `call`, such as "/bookmark/list" or "/bookmark/list?bookId=1". */
    hold(call: string) {
      let release = () => {}
      const released = new Promise<void>(resolve => held.push((release = resolve)))
      plans.push([call, async (_, next) => (await next(), await released)])
      return release
    },
    /** Refuses the next `call`. With status 0 it is carried out, but the answer gets lost. */
    fail(call: string, status: 0 | ApiError['status'] = 500, message = '服务器忙') {
      const treat: (typeof plans)[0][1] = async (c, next) => {
        if (status) throw new ApiError(status, message)
        await next()
        c.env.outgoing.destroy()
      }
      plans.push([call, treat])
    },
    /** Back to the seed; held answers go out. */
    reset() {
      held.splice(0).forEach(release => release())
      plans.length = 0
      Object.assign(db, seed())
    },
    close() {
      hubs.connections.forEach(connection => connection.drop())
      http.closeAllConnections()
      return new Promise<void>(resolve => http.close(() => resolve()))
    },
  }
}
export type StandIn = Awaited<ReturnType<typeof startStandIn>>
