import { suppressNetworkReload } from '@/service/network/networkReload'
import type { MindMapDocument } from './mindMapDocument'

/** Edits of maps that couldn't be saved, by user and book. They wait here while another book is open. */
const waiting = new Map<string, { mindMapId: number | null; document: MindMapDocument }>()
let release: (() => void) | undefined

export const unsavedMaps = {
  find: (owner: string) => waiting.get(owner),
  /** From now on the page doesn't reload by itself. */
  keep(owner: string, mindMapId: number | null, document: MindMapDocument) {
    waiting.set(owner, { mindMapId, document })
    release ??= suppressNetworkReload(() => true)
  },
  forget(owner: string) {
    waiting.delete(owner)
    if (waiting.size) return
    release?.()
    release = undefined
  },
}
