import { toRaw, watch, type Ref } from 'vue'

const read = () => (history.state?.kept ?? {}) as Record<string, unknown>

/**
 * Ties what the user has chosen on a page to its entry in the history: who comes back finds it as it was left. Names
 * are unique within a page; values are plain data.
 */
export function keepInHistory(fields: Record<string, Ref>) {
  const kept = read()
  for (const [name, field] of Object.entries(fields)) {
    if (name in kept) field.value = kept[name]
    const write = (value: unknown) =>
      history.replaceState({ ...history.state, kept: { ...read(), [name]: toRaw(value) } }, '')
    watch(field, write, { flush: 'sync' }) // later the next page may be there
  }
}
