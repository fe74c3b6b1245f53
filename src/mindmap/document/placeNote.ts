import type { NoteRecord } from '@/service/api/articles'
import { stripTags } from '@/service/book/contents'
import { walkNodes, type MindMapNode, type MindMapNodeData } from './mindMapDocument'
import { makePictureText } from './pictureText'

/** By the class of the note's mark; "" for none. */
const NOTE_COLORS: Record<string, string> = {
  'yellow-color-highlight': '#f1e4ca',
  'pink-color-highlight': '#ffe2ea',
  'purple-color-highlight': '#f6e8ff',
  'blue-color-highlight': '#d7f2ff',
  'green-color-highlight': '#d1fad1',
  '': '#0253a41f',
}
export const getNoteColor = ({ color }: Pick<NoteRecord, 'color'>): string | undefined => NOTE_COLORS[color]

/** Rejects when one of the note's pictures can't be loaded. */
export async function createNoteNode(note: NoteRecord): Promise<MindMapNode> {
  const { images = [] } = note
  const words = note.body || note.text
  const hasPictures = images.length > 0
  const fillColor = getNoteColor(note)
  const data: MindMapNodeData = {
    text: hasPictures ? await makePictureText(images, words) : words,
    richText: hasPictures,
    _blockId: note.startBlockId,
    _noteId: note.id,
    imageSize: { width: 50, height: 50, custom: true },
  }
  if (fillColor) data.fillColor = fillColor
  return { data }
}

/** The node that a note belongs below: its heading, else its article, else the book. */
export function findPlace(root: MindMapNode, { hBlockId, articleName }: NoteRecord) {
  const nodes = [...walkNodes(root)]
  const name = stripTags(articleName)
  return (
    nodes.find(({ data }) => data._blockId && data._blockId === hBlockId) ??
    nodes.find(({ data }) => data.text && stripTags(data.text) === name) ??
    root
  )
}

/** Adds the ids of the notes that stand on the map, in its order. */
export function collectNoteIds(node?: MindMapNode | Record<string, never>, ids = new Set<number>()) {
  if (!node) return undefined
  for (const { data } of walkNodes(node)) if (data._noteId) ids.add(data._noteId)
  return ids
}
