import { execFileSync } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const sources = ['index.html', 'm', 'public', 'src', 'vite.config.ts', 'package-lock.json']

/** Builds the application unless dist/ is newer than all that it is made of. */
export default function buildWhenChanged() {
  const builtAt = statSync('dist/index.html', { throwIfNoEntry: false })?.mtimeMs ?? 0
  const isNewer = (path: string): boolean => {
    const file = statSync(path)
    if (file.mtimeMs > builtAt) return !path.endsWith('.test.ts')
    return file.isDirectory() && readdirSync(path).some(name => isNewer(join(path, name)))
  }
  if (!sources.some(isNewer)) return
  // a process of its own: inside Vitest, NODE_ENV "test" would bring in Vue's development build
  const env = { ...process.env, NODE_ENV: 'production' }
  execFileSync('node', ['node_modules/vite/bin/vite.js', 'build', '-l', 'warn'], { stdio: 'inherit', env })
}
