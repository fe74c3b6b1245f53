import axios, { AxiosError, type AxiosAdapter, type AxiosRequestConfig } from 'axios'

/** Browsers carry 64 KB for a page that goes; a character takes up to 3 bytes. */
const MOST_KEPT_ALIVE = 15_000

/** Only `fetch` can do it. The way of axios through it does much more, and weighs on every first visit. */
const sendKeptAlive: AxiosAdapter = async config => {
  const { method, data, withCredentials } = config
  try {
    const answer = await fetch(axios.getUri(config), {
      method: method?.toUpperCase(),
      headers: config.headers.toJSON() as Record<string, string>,
      body: data as string,
      credentials: withCredentials ? 'include' : 'same-origin',
      keepalive: true,
    })
    const { ok, status, statusText } = answer
    const response = { status, statusText, data: await answer.text(), headers: {}, config }
    if (ok) return response
    throw new AxiosError(`Refused with ${status}`, undefined, config, undefined, response)
  } catch (error) {
    throw axios.isAxiosError(error) ? error : new AxiosError('Network Error', undefined, config)
  }
}

/** Makes a request arrive even when the page goes away. One that says too much goes out like any other. */
export const keepAlive = (textLength: number): AxiosRequestConfig =>
  textLength < MOST_KEPT_ALIVE ? { adapter: sendKeptAlive } : {}
