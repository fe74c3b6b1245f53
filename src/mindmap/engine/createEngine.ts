import { Notify } from 'quasar'
import MindMap, { type EngineNode } from 'simple-mind-map'
import MindMapNode from 'simple-mind-map/src/core/render/node/MindMapNode.js'
import AssociativeLine from 'simple-mind-map/src/plugins/AssociativeLine.js'
import Drag from 'simple-mind-map/src/plugins/Drag.js'
import Export from 'simple-mind-map/src/plugins/Export.js'
import MiniMap from 'simple-mind-map/src/plugins/MiniMap.js'
import Painter from 'simple-mind-map/src/plugins/Painter.js'
import Select from 'simple-mind-map/src/plugins/Select.js'
import TouchEvent from 'simple-mind-map/src/plugins/TouchEvent.js'
import Watermark from 'simple-mind-map/src/plugins/Watermark.js'
import { cleanHtml } from '@/ui/cleanHtml'
import { nodeIconList } from '../data/nodeIconList'
import { cleanLineTexts } from '../document/cleanDocument'
import { readCopiedNodes } from '../document/copiedNodes'
import { measureImage } from '../document/measureImage'
import { walkNodes, type MindMapDocument, type MindMapNodeData } from '../document/mindMapDocument'
import { isPictureText } from '../document/pictureText'
import { readPictureFile } from '../document/readPictureFile'
import { colorLetters } from './colorLetters'
import { drawTexts } from './drawTexts'
import { expandInSteps } from './expandInSteps'
import { mindMapBus } from './mindMapBus'
import { defineThemes } from './themes'

class Lines extends AssociativeLine {
  /** Comes a moment after the pointer has moved. A failure here would be the last check: no line would show its end. */
  override checkOverlapNode(x: number, y: number) {
    if (this.isCreatingLine && this.mindMap.renderer.root) super.checkOverlapNode(x, y)
  }
}

/** Of large maps the engine draws the topics in sight. What one works on is drawn wherever it lies. */
function drawChosen() {
  const { checkIsInClient } = MindMapNode.prototype
  MindMapNode.prototype.checkIsInClient = function (paddingPx) {
    const { activeNodeList } = this.mindMap.renderer
    return this === activeNodeList[0] || !!this.nodeData.inserting || checkIsInClient.call(this, paddingPx)
  }
}

const plugins = [MiniMap, Watermark, Drag, Export, Select, Lines, TouchEvent, Painter]
let isPrepared = false
function prepareEngine() {
  if (isPrepared) return
  isPrepared = true
  plugins.forEach(plugin => MindMap.usePlugin(plugin))
  defineThemes()
  drawTexts()
  colorLetters()
  drawChosen()
}

/** The engine takes the text of inserted nodes for plain text, though a copied note has its pictures in it. */
function showPastedPictures(engine: MindMap) {
  for (const { data } of walkNodes(engine.renderer.renderTree ?? {})) {
    if (data.richText || !isPictureText(data.text)) continue
    data.richText = true
    data.text = cleanHtml(data.text!)
  }
}

/** On slow devices a step is noted before its new node is drawn. Taken back, it would open that node's text again. */
function forgetInserting({ command }: MindMap) {
  const getCopyData = command.getCopyData.bind(command)
  command.getCopyData = () => {
    const root = getCopyData()
    for (const node of walkNodes(root ?? {})) {
      delete (node as { inserting?: boolean }).inserting
      for (const summary of [node.data.generalization ?? []].flat())
        delete (summary as MindMapNodeData).inserting
    }
    return root
  }
}

export const isTextField = (target: Element) =>
  !!target.closest('input:not([readonly]), textarea, [contenteditable]:not([contenteditable="false"])')

interface EngineSettings {
  useLeftKeySelectionRightKeyDrag: boolean
  isShowScrollbar: boolean
  /** Whether the editor asks before this is done; it then does it by itself. */
  holdBack: (key: string, nodes: EngineNode[]) => boolean
}

/** Of larger maps only the topics in sight are drawn. */
const MOST_DRAWN = 300
const isLarge = (map: MindMapDocument) => [...walkNodes(map.root)].length > MOST_DRAWN

/** An editable map in `host`, which has its size already. */
export function createEngine(host: HTMLElement, map: MindMapDocument, settings: EngineSettings) {
  prepareEngine()
  const hasView = Object.keys(map.view ?? {}).length > 0
  const engine: MindMap = new MindMap({
    ...map.config,
    el: host,
    data: 'data' in map.root ? map.root : map,
    fit: false,
    openPerformance: isLarge(map),
    layout: map.layout,
    theme: map.theme.template,
    themeConfig: map.theme.config,
    viewData: hasView ? map.view : null,
    iconList: nodeIconList,
    // three digits have room in the circle
    expandBtnStyle: { color: '#808080', fill: '#fff', fontSize: 10, strokeColor: '#333333' },
    expandBtnNumHandler: (count: number) => (count > 999 ? '1k+' : count),
    useLeftKeySelectionRightKeyDrag: settings.useLeftKeySelectionRightKeyDrag,
    isLimitMindMapInCanvasWhenHasScrollbar: true,
    maxHistoryCount: 50,
    nodeTextEditZIndex: Number(getComputedStyle(host).getPropertyValue('--z-dialog')),
    enableAutoEnterTextEditWhenKeydown: true,
    enableShortcutOnlyWhenMouseInSvg: false, // the editor covers the page
    // after a choice in a panel the focus stays there; only key combinations work from there
    customCheckEnableShortcut: ({ target, ctrlKey, metaKey }: KeyboardEvent) => {
      const element = target as Element
      if (element === document.body) return true
      if (engine.editNodeClassList.some(name => element.classList.contains(name))) return true
      return (ctrlKey || metaKey) && !!element.closest('.editContainer') && !isTextField(element)
    },
    beforeShortcutRun: settings.holdBack,
    beforeTextEdit: (node: EngineNode) => !node.getData('richText'),
    customHandleClipboardText: readCopiedNodes, // plain text is shown as such
    handleNodePasteImg: async (picture: Blob) => {
      const url = await readPictureFile(picture)
      return { url, size: await measureImage(url) }
    },
    errorHandler: (code: string, error: unknown) => {
      if (code === 'export_load_image_error')
        return Notify.create({ type: 'warning', message: '有些图片无法读取，导出的文件里没有它们' })
      if (code === 'custom_handle_clipboard_text_error') throw error // else the engine pastes what couldn't be cleaned
      if (code !== 'read_clipboard_error') return console.error(code, error)
      // the apps and many browsers keep the clipboard to themselves: what was copied on the map is known all the same
      const { beingCopyData } = engine.renderer
      if (beingCopyData) engine.execCommand('PASTE_NODE', beingCopyData)
      else Notify.create({ type: 'warning', message: '不能读取剪贴板，请先在思维导图中复制节点' })
    },
    // by itself a picture has no language, on which the fonts depend where the reader hasn't the map's own
    handleBeingExportSvg: (svg: { attr(name: string, value: string): unknown }) => svg.attr('lang', 'zh-CN'),
    customNoteContentShow: {
      show: (...payload: [note: string, left: number, top: number, node: EngineNode]) =>
        mindMapBus.emit('showNoteContent', payload),
      hide: () => {}, // the note hides itself
    },
  })
  forgetInserting(engine)
  expandInSteps(engine)
  /** A view that was saved on a large screen may leave a small one empty. */
  const isOutOfSight = () => {
    const map = host.querySelector('.smm-node-container')!.getBoundingClientRect()
    const canvas = host.getBoundingClientRect()
    return (
      map.right < canvas.left || map.left > canvas.right || map.bottom < canvas.top || map.top > canvas.bottom
    )
  }
  const centre = () => {
    engine.off('node_tree_render_end', centre)
    // without a view the engine itself begins with the node's left edge there
    if (!hasView || isOutOfSight()) engine.renderer.setRootNodeCenter()
  }
  engine.on('node_tree_render_end', centre)
  engine.on('afterExecCommand', (name: string, node?: EngineNode, data?: MindMapNodeData) => {
    if (name === 'SET_NODE_DATA' && data?.associativeLineText) cleanLineTexts(node!.getData())
    if (/^(PASTE_NODE|INSERT_MULTI_(CHILD_)?NODE)$/.test(name)) showPastedPictures(engine)
  })
  return engine
}

/** The whole map as it is now, with the text that is being typed. The engine would report that a moment later. */
export function readEngine(engine: MindMap, config: MindMapDocument['config']): MindMapDocument {
  engine.renderer.textEdit.hideEditTextBox()
  engine.command.originAddHistory()
  return { ...engine.getData(true), config }
}

/** The same while the reader goes on typing. */
export function readWithTyping(engine: MindMap, config: MindMapDocument['config']): MindMapDocument {
  const map = { ...engine.getData(true), config }
  const give = (uid: string, typed: MindMapNodeData) => {
    const node = [...walkNodes(map.root)].find(({ data }) => data.uid === uid)
    if (node) Object.assign(node.data, typed)
  }
  const { textEdit } = engine.renderer
  const uid = textEdit.getCurrentEditNode()?.getData('uid')
  if (uid) give(uid, { text: textEdit.getEditText() })
  mindMapBus.emit('collectTyped', give)
  return map
}
