/** What the editor uses of the engine, which comes without types. */
declare module 'simple-mind-map' {
  import type {
    MindMapDocument,
    MindMapNode as TreeNode,
    MindMapNodeData as NodeData,
  } from '@/mindmap/document/mindMapDocument'
  import type { Group } from 'simple-mind-map/src/core/render/node/nodeCreateContents.js'
  import type Style from 'simple-mind-map/src/core/render/node/Style.js'
  type View = Record<string, unknown>

  // A node as drawn, not as stored: its stored data hangs on `nodeData`, and `getData` reads from
  // there by field.
  export interface EngineNode {
    uid: string
    isRoot: boolean
    isGeneralization: boolean
    parent: EngineNode | null
    children: EngineNode[]
    /** Missing until the topic is first drawn, and out of the page while it is out of sight. */
    group?: { node: SVGGElement } | null
    /**
     * `inserting` is added here alone, so the document's own node type doesn't know it.
     */
    nodeData: TreeNode & { inserting?: boolean }
    /**
     * `svg` is declared only on this path: typed code gets a new group to draw in through a node,
     * not through a bare MindMap.
     */
    mindMap: MindMap & { svg: { group(): Group } }
    style: Style
    getData(): NodeData
    /**
     * The result has the type of the named field: `getData('tag')` gives `NodeData['tag']`.
     */
    getData<Name extends keyof NodeData>(name: Name): NodeData[Name]
    getStyle(name: string, isRoot?: boolean): unknown
    setStyle(name: string, value: unknown): void
    setImage(image: { url: string | null; title?: string; width?: number; height?: number } | null): void
    setHyperlink(link: string, title: string): void
    setNote(note: string): void
    setTag(tags: NodeData['tag']): void
    setIcon(icons: string[]): void
    setText(text: string, isRichText?: boolean, isReset?: boolean): void
    active(): void
    getNoteContentPosition(): { left: number; top: number }
  }
  export interface MiniMapState {
    /**
     * The address comes through the callback; the promise itself carries nothing.
     */
    getImgUrl(callback: (address: string) => void): Promise<void>
    viewBoxStyle: Record<'left' | 'top' | 'right' | 'bottom', string>
    miniMapBoxScale: number
    miniMapBoxLeft: number
    miniMapBoxTop: number
  }
  type ScrollDirection = 'vertical' | 'horizontal'

  export default class MindMap {
    constructor(options: Record<string, unknown>)
    /**
     * Registers the plugin with the class, for maps made afterwards, and returns the class so that
     * calls can be chained. `addPlugin` below serves a single map that exists already.
     */
    static usePlugin(plugin: Plugin): typeof MindMap
    /**
     * Here `name` is the key that `setTheme` takes; `defineThemes` passes a theme's `value`, not
     * its label.
     */
    static defineTheme(name: string, theme: object): void

    width: number
    height: number
    /** All that is drawn. */
    draw: {
      rbox(): { width: number; height: number }
      /**
       * Either scale may be missing, so a calculation needs a fallback.
       */
      transform(): { scaleX?: number; scaleY?: number }
    }
    opt: { textAutoWrapWidth: number }
    editNodeClassList: string[]
    /**
     * While paused, the engine's shortcuts don't run. Each `pause` needs its `recovery`, or they
     * stay off.
     */
    keyCommand: { pause(): void; recovery(): void }
    command: {
      history: unknown[]
      originAddHistory(): void
      getCopyData(): TreeNode | null
      /** Until `recovery` no step is noted. */
      pause(): void
      recovery(): void
      /**
       * With `never[]` as payload a handler may declare parameters of its own, such as `(name:
       * string) => void`; `unknown[]` would refuse it. `on` and `off` do the same.
       */
      add(name: string, run: (...payload: never[]) => void): void
      remove(name: string): void
    }
    renderer: {
      /**
       * Null before the first drawing. This is the tree of drawn nodes, while `renderTree` is the
       * data they are drawn from.
       */
      root: EngineNode | null
      renderTree: TreeNode | null
      activeNodeList: EngineNode[]
      /** What was copied or cut last on this map. */
      beingCopyData: TreeNode[] | null
      textEdit: {
        isShowTextEdit(): boolean
        hideEditTextBox(): void
        getCurrentEditNode(): EngineNode | null
        getEditText(): string
        /** Puts the field where its node stands. */
        updateTextEditNode(): void
      }
      startTextEdit(): void
      endTextEdit(): void
      findNodeByUid(uid: string): EngineNode | null
      copy(): void
      cut(): void
      /**
       * Unlike `copy` and `cut` it is asynchronous: whatever needs the pasted nodes has to await
       * it.
       */
      paste(): Promise<void>
      setRootNodeCenter(): void
      /** The topics that aren't folded away, by their uid. */
      nodeCache: Record<string, EngineNode>
    }
    view: {
      scale: number
      enlarge(): void
      narrow(): void
      fit(): void
      setScale(scale: number, x: number, y: number): void
      translateXY(x: number, y: number): void
    }
    associativeLine: { createLineFromActiveNode(): void }
    painter: { isInPainter: boolean; startPainter(): void; onEndPainter(): void }
    miniMap: {
      calculationMiniMap(width: number, height: number): MiniMapState
      onMousedown(event: MouseEvent): void
      onMousemove(event: MouseEvent): void
      onMouseup(): void
    }
    /**
     * Optional, unlike the mini map above: each use has to cope with a map that has no scrollbar.
     */
    scrollbar?: {
      setScrollBarWrapSize(width: number, height: number): void
      onMousedown(event: MouseEvent, direction: ScrollDirection): void
      onClick(event: MouseEvent, direction: ScrollDirection): void
    }

    on(event: string, handler: (...payload: never[]) => void): void
    off(event: string, handler: (...payload: never[]) => void): void
    execCommand(command: string, ...payload: unknown[]): void
    /**
     * What needs the drawn nodes belongs in the callback, as the call may return before they are
     * there.
     */
    render(whenDrawn?: () => void): void
    /**
     * The overloads take the literals only: `true` gives the document without its config, `false`
     * or nothing gives the bare tree. A variable of type boolean fits neither.
     */
    getData(isFull: true): Omit<MindMapDocument, 'config'>
    getData(isFull?: false): TreeNode
    getTheme(): string
    setTheme(name: string): void
    getThemeConfig(): Record<string, unknown>
    getThemeConfig(name: string): unknown
    /**
     * Only the settings laid over the theme; `getThemeConfig` gives the theme merged with them.
     */
    getCustomThemeConfig(): Record<string, unknown>
    setThemeConfig(config: object): void
    getLayout(): string
    setLayout(layout: string): void
    updateConfig(options: object): void
    setMode(mode: 'readonly' | 'edit'): void
    addPlugin(plugin: Plugin): void
    removePlugin(plugin: Plugin): void
    resize(): void
    /** The file as a data address; nothing when it failed. */
    export(type: string, isDownload: boolean, name: string, extra?: unknown): Promise<string | undefined>
    destroy(): void
  }
  export interface Plugin {
    /**
     * The engine puts the plugin's instance on the map under this name, as with `miniMap` or
     * `associativeLine`.
     */
    instanceName: string
  }
}
/**
 * Covers each plugin path without a declaration of its own. The exact names below, such as
 * AssociativeLine.js, take precedence over this pattern.
 */
declare module 'simple-mind-map/src/plugins/*.js' {
  import type { Plugin } from 'simple-mind-map'
  const plugin: Plugin
  export default plugin
}
declare module 'simple-mind-map/src/plugins/AssociativeLine.js' {
  import type MindMap from 'simple-mind-map'
  export default class AssociativeLine {
    /**
     * Being static, it makes the class itself fit `Plugin`, so the class can be handed to
     * `usePlugin`.
     */
    static instanceName: string
    mindMap: MindMap
    isCreatingLine: boolean
    checkOverlapNode(x: number, y: number): void
  }
}
declare module 'simple-mind-map/src/plugins/ExportXMind.js' {
  import type { MindMapNode } from '@/mindmap/document/mindMapDocument'
  export default class ExportXMind {
    static instanceName: string
    xmind(root: MindMapNode, name: string): Promise<Blob>
  }
}
declare module 'simple-mind-map/src/core/render/node/MindMapNode.js' {
  import type { EngineNode } from 'simple-mind-map'
  // Only the prototype is declared, enough to call or replace the method. A replacement that needs
  // its node must be a `function`, since an arrow has no `this` of its own.
  const MindMapNode: {
    prototype: { checkIsInClient(this: EngineNode, paddingPx: number): boolean }
  }
  export default MindMapNode
}
declare module 'simple-mind-map/src/core/render/node/nodeCreateContents.js' {
  import type { EngineNode } from 'simple-mind-map'
  /** A text of SVG. */
  export interface Line {
    node: SVGTextElement
    addClass(name: string): this
    /**
     * With one argument it reads; with two it writes and returns the line for chaining.
     */
    attr(name: string): unknown
    attr(name: string, value: string | number): this
  }
  export interface Group {
    /**
     * Returns the new text, not the group, so a chain goes on with the text.
     */
    plain(words: string): Line
    /** Where its left and upper edges are to be. */
    x(left: number): Group
    y(top: number): Group
    attr(name: string, value: string | number | boolean): this
    /**
     * Empties the group but leaves it in place, whereas `remove` takes the group itself out of its
     * parent.
     */
    clear(): void
    remove(): void
  }
  // The node's box is laid out from `width` and `height`, so they must match what was drawn into
  // the group.
  type CreateText = (this: EngineNode, text?: string) => { node: Group; width: number; height: number }
  const contents: Record<'createTextNode' | 'createRichTextNode', CreateText>
  export default contents
}
declare module 'simple-mind-map/src/core/render/node/Style.js' {
  import type { EngineNode } from 'simple-mind-map'
  import type { Line } from 'simple-mind-map/src/core/render/node/nodeCreateContents.js'
  export default class Style {
    ctx: EngineNode
    /** The node's own value, else its theme's. */
    merge(name: string, isRoot?: boolean): string
    /** What is copied with the painter. */
    addToEffectiveStyles(styles: Record<string, string>): void
    text(line: Line): void
  }
}
declare module 'simple-mind-map/src/constants/constant.js' {
  export const layoutList: { name: string; value: string }[]
}
declare module 'simple-mind-map/src/svg/icons.js' {
  import type { IconGroup } from '@/mindmap/data/nodeIconList'
  export const nodeIconList: IconGroup[]
}
declare module 'simple-mind-map/src/utils/index.js' {
  export function createUid(): string
  export function generateColorByContent(text: string): string
  // `pasteWords` passes `text` so that copied nodes arrive as their words instead of the
  // clipboard's raw content.
  export function handleInputPasteText(event: ClipboardEvent, text?: string): void
}
declare module 'simple-mind-map-plugin-themes' {
  interface ThemeEntry {
    name: string
    value: string
    theme: object
  }
  // An entry doesn't say whether it is dark. Only the list it stands in tells, which is why
  // themes.ts turns that into a flag.
  const themes: { darkList: ThemeEntry[]; lightList: ThemeEntry[] }
  export default themes
}
