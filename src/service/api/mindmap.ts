import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'

/** A reader's mind map of a book. */
export interface MindMapRecord {
  id: number
  bookId: number
  /** JSON text of the map; "" when the book has none. */
  raw: string
  /** JSON text of the ids of the notes on it. */
  noteIds: string
}

/** Nothing else can be done with a map until the answer is there, so neither call waits for ever. */
export const getMindmapDetails = (bookId: Id, isTapped = false) =>
  requestAPI.get<MindMapRecord>(`/mindmap/details?bookId=${bookId}`, {}, { timeout: 30_000, isTapped })

export const createOrEditMindmap = (body: Omit<MindMapRecord, 'id'>) =>
  requestAPI.post<MindMapRecord>('/mindmap/createoredit', body, { timeout: 120_000 })
