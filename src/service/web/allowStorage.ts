/** The browser's storage as a page has it where site data is forbidden: it lives as long as the page. */
function createPageStorage(): Storage {
  const texts = new Map<string, string>()
  return {
    get length() {
      return texts.size
    },
    key: index => [...texts.keys()][index] ?? null,
    getItem: key => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, String(text)),
    removeItem: key => void texts.delete(key),
    clear: () => texts.clear(),
  }
}

// To be loaded before anything asks for storage: nobody else has to know.
for (const name of ['localStorage', 'sessionStorage'] as const) {
  let storage: Storage | null = null
  try {
    storage = window[name]
  } catch {
    // forbidden; some web views have null instead
  }
  if (!storage) Object.defineProperty(window, name, { value: createPageStorage() })
}
