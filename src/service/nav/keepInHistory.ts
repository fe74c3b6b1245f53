import { toRaw, watch, type Ref } from 'vue'

const read = () => (history.state?.kept ?? {}) as Record<string, unknown>

/** What is kept under a name at the open entry of the tab's history, which Back, Forward and a reload find again. */
export const readKept = <Value>(name: string) => read()[name] as Value | undefined
export const keepHere = (name: string, value: unknown) =>
  history.replaceState({ ...history.state, kept: { ...read(), [name]: toRaw(value) } }, '')

/**
 * Ties what the user has chosen on a page to its entry in the history: who comes back finds it as it was left. Names
 * are unique within a page; values are plain data.
 */
export function keepInHistory(fields: Record<string, Ref>) {
  const kept = read()
  for (const [name, field] of Object.entries(fields)) {
    if (name in kept) field.value = kept[name]
    watch(field, value => keepHere(name, value), { flush: 'sync' }) // later the next page may be there
  }
}
