/*
 * Describes the toolbar's buttons as data: what each one shows, what it does and when it is off.
 * Undo and redo depend on the history and on read-only mode, the others on the active nodes. A
 * click mostly sends an event over mindMapBus, and the icon button opens a sidebar through the
 * store instead.
 */
import type { EngineNode } from 'simple-mind-map'
import { mindMapBus } from '../engine/mindMapBus'
import { useMindMapStore } from '../mindMapStore'

/** What decides whether a button of the toolbar works. */
interface Situation {
  nodes: EngineNode[]
  isReadonly: boolean
  /**
   * True when there is no step left to undo; forwardEnd says the same for redo.
   */
  backEnd: boolean
  forwardEnd: boolean
}
interface NodeButton {
  key: string
  label: string
  icon: string
  run(): void
  isOff(now: Situation): boolean
}

/**
 * The three checks build on each other, each adding a case to the one before. With no active node
 * all of them are true, as some() alone would be false for an empty list.
 */
const hasNone = ({ nodes }: Situation) => !nodes.length
const hasSummary = (now: Situation) => hasNone(now) || now.nodes.some(node => node.isGeneralization)
/**
 * One root among several active nodes is enough to turn the button off, and so is one summary.
 */
const hasRoot = (now: Situation) => hasSummary(now) || now.nodes.some(node => node.isRoot)
/**
 * Returns a function, so the command goes out at the click and not while the list is being built.
 */
const command = (name: string) => () => mindMapBus.emit('execCommand', name)

/** The toolbar's buttons for the active nodes, in their order. */
export const nodeButtons: NodeButton[] = [
  {
    key: 'back',
    label: '回退',
    icon: 'icon-undo',
    run: command('BACK'),
    isOff: ({ isReadonly, backEnd }) => isReadonly || backEnd,
  },
  {
    key: 'forward',
    label: '前进',
    icon: 'icon-redo',
    run: command('FORWARD'),
    isOff: ({ isReadonly, forwardEnd }) => isReadonly || forwardEnd,
  },
  {
    key: 'painter',
    label: '格式刷',
    icon: 'icon-painter',
    run: () => mindMapBus.emit('startPainter'),
    isOff: hasSummary,
  },
  {
    key: 'siblingNode',
    label: '同级节点',
    icon: 'icon-node-sibling',
    run: command('INSERT_NODE'),
    isOff: hasRoot,
  },
  {
    key: 'childNode',
    label: '子节点',
    icon: 'icon-node-child',
    run: command('INSERT_CHILD_NODE'),
    isOff: hasSummary,
  },
  {
    key: 'deleteNode',
    label: '删除节点',
    icon: 'icon-r-delete',
    run: command('REMOVE_NODE'),
    isOff: hasNone,
  },
  {
    key: 'image',
    label: '图片',
    icon: 'icon-img',
    run: () => mindMapBus.emit('showNodeImage'),
    isOff: hasNone,
  },
  {
    key: 'icon',
    label: '图标',
    icon: 'icon-smile',
    // The store is looked up at the click, so loading this module doesn't need it yet.
    run: () => useMindMapStore().setActiveSidebar('nodeIconSidebar'),
    isOff: hasNone,
  },
  {
    key: 'link',
    label: '超链接',
    icon: 'icon-link',
    run: () => mindMapBus.emit('showNodeLink'),
    isOff: hasNone,
  },
  {
    key: 'note',
    label: '备注',
    icon: 'icon-r-note',
    run: () => mindMapBus.emit('showNodeNote'),
    isOff: hasNone,
  },
  {
    key: 'tag',
    label: '标签',
    icon: 'icon-tag',
    run: () => mindMapBus.emit('showNodeTag'),
    isOff: hasNone,
  },
  {
    key: 'summary',
    label: '概要',
    icon: 'icon-summary',
    run: command('ADD_GENERALIZATION'),
    isOff: hasRoot,
  },
  {
    key: 'associativeLine',
    label: '关联线',
    icon: 'icon-line-between',
    // A line may start at the root, so hasSummary is the check here and not hasRoot.
    run: () => mindMapBus.emit('createAssociativeLine'),
    isOff: hasSummary,
  },
]
