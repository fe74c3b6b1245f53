import { parseJson } from '../web/parseJson'

/**
 * Writes to local storage; null removes the key. When there is no room the old text goes too, so that nobody reads it
 * as current. Returns whether there was room.
 */
export function persist(key: string, text: string | null, storage = localStorage) {
  try {
    if (text === null) storage.removeItem(key)
    else storage.setItem(key, text)
    return true
  } catch {
    storage.removeItem(key)
    return false
  }
}

/** The record stored as JSON under `key`, or `empty` when there is none that can be read. */
export const readStored = <T>(key: string, empty: T, storage = localStorage): T =>
  parseJson(storage.getItem(key), empty)
