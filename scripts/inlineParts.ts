import { fileURLToPath, URL } from 'node:url'
import { buildSync } from 'esbuild'

function inline(_tag: string, kind: string, path: string) {
  const options = { bundle: true, minify: true, target: 'es2020', write: false } as const
  const entry = fileURLToPath(new URL(`..${path}`, import.meta.url))
  const { outputFiles } = buildSync({ entryPoints: [entry], ...options })
  return `<${kind}>${outputFiles[0]!.text}</${kind}>`
}

/** `<script inline src>` and `<style inline src>`: what a page needs while it is read, without a request of its own. */
export const inlineParts = (html: string) => html.replace(/<(script|style) inline src="(.+)"><\/\1>/g, inline)
