/** Browsers let longer timers, of more than 24 days, end at once. */
const LONGEST_MS = 2 ** 31 - 1

export const wait = (ms: number) =>
  new Promise<void>(resolve => setTimeout(resolve, Math.min(ms, LONGEST_MS)))
