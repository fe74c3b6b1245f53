import type { Context } from 'hono'
import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import type { TokenRecord } from '../src/service/api/account.ts'
import type { ApiResponse, PagedResult } from '../src/service/http/apiTypes.ts'
import type { ReadAnswer } from '../src/service/http/readForms.ts'
import type { attachHubs } from './attachHubs.ts'
import type { Db } from './db.ts'
import type { Account } from './seed/accounts.ts'
import { findUser, grantTokens, openSession, SESSION_DAYS } from './sessions.ts'
import { readSite } from './site.ts'

/** A refusal as the platform words it. Routes throw it. The client shows the text of 400 and 500 only. */
export class ApiError extends Error {
  status
  constructor(status: 400 | 401 | 403 | 404 | 429 | 500, message: string) {
    super(message)
    this.status = status
  }
}

/** What routes reach besides the call itself. */
export interface Surroundings {
  db: Db
  /** Sends to connected hubs. */
  push: ReturnType<typeof attachHubs>['push']
  /** Delivers an SMS code. */
  sendSms?: (phoneNumber: string, code: string) => void
}

async function readBody(c: Context) {
  const kind = c.req.header('content-type') ?? ''
  if (kind.includes('form')) return c.req.parseBody({ all: true }) // uploads are of type File
  const text = await c.req.text()
  return kind.includes('json') && text ? (JSON.parse(text) as unknown) : text
}

/** What a route is given. A route that names `user` refuses everybody who isn't signed in. */
export async function readCall(c: Context, params: Record<string, string>, surroundings: Surroundings) {
  const { db } = surroundings
  const url = new URL(c.req.url)
  const site = readSite(db, url)
  const bearer = c.req.header('authorization')?.replace('Bearer ', '')
  const cookie = { domain: site.cookieDomain, httpOnly: true, sameSite: 'Lax' } as const
  const token = bearer ?? getCookie(c, 'sid') ?? ''
  return {
    ...surroundings,
    url,
    site,
    query: url.searchParams,
    params, // `id` of "/bookfav/toggle/:id"
    body: await readBody(c),
    range: c.req.header('range'), // of a player: which part of a file
    /** Who calls; nobody for a guest. */
    get visitor(): Account | undefined {
      const user = findUser(db, token)
      // a cookie from before the data began anew is a guest's
      if (user || (!bearer && !db.sessions[token])) return user
      deleteCookie(c, 'sid', cookie) // told once, a browser goes on as a guest
      throw new ApiError(401, '登录已过期')
    },
    get user(): Account {
      if (!this.visitor) throw new ApiError(401, '请先登录')
      return this.visitor
    },
    /** The phone app is answered with tokens (`useToken`), browsers get a cookie. */
    signIn({ id }: Account, useToken: boolean): Partial<TokenRecord> {
      if (useToken) return grantTokens(db, id)
      setCookie(c, 'sid', openSession(db, id), { ...cookie, maxAge: SESSION_DAYS * 86_400 })
      return {}
    },
    signOut() {
      delete db.sessions[token]
      deleteCookie(c, 'sid', cookie)
    },
  }
}
export type Call = Awaited<ReturnType<typeof readCall>>

/** What a route returns goes out as JSON, a `Response` as it is. */
export type Routes = Record<string, (call: Call) => unknown>

type EndpointFunction = (...args: never[]) => Promise<ApiResponse>
/** Fields that may be missing are sent as null, too: the client makes no difference. */
type WithNulls<T> = T extends object
  ? { [Name in keyof T]: WithNulls<T[Name]> | (undefined extends T[Name] ? null : never) }
  : T
/** What the platform sends; the function may give its callers another form of it. */
type SentTo<F extends EndpointFunction> =
  ReturnType<F> extends ReadAnswer<infer Sent, unknown>
    ? 'sent' extends keyof ReturnType<F>
      ? Sent
      : Awaited<ReturnType<F>>['data']
    : never

/**
 * Ties a route to the client's function for it: `body` is what that one sends, the result what it expects. Functions
 * that take an id first name their body's type.
 */
export const endpoint = <F extends EndpointFunction, Body = Parameters<F>[0]>(
  run: (call: Call & { body: Body }) => WithNulls<SentTo<F>> | Promise<WithNulls<SentTo<F>>>,
) => run as (call: Call) => unknown

/** The page of `items` that a call asks for. */
export function paged<T>(items: T[], query: URLSearchParams): PagedResult<T> {
  const [page, pageSize] = [Number(query.get('page') ?? 1), Number(query.get('pageSize') ?? 15)]
  return {
    items: items.slice((page - 1) * pageSize, page * pageSize),
    hasNextPage: page * pageSize < items.length,
    totalPages: Math.ceil(items.length / pageSize),
    totalCount: items.length,
  }
}
