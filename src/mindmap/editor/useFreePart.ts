import type MindMap from 'simple-mind-map'
import { nextTick, watch, type Ref } from 'vue'
import { useMapEvent } from '../engine/useMapEvent'
import { useActiveNodes } from './useMapState'

/** Between a node and what may not cover it, px. */
const MARGIN = 24

/** The part of the editor that no bar or panel covers. A panel may still be on its way to its place. */
function findFreePart(editor: HTMLElement) {
  const toolbar = editor.querySelector<HTMLElement>('.map-toolbar')
  const free = {
    left: 0,
    top: toolbar ? toolbar.offsetTop + toolbar.offsetHeight : 0,
    right: editor.clientWidth,
    bottom: editor.querySelector<HTMLElement>('.navigator-toolbar')?.offsetTop ?? editor.clientHeight,
  }
  for (const cover of editor.querySelectorAll<HTMLElement>('.sidebar-trigger, .map-sidebar')) {
    if (cover.offsetWidth === editor.clientWidth) free.bottom = Math.min(free.bottom, cover.offsetTop)
    else free.right = Math.min(free.right, cover.offsetLeft)
  }
  return free
}

/** How far something has to move to lie between `from` and `to`, at least with its beginning. */
function findShift(start: number, end: number, from: number, to: number) {
  const atStart = from + MARGIN - start
  const atEnd = to - MARGIN - end
  return atStart > 0 ? atStart : Math.max(Math.min(atEnd, 0), atStart)
}

/** Keeps what the reader works on in sight: the map moves. */
export function useFreePart(
  editor: Readonly<Ref<HTMLElement | null>>,
  engine: Readonly<Ref<MindMap | undefined>>,
) {
  const nodes = useActiveNodes()

  function move(map: MindMap, x: number, y: number) {
    if (!x && !y) return
    map.view.translateXY(x, y)
    map.renderer.textEdit.updateTextEditNode()
  }

  /** A panel must not lie on the node that it changes, nor a bar on one that is being written. */
  async function uncoverNode() {
    await nextTick()
    const [map, node] = [engine.value, nodes.value[0]]
    if (!map || !node?.group?.node.isConnected || !editor.value) return
    if (!map.renderer.textEdit.isShowTextEdit() && !editor.value.querySelector('.map-sidebar')) return
    const own = node.group.node.getBoundingClientRect()
    const free = findFreePart(editor.value)
    move(
      map,
      findShift(own.left, own.right, free.left, free.right),
      findShift(own.top, own.bottom, free.top, free.bottom),
    )
  }
  watch(nodes, uncoverNode)
  useMapEvent('panel_resize', uncoverNode)

  useMapEvent('centreRoot', () => {
    const map = engine.value
    if (!map?.renderer.root?.group || !editor.value) return
    const own = map.renderer.root.group.node.getBoundingClientRect()
    const free = findFreePart(editor.value)
    const [x, y] = [
      free.left + free.right - own.left - own.right,
      free.top + free.bottom - own.top - own.bottom,
    ]
    move(map, x / 2, y / 2)
  })
}
