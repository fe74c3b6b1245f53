// Runs before `npm start` and `npm test`, also on a fresh clone: it needs nothing but Node.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { findChromium } from './findChromium.mjs'

const run = (program, ...args) => spawnSync(program, args, { stdio: 'inherit' }).status === 0
const changedAt = file => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0
const hasChineseFont = () =>
  process.platform !== 'linux' || spawnSync('fc-list', [':lang=zh']).stdout?.length > 0
const canTest = () => findChromium() && hasChineseFont()

// npm writes this file last, so an installation that was broken off counts as none
const isInstalled = changedAt('node_modules/.package-lock.json') >= changedAt('package-lock.json')
if (!isInstalled && !run('npm', 'ci')) process.exit(1)

if (process.argv[2] === 'tests' && !canTest()) {
  const packages = ['chromium', 'fontconfig', 'fonts-noto-cjk']
  if (existsSync('/etc/debian_version') && process.getuid() === 0) {
    run('apt-get', 'update', '-qq')
    run('apt-get', '-o', 'DPkg::Lock::Timeout=300', 'install', '-y', '-qq', ...packages)
  }
  if (!canTest()) {
    console.error(`The tests need Chromium and a Chinese font. On Debian: sudo apt-get install ${packages.join(' ')}
Elsewhere install Chrome or Chromium and name its program in CHROMIUM_PATH.`)
    process.exit(1)
  }
}
