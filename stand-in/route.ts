import { randomUUID } from 'node:crypto'
import type { Context } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import type { attachHubs } from './attachHubs.ts'
import type { Db } from './db.ts'
import type { Account } from './seed/accounts.ts'

/** A refusal as the platform words it. Routes throw it. */
export class ApiError extends Error {
  status
  constructor(status: 400 | 401 | 403 | 404 | 500, message: string) {
    super(message)
    this.status = status
  }
}

/** What a route is given. A route that names `user` refuses everybody who isn't signed in. */
export async function readCall(c: Context, db: Db, { push }: ReturnType<typeof attachHubs>) {
  const url = new URL(c.req.url)
  const token = getCookie(c, 'sid') ?? c.req.header('authorization')?.replace('Bearer ', '') ?? ''
  const kind = c.req.header('content-type') ?? ''
  const body: unknown = kind.includes('form') ? await c.req.parseBody({ all: true }) : await c.req.text()
  return {
    db,
    push,
    url,
    query: url.searchParams,
    params: c.req.param() as Record<string, string>, // `id` of "/bookfav/toggle/:id"
    body: kind.includes('json') && body ? (JSON.parse(String(body)) as unknown) : body, // uploads are of type File
    get visitor() {
      if (db.sessions[token] === 0) throw new ApiError(401, '登录已过期')
      return db.accounts.find(account => account.id === db.sessions[token])
    },
    get user() {
      if (!this.visitor) throw new ApiError(401, '请先登录')
      return this.visitor
    },
    signIn(account: Account) {
      const session = randomUUID()
      db.sessions[session] = account.id
      setCookie(c, 'sid', session, { httpOnly: true, sameSite: 'Lax' })
      return session
    },
  }
}

/** What a route returns goes out as JSON, a `Response` as it is. */
export type Routes = Record<string, (call: Awaited<ReturnType<typeof readCall>>) => unknown>
