import { parseJson } from '../web/parseJson'

/**
 * Writes to local storage; null removes the key. When there is no room the old text goes too, so that nobody reads it
 * as current.
 */
export function persist(key: string, text: string | null, storage = localStorage) {
  if (text === null) return storage.removeItem(key)
  try {
    storage.setItem(key, text)
  } catch {
    storage.removeItem(key)
  }
}

/** The record stored as JSON under `key`, or `empty` when there is none that can be read. */
export const readStored = <T>(key: string, empty: T, storage = localStorage): T =>
  parseJson(storage.getItem(key), empty)
