import { dropNulls } from '@/service/http/dropNulls'
import { tellIfReplaced } from '@/service/session/pageOwner'
import { settings } from '@/service/settings'
import { parseJson } from '@/service/web/parseJson'

const TIMEOUT_MS = 30_000

/** Of the user, as the page around the assistant sends it. Browsers have none: there the cookie tells who asks. */
export const authToken = { token: '' }

/** A refusal keeps the server's status; one without is a call that got no answer. */
export class ServiceError extends Error {
  status?: number
  constructor(message: string, status?: number) {
    super(message)
    this.status = status
  }
}

/** Where the service's paths begin, whether the setting names the version or not. */
export const getApiBase = () => `${settings.aiServiceBaseUrl.replace(/\/+$/, '').replace(/\/v1$/, '')}/v1`

export const buildHeaders = (token: string) => ({
  'Content-Type': 'application/json',
  ...(token && { Authorization: `Bearer ${token}` }),
})

/** Everything that this page asks for goes out here: as its user, or not at all. */
export async function request(address: string, init: RequestInit) {
  if (!authToken.token && tellIfReplaced()) throw new ServiceError('')
  return fetch(address, init)
}

interface Call {
  /** Fields without a value are left out. */
  query?: Record<string, string | number | undefined>
  body?: object
}

/** Resolves with the answer's body; rejects on every refusal, when no answer comes and when it takes too long. */
async function call<T>(method: 'GET' | 'POST', path: string, { query = {}, body }: Call = {}): Promise<T> {
  const fields = Object.entries(query).flatMap(([name, value]) =>
    value === undefined ? [] : [[name, String(value)]],
  )
  const search = fields.length ? `?${new URLSearchParams(fields)}` : ''
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(), TIMEOUT_MS)
  try {
    const answer = await request(getApiBase() + path + search, {
      method,
      headers: buildHeaders(authToken.token),
      body: body && JSON.stringify(body),
      signal: late.signal,
    })
    const text = await answer.text()
    if (!answer.ok) {
      const { errorMessage = '' } = parseJson<{ errorMessage?: string }>(text, {}) // a gateway answers with a page
      throw new ServiceError(errorMessage, answer.status)
    }
    return dropNulls((text ? JSON.parse(text) : {}) as T) // a sign-in's page is a failure too
  } catch (error) {
    console.error('API Error:', error)
    throw error instanceof ServiceError ? error : new ServiceError('')
  } finally {
    clearTimeout(timer)
  }
}

export const aiServiceClient = {
  get: <T>(path: string, query?: Call['query']) => call<T>('GET', path, { query }),
  post: <T>(path: string, body?: object) => call<T>('POST', path, { body }),
}
