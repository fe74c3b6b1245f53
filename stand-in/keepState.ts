import { createHash } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { seed, type Db } from './db.ts'

const SEED = join(import.meta.dirname, 'seed')

/** Tells apart what the demo's data were made from. */
function readSeedVersion() {
  const hash = createHash('sha256')
  const files = readdirSync(SEED, { encoding: 'utf8', recursive: true }).map(name => join(SEED, name))
  for (const file of files) if (statSync(file).isFile()) hash.update(readFileSync(file))
  return hash.digest('hex')
}

function readKept(file: string, version: string) {
  try {
    const kept = JSON.parse(readFileSync(file, 'utf8')) as { version: string; db: Db }
    if (kept.version === version) return kept.db
    console.log('The demo data have changed since the last start: everything begins anew.')
  } catch {
    // the first start, or a file that can't be read
  }
}

/** Keeps what people do on the platform in `file`, from one start to the next. */
export function keepState(file: string, isFresh = false) {
  const version = readSeedVersion()
  const db = (!isFresh && readKept(file, version)) || seed()
  const save = () => {
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(`${file}.new`, JSON.stringify({ version, db }))
    renameSync(`${file}.new`, file) // whoever reads it finds a whole one
  }
  save()
  return { db, onChange: save }
}
