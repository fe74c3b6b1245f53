import type { Id } from '@/service/http/apiTypes'
import { isAuthoringUrl } from '@/service/web/addresses'

/** What the scanner has read. */
export interface ScanResult {
  /** "preview", "certification", or the kind of an in-app code: "Room", "Attendance", "classroom". */
  type: string
  /** The authoring site's page of a "preview". */
  url?: string
  code?: string
  /** Of a certification link: its `type`. */
  linkType?: string
  teachingActivityId?: Id
}

const READER = '/book/index.html#/reader'

function readAddress(text: string) {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/** The address of a book's preview that a code holds, also inside a sign-in address; "" for none. */
export function resolvePreviewUrlFromScan(text: string) {
  const address = readAddress(text)
  if (!address) return text.includes(READER) ? text : ''
  // the reader's route reads its query behind the "#"
  const joint = address.hash.includes('?') ? address.search.replace('?', '&') : address.search
  const url = address.origin + address.pathname + address.hash + joint
  if (url.includes(READER)) return url
  const inner = address.searchParams.get('returnUrl') ?? ''
  if (inner.includes(READER)) return inner
  try {
    const decoded = decodeURIComponent(inner)
    return decoded.includes(READER) ? decoded : ''
  } catch {
    return ''
  }
}

/** What a scanned text stands for. Codes of other issuers keep the kind that they name. */
export function readScan(text: string): ScanResult {
  const url = resolvePreviewUrlFromScan(text)
  if (url && isAuthoringUrl(url)) return { type: 'preview', url }
  const [type = '', query = ''] = text.replace(/^.*?:\/\//, '').split('?')
  const values = new URLSearchParams(query)
  const full = values.get('code') ?? ''
  if (text.includes('personal/certification'))
    return { type: 'certification', code: full, linkType: values.get('type') ?? undefined }
  const [, id, code = full] = /^([^_]*)_(.*)$/s.exec(full) ?? []
  return { type, code, ...(id && { teachingActivityId: Number(id) || id }) }
}
