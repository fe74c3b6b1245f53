interface Entry {
  value: unknown
  maxAge: number
  now: number
}
const entries = new Map<string, Entry>()

/** Answers that all screens share until the page reloads. Ages are in milliseconds. */
export const memoryCache = {
  set(key: string, value: unknown, maxAge = 0) {
    entries.set(key, { value, maxAge, now: Date.now() })
  },
  /** Null when there is none, or when it has grown too old. */
  get(key: string): unknown {
    const entry = entries.get(key)
    if (!entry) return null
    if (Date.now() - entry.now <= entry.maxAge) return entry.value
    entries.delete(key)
    return null
  },
  delete: (key: string) => void entries.delete(key),
  clear: () => entries.clear(),
}
