import type MindMap from 'simple-mind-map'
import type { EngineNode } from 'simple-mind-map'
import { createBus } from '@/service/state/bus'
import type { MindMapNodeData } from '../document/mindMapDocument'

export type ExportRequest = [type: string, isDownload: true, fileName: string, extra?: boolean]
/** Place and length of the thumbs, in percent of their tracks. */
export interface ScrollbarState {
  vertical: { top: number; height: number }
  horizontal: { left: number; width: number }
}

/** What the parts of the editor tell each other. */
export interface MindMapEvents {
  // told by the engine: some with all their arguments in one list
  node_active: [payload: [node: EngineNode | null, activeNodes: EngineNode[]]]
  node_contextmenu: [payload: [event: MouseEvent, node: EngineNode]]
  rich_text_selection_change: [payload: unknown[]]
  back_forward: [payload: [index: number, length: number]]
  data_change: [data: unknown]
  view_data_change: unknown[]
  node_click: unknown[]
  draw_click: unknown[]
  expand_btn_click: unknown[]
  svg_mousedown: [event: MouseEvent]
  mouseup: [event: MouseEvent]
  mode_change: [mode: 'readonly' | 'edit']
  node_tree_render_end: []
  painter_start: []
  painter_end: []
  scrollbar_change: [state: ScrollbarState]
  scale: [scale: number]

  // carried out by the editor's root
  execCommand: [command: string | [name: string, ...payload: unknown[]]]
  exportMindmap: [request: ExportRequest]
  startTextEdit: []
  endTextEdit: []
  createAssociativeLine: []
  startPainter: []
  showLoading: []
  /** Into the part of the canvas that is free. */
  centreRoot: []

  exportMindmapComplete: []
  exportMindmapError: []
  /** Whoever holds words that the map doesn't have yet gives them, for the node with that uid. */
  collectTyped: [give: (uid: string, data: MindMapNodeData) => void]
  showNodeImage: []
  showNodeLink: []
  showNodeNote: []
  showNodeTag: []
  showExport: []
  showNoteContent: [payload: [note: string, left: number, top: number, node: EngineNode]]
  /** It has opened, or its content has come. */
  panel_resize: []
  toggle_mini_map: [isOpen: boolean]
}

export const mindMapBus = createBus<MindMapEvents>()

const LISTED = ['node_active', 'node_contextmenu', 'rich_text_selection_change', 'back_forward'] as const
const BARE = [
  'data_change',
  'view_data_change',
  'node_click',
  'draw_click',
  'expand_btn_click',
  'svg_mousedown',
  'mouseup',
  'mode_change',
  'node_tree_render_end',
  'painter_start',
  'painter_end',
  'scrollbar_change',
  'scale',
] as const

/** Passes the engine's events on to the bus. Returns the function that ends it. */
export function relayEvents(engine: MindMap) {
  const emit = mindMapBus.emit as (name: string, ...payload: unknown[]) => void
  const relays = [
    ...LISTED.map(name => [name, (...payload: unknown[]) => emit(name, payload)] as const),
    ...BARE.map(name => [name, (...payload: unknown[]) => emit(name, ...payload)] as const),
  ]
  for (const [name, relay] of relays) engine.on(name, relay)
  return () => relays.forEach(([name, relay]) => engine.off(name, relay))
}
