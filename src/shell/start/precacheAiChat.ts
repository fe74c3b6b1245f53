interface Manifest {
  [entry: string]: { file: string; css?: string[] }
}

/** Lets the phone's web view fetch the AI assistant's files into its cache, so that it opens at once. */
export function precacheAiChat(delayMs = 5000) {
  const folder = `${location.protocol.startsWith('http') ? '/' : './'}ai-chat/`
  setTimeout(async () => {
    try {
      const answer = await fetch(`${folder}manifest.json`)
      if (!answer.ok) return
      const entries = Object.values((await answer.json()) as Manifest)
      const files = new Set(['index.html', ...entries.flatMap(({ file, css = [] }) => [file, ...css])])
      for (const file of files) fetch(folder + file, { cache: 'force-cache' }).catch(() => {})
    } catch {
      // it loads when it's opened
    }
  }, delayMs)
}
