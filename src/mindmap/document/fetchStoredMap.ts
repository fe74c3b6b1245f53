import { getMindmapDetails } from '@/service/api/mindmap'
import type { Id } from '@/service/http/apiTypes'
import { parseJson } from '@/service/web/parseJson'
import { readDocument } from './cleanDocument'
import { createEmptyDocument, type MindMapDocument } from './mindMapDocument'

export interface StoredMap {
  /** Null while the book has no stored map. */
  id: number | null
  document: MindMapDocument
  noteIds: number[]
}

/** The platform's map of a book; undefined when it failed to come. */
export async function fetchStoredMap(bookId: Id, isTapped = false): Promise<StoredMap | undefined> {
  const answer = await getMindmapDetails(bookId, isTapped).catch(() => undefined)
  if (answer?.status !== 200) return undefined
  const { id, raw, noteIds } = answer.data
  if (!raw) return { id: null, document: createEmptyDocument(), noteIds: [] }
  try {
    return { id, document: readDocument(raw), noteIds: parseJson<number[]>(noteIds, []) }
  } catch {
    return undefined
  }
}
