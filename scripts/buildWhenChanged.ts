import { execFileSync } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const sources = [
  ...['index.html', 'm', 'editor', 'ai-chat', 'public', 'src'],
  ...['vite.config.ts', 'vite.aiChat.config.ts', 'scripts', 'package-lock.json'],
]

/** Builds the application and its assistant unless dist/ is newer than all that it is made of. */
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
  // the second build puts the assistant into the folder that the first one empties
  for (const config of ['vite.config.ts', 'vite.aiChat.config.ts']) {
    const build = ['node_modules/vite/bin/vite.js', 'build', '-l', 'error', '-c', config]
    execFileSync('node', build, { stdio: 'inherit', env })
  }
}
