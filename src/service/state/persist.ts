/** Writes to local storage. When there is no room the old text goes too, so that nobody reads it as current. */
export function persist(key: string, text: string) {
  try {
    localStorage.setItem(key, text)
  } catch {
    localStorage.removeItem(key)
  }
}

/** The record stored as JSON under `key`, or `empty` when there is none that can be read. */
export function readStored<T>(key: string, empty: T): T {
  try {
    return (JSON.parse(localStorage.getItem(key) ?? 'null') as T | null) ?? empty
  } catch {
    return empty
  }
}
