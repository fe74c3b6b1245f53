import { randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, extname, join, normalize } from 'node:path'
import { getMimeType } from 'hono/utils/mime'
import type { Db } from '../db.ts'
import { drawFile } from '../drawings/drawFile.ts'
import { playNotes } from '../drawings/playNotes.ts'
import { ApiError, type Call } from '../route.ts'
import { encodeKey } from '../../src/service/web/encodeKey.ts'

/** Pages, films and data that the textbooks refer to, by their keys. */
const OWN_FILES = join(import.meta.dirname, '../files')
const UPLOADS = '.platform/files'

export interface StoredFile {
  /** By which tasks and discussions name it as an attachment. */
  id: number
  key: string
  name: string
  size: number
  /** Who has uploaded it. */
  ownerId?: number
}

const makeKey = (file: File) =>
  `uploads/${randomBytes(16).toString('hex')}${extname(file.name).toLowerCase()}`

/** Keeps an uploaded file. */
export async function storeFile(
  db: Db,
  file: File,
  ownerId?: number,
  key = makeKey(file),
): Promise<StoredFile> {
  mkdirSync(join(UPLOADS, dirname(key)), { recursive: true })
  writeFileSync(join(UPLOADS, key), Buffer.from(await file.arrayBuffer()))
  const stored = { id: ++db.lastId, key, name: file.name, size: file.size, ownerId }
  db.files.push(stored)
  return stored
}

/** A file's content: drawn, played, uploaded, or one of the platform's own. */
function readFile(db: Db, key: string): Uint8Array<ArrayBuffer> | string {
  const [, notes] = /^sound\/(.+)\.wav$/.exec(key) ?? []
  const made = notes ? playNotes(notes) : drawFile(db, key)
  if (made) return made
  const path = [UPLOADS, OWN_FILES]
    .map(folder => join(folder, normalize(`/${key}`))) // never above the folder
    .find(existsSync)
  if (!key || !path) throw new ApiError(404, '文件不存在')
  return new Uint8Array(readFileSync(path))
}

/** Sends a file, or the part of it that a player asks for. Every style ("!screenshow") of a picture is the picture itself. */
export function sendFile({ db, params, query, range }: Call) {
  if (Number(query.get('until') ?? Infinity) < Date.now()) throw new ApiError(403, '下载地址已过期')
  const [key] = /^uploads\/[^/]+|.+/.exec(params.rest!.replace(/!\w+$/, '')) ?? [''] // a name may stand behind it
  const content = readFile(db, key)
  const name = query.get('name')
  const headers = new Headers({
    'content-type': getMimeType(key) ?? 'application/octet-stream',
    'cache-control': 'max-age=60',
    'accept-ranges': 'bytes',
    // what anybody has uploaded never runs as a page of the platform
    ...(key.startsWith('uploads/') && { 'content-security-policy': 'sandbox' }),
    ...(name && { 'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}` }),
  })
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  if (!first || typeof content === 'string') return new Response(content, { headers })
  const end = Math.min(Number(last || Infinity), content.length - 1)
  headers.set('content-range', `bytes ${first}-${end}/${content.length}`)
  return new Response(content.slice(Number(first), end + 1), { status: 206, headers })
}

export const getFileAddress = ({ url }: Pick<Call, 'url'>, key: string) =>
  `${url.origin}/files/${encodeKey(key)}`

/** An address that downloads a file under its name, for five minutes. */
export const makeDownloadAddress = (call: Pick<Call, 'url'>, key: string, name: string) =>
  `${getFileAddress(call, key)}?name=${encodeURIComponent(name)}&until=${Date.now() + 300_000}`

/** Whole addresses for the platform's files in a text, since the phone app's pages come from elsewhere. */
export const completeAddresses = ({ url }: Pick<Call, 'url'>, text: string) =>
  text.replaceAll('"/files/', `"${url.origin}/files/`)
