import { once } from 'node:events'
import { existsSync } from 'node:fs'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { serve, type HttpBindings } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono, type Context } from 'hono'
import { cors } from 'hono/cors'
import { attachHubs } from './attachHubs.ts'
import { catchUp, startClock } from './model/clock.ts'
import { issueCaptchaTicket } from './model/codes.ts'
import { seed, type Db } from './db.ts'
import { findRoute } from './findRoute.ts'
import { startForeignSite } from './foreignSite.ts'
import { completeAddresses } from './model/files.ts'
import { ApiError, readCall, type Surroundings } from './route.ts'
import { createHubs } from './services.ts'
import { findUser, openSession } from './sessions.ts'

type App = { Bindings: HttpBindings }
/** What a test has planned for the next call to a path. */
interface Plan {
  call: string
  treat: (c: Context<App>, work: () => Promise<Response>) => Promise<Response>
}

const ownPage = /^(https?|capacitor):\/\/([\w-]+\.)*localhost(:\d+)?$/

/** What goes out for an answer of a path. */
type Speech = (path: string, answer: unknown) => unknown

interface Options {
  db?: Db
  /** Called after every call that may have changed the data. */
  onChange?: () => void
  sendSms?: Surroundings['sendSms']
}

/** The platform and the built application on one origin. Port 0 takes a free one. */
export async function startStandIn(port = 0, { db = seed(), onChange, sendSms }: Options = {}) {
  const held: (() => void)[] = []
  const plans: Plan[] = []
  const takePlan = (call: string) => {
    const index = plans.findIndex(plan => [call, call.split('?')[0]].includes(plan.call.toLowerCase()))
    return index < 0 ? undefined : plans.splice(index, 1)[0]
  }

  let speak: Speech = (_, answer) => answer

  const app = new Hono<App>()
  app.use(
    cors({
      origin: page => (ownPage.test(page) ? page : null),
      credentials: true,
      maxAge: 600,
      exposeHeaders: ['content-disposition'], // downloads are named by it
    }),
  )
  app.use(async (c, next) => {
    const { pathname, search } = new URL(c.req.url)
    const route = findRoute(c.req.method, pathname)
    if (!route) return next()
    const work = async () => {
      const surroundings = { db, push: hubs.push, sendSms }
      catchUp(surroundings)
      const answer = await route.run(await readCall(c, route.params, surroundings))
      if (c.req.method !== 'GET') onChange?.()
      if (answer instanceof Response) return answer
      const text = JSON.stringify(speak(pathname.slice(route.base.length), answer ?? {}))
      return c.body(completeAddresses({ url: new URL(c.req.url) }, text), 200, {
        'content-type': 'application/json',
      })
    }
    const plan = takePlan((pathname.slice(route.base.length) + search).toLowerCase())
    return plan ? plan.treat(c, work) : work()
  })
  app.use(serveStatic({ root: 'stand-in/pages' })) // what the pages load from other services
  app.use(
    '/preview/libs/*',
    serveStatic({ root: 'node_modules', rewriteRequestPath: path => path.replace('/preview/libs', '') }),
  )
  // the assistant hears whoever frames it
  app.use('/ai-chat/*', async (c, next) => {
    await next()
    const { host } = new URL(c.req.url)
    c.header('content-security-policy', `frame-ancestors 'self' http://*.${host} capacitor://localhost`)
  })
  if (existsSync('dist')) app.use(serveStatic({ root: 'dist' }))
  app.notFound(c => c.json({ errorMessage: '请求的地址不存在' }, 404))
  app.onError((error, c) => {
    if (!(error instanceof ApiError)) console.error(error)
    return c.json({ errorMessage: error.message }, error instanceof ApiError ? error.status : 500)
  })

  let foreignSite: ReturnType<typeof startForeignSite> | undefined
  const http = serve({ fetch: app.fetch, port, hostname: 'localhost' }) as Server
  http.maxRequestsPerSocket = 1 // browsers silently repeat a call that is lost on a used connection
  const hubs = attachHubs(http, createHubs(db), token => findUser(db, token))
  await once(http, 'listening')
  const stopClock = startClock({ db, push: hubs.push, sendSms })
  return {
    origin: `http://localhost:${(http.address() as AddressInfo).port}`,
    db,
    hubs,
    /** Holds back the next answer to `call`, such as "/bookmark/list" or "/bookmark/list?bookId=1". */
    hold(call: string) {
      let release = () => {}
      const released = new Promise<void>(resolve => held.push((release = resolve)))
      plans.push({ call, treat: (_, work) => work().finally(() => released) })
      return release
    },
    /** Refuses the next `call`. With status 0 it is carried out, but the answer gets lost. */
    fail(call: string, status: 0 | ApiError['status'] = 500, message = '服务器忙') {
      const treat: Plan['treat'] = async (c, work) => {
        if (status) throw new ApiError(status, message)
        const answer = await work()
        c.env.outgoing.destroy()
        return answer
      }
      plans.push({ call, treat })
    },
    /** Answers the next `call` like this, without carrying it out. */
    answer(call: string, data: unknown, status: 200 | 201 | 400 = 200) {
      plans.push({ call, treat: async c => c.json(data, status) })
    },
    /** Until the next `reset`, says the same in other forms, as platforms do. */
    speakOtherwise(speech: Speech) {
      speak = speech
    },
    /** From now on, calls that carry no sign-in of their own come from this person. */
    signIn(userName: string) {
      const { id } = db.accounts.find(account => account.userName === userName)!
      db.sessions[''] = { userId: id, endsAt: Number.MAX_SAFE_INTEGER }
    },
    /** What somebody else does meanwhile: a call of the API in their name. Resolves with its answer. */
    async callAs(userName: string, method: 'GET' | 'POST', path: string, body?: object) {
      const { id } = db.accounts.find(account => account.userName === userName)!
      const answer = await fetch(`http://localhost:${(http.address() as AddressInfo).port}/api-v2${path}`, {
        method,
        headers: {
          authorization: `Bearer ${openSession(db, id)}`,
          'content-type': 'application/json',
        },
        body: body && JSON.stringify(body),
      })
      return (await answer.json()) as Record<string, never>
    },
    /** Ends everybody's session; refresh tokens still hold. */
    expireSessions: () => Object.values(db.sessions).forEach(session => (session.endsAt = 0)),
    /** Origin of a site that nobody may trust: "/?message=taskSubmit&taskId=7" reports that task to its opener. */
    openForeignSite: async () => (await (foreignSite ??= startForeignSite())).origin,
    /** What the captcha's widget would report to the page. */
    passCaptcha: () => issueCaptchaTicket(db),
    /** Back to the seed; held answers go out. */
    reset() {
      held.splice(0).forEach(release => release())
      plans.length = 0
      speak = (_, answer) => answer
      Object.assign(db, seed())
    },
    async close() {
      stopClock()
      ;(await foreignSite)?.close()
      hubs.connections.forEach(connection => connection.drop())
      http.closeAllConnections()
      return new Promise<void>(resolve => http.close(() => resolve()))
    },
  }
}
export type StandIn = Awaited<ReturnType<typeof startStandIn>>
