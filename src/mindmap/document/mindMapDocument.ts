/** Fields of a node that the application knows; all others are the engine's own and pass through unchanged. */
export interface MindMapNodeData {
  /** HTML when `richText` is true. */
  text?: string
  richText?: boolean
  /** Id of the block in the book's text that the node stands for. */
  _blockId?: string
  /** "H1" for chapters, "H2" … for headings. */
  _tagName?: string
  /** The reader's note that the node was made from. */
  _noteId?: number
  fillColor?: string
  imageSize?: { width: number; height: number; custom?: boolean }
  image?: string
  imageTitle?: string
  hyperlink?: string
  hyperlinkTitle?: string
  /** Markdown. */
  note?: string
  tag?: (string | { text: string })[]
  /** Group and name of marker icons, joined by "_". */
  icon?: string[]
  uid?: string
  /** Whether the children show. */
  expand?: boolean
  isActive?: boolean
  [engineField: string]: unknown
}
export interface MindMapNode {
  data: MindMapNodeData
  children?: MindMapNode[]
}

export interface MindMapDocument {
  /** Without `data` before anything was built or loaded. */
  root: MindMapNode | Record<string, never>
  /** The theme's name, and what the reader has changed in it. */
  theme: { template: string; config: Record<string, unknown> }
  layout: string
  /** Settings of the engine. */
  config: Record<string, unknown>
  /** Zoom and position. */
  view: Record<string, unknown>
}

export const createEmptyDocument = (): MindMapDocument => ({
  root: {},
  theme: { template: 'default', config: {} },
  layout: 'mindMap',
  config: {},
  view: {},
})

/** The node and all below it, depth first. */
export function* walkNodes(node?: MindMapNode | Record<string, never>): Generator<MindMapNode> {
  if (!node?.data) return
  yield node as MindMapNode
  for (const child of node.children ?? []) yield* walkNodes(child)
}
