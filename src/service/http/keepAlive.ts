import type { AxiosRequestConfig } from 'axios'

/** Browsers carry 64 KB for a page that goes; a character takes up to 3 bytes. */
const MOST_KEPT_ALIVE = 15_000

/** Makes a request arrive even when the page goes away. One that says too much goes out like any other. */
export const keepAlive = (textLength: number): AxiosRequestConfig =>
  textLength < MOST_KEPT_ALIVE ? { adapter: 'fetch', fetchOptions: { keepalive: true } } : {}
