import { defineStore } from 'pinia'
import { Loading, Notify } from 'quasar'
import { markRaw } from 'vue'
import type { NoteRecord } from '@/service/api/articles'
import { createOrEditMindmap, getMindmapDetails } from '@/service/api/mindmap'
import type { Id } from '@/service/http/apiTypes'
import { useUserStore } from '@/service/state/userStore'
import { parseJson } from '@/service/web/parseJson'
import { buildFirstMap, type MappedBook } from './document/buildFirstMap'
import { readDocument } from './document/cleanDocument'
import { createEmptyDocument, type MindMapDocument, type MindMapNode } from './document/mindMapDocument'
import { collectNoteIds, createNoteNode, findPlace, getNoteColor } from './document/placeNote'
import { unsavedMaps } from './document/unsavedMaps'

/** The side panels of the editor. */
export type SidebarKey = 'nodeStyle' | 'baseStyle' | 'theme' | 'structure' | 'outline' | 'nodeIconSidebar'

let endLoading: (() => void) | undefined

/** Covers the screen during long operations. */
export function showMindMapLoading() {
  endLoading ??= Loading.show({
    group: 'mind-map',
    spinnerColor: 'white',
    spinnerSize: 40,
    message: '加载中...',
    messageColor: 'white',
    customClass: 'mind-map-loading',
  }) as () => void
}
export function hideMindMapLoading() {
  endLoading?.()
  endLoading = undefined
}

/** Loads, placements and saves of one book follow each other: each works on what the one before has left. */
let queue: Promise<unknown> = Promise.resolve()
function enqueue<T>(work: () => Promise<T>) {
  const done = queue.then(work, work)
  queue = done.catch(() => {})
  return done
}

/** The open editor's map as it is at this moment, with the text that is being typed. */
let readOpenMap: (() => MindMapDocument | undefined) | undefined

const getOwner = (bookId: Id) => `${useUserStore().userInfo.id} ${bookId}`

/** The reader's mind map of the open book, and what the parts of its editor share. */
export const useMindMapStore = defineStore('mindMapStore', {
  state: () => ({
    mindMapData: markRaw(createEmptyDocument()),
    bookId: null as number | null,
    /** Null while the book has no stored map. */
    mindMapId: null as number | null,
    /** Whether the server's map is known. Nothing is built or saved over one that failed to come. */
    loadState: 'loading' as 'loading' | 'none' | 'loaded' | 'failed',
    /** User and book that the map belongs to. */
    owner: '',
    /** Notes that stand on the map. */
    noteIds: [] as number[],

    isShowSidebar: false,
    activeSidebar: '' as SidebarKey | '',
    isDark: false,
    isReadonly: false,
    /** The engine's nodes; they stay out of Vue's sight. */
    activeNodes: markRaw([]) as unknown[],
    localConfig: {
      isZenMode: false,
      openNodeRichText: false,
      useLeftKeySelectionRightKeyDrag: false,
      isShowScrollbar: false,
    },
    backEnd: true,
    forwardEnd: true,
  }),
  getters: {
    hasMindMap: ({ mindMapId }) => mindMapId !== null,
  },
  actions: {
    /** Does nothing for a book that has a map, or of which that isn't known yet. */
    initMindMapData(book: MappedBook) {
      if (this.hasMindMap || this.loadState !== 'none' || unsavedMaps.find(this.owner)) return
      this.mindMapData = markRaw({ ...this.mindMapData, root: buildFirstMap(book) })
    },
    /** Edits that couldn't be saved yet win over the server's map. */
    fetchMindMapDetails(bookId: Id) {
      const owner = getOwner(bookId)
      if (this.owner !== owner) {
        queue = Promise.resolve() // another book's slow answer must not hold this one up
        this.resetMindMapData()
        this.loadState = 'loading'
        this.owner = owner
      }
      this.bookId = Number(bookId)
      return enqueue(() => this.load(owner))
    },
    async load(owner: string) {
      if (this.owner !== owner) return
      const unsaved = unsavedMaps.find(owner)
      if (unsaved) {
        this.mindMapId = unsaved.mindMapId
        this.mindMapData = markRaw(unsaved.document)
        this.noteIdsList(unsaved.document.root)
        this.loadState = unsaved.mindMapId === null ? 'none' : 'loaded'
        return
      }
      const answer = await getMindmapDetails(this.bookId!).catch(() => undefined)
      if (this.owner !== owner || getOwner(this.bookId!) !== owner || unsavedMaps.find(owner)) return
      try {
        if (answer?.status !== 200) throw new Error('The map failed to come.')
        const { id, raw, noteIds } = answer.data
        if (!raw) this.resetMindMapData()
        else {
          const document = readDocument(raw)
          this.mindMapId = id
          this.mindMapData = markRaw(document)
          this.noteIds = parseJson<number[]>(noteIds, [])
        }
        this.loadState = raw ? 'loaded' : 'none'
      } catch {
        this.loadState = 'failed'
      }
    },
    async addNoteToMindMap(note: NoteRecord, book: MappedBook) {
      if (this.noteIds.includes(note.id)) return
      const { owner } = this
      this.noteIds = [...this.noteIds, note.id]
      showMindMapLoading()
      try {
        await enqueue(() => this.place(owner, note, book))
      } catch {
        Notify.create({ type: 'negative', message: '没能添加到思维导图，请稍后再试' })
      } finally {
        hideMindMapLoading()
      }
    },
    /** The map may have grown elsewhere since the notebook was opened: it is loaded anew first. */
    async place(owner: string, note: NoteRecord, book: MappedBook) {
      const takeOut = () => (this.noteIds = this.noteIds.filter(id => id !== note.id))
      try {
        await this.load(owner)
        if (this.owner !== owner) return
        if (this.loadState === 'failed') throw new Error('Unknown map')
        if (collectNoteIds(this.mindMapData.root)!.has(note.id)) return
        if (!this.hasMindMap && !book.contents) throw new Error('Unknown book')
        this.initMindMapData(book)
        const node = await createNoteNode(note)
        if (this.owner !== owner) return

        const root = this.mindMapData.root as MindMapNode
        const siblings = (findPlace(root, note).children ??= [])
        siblings.push(node)
        if (await this.send(owner, 'addNote').catch(() => false)) return // the client tells why not
        siblings.splice(siblings.indexOf(node), 1)
        takeOut()
      } catch (error) {
        takeOut()
        throw error
      }
    },
    /** Resolves to whether the server took the map; rejects when it gave no answer. */
    async saveMindMap(kind?: 'addNote') {
      const { owner } = this
      showMindMapLoading()
      try {
        return await enqueue(() => this.send(owner, kind))
      } finally {
        hideMindMapLoading()
      }
    },
    async send(owner: string, kind?: 'addNote') {
      if (this.owner !== owner || !['none', 'loaded'].includes(this.loadState)) return false
      const open = readOpenMap?.()
      if (open) this.keepEdits(open)
      const sent = this.mindMapData
      this.noteIdsList(sent.root)
      const answer = await createOrEditMindmap({
        bookId: this.bookId!,
        raw: JSON.stringify(sent),
        noteIds: JSON.stringify(this.noteIds),
      })
      if (answer.status !== 200) return false
      if (unsavedMaps.find(owner)?.document === sent) unsavedMaps.forget(owner) // else it was edited meanwhile
      Notify.create({
        type: 'positive',
        message: kind === 'addNote' ? '笔记已添加到思维导图' : '已保存',
      })
      if (this.owner !== owner) return true
      this.mindMapId = answer.data.id
      this.loadState = 'loaded'
      this.noteIds = parseJson<number[]>(answer.data.noteIds, [])
      return true
    },
    /** The reader has changed the map: until it is saved, nothing replaces it. */
    keepEdits(document: MindMapDocument) {
      this.mindMapData = markRaw(document)
      unsavedMaps.keep(this.owner, this.mindMapId, this.mindMapData)
    },
    /** The open editor says how to read its map; undefined when it closes. */
    setOpenMapReader(read: typeof readOpenMap) {
      readOpenMap = read
    },
    resetMindMapData() {
      this.mindMapId = null
      this.mindMapData = markRaw(createEmptyDocument())
      this.noteIds = []
    },

    getNoteColor,
    collectNoteIds,
    noteIdsList(root: MindMapDocument['root']) {
      this.noteIds = [...(collectNoteIds(root) ?? [])]
    },

    setActiveSidebar(key: SidebarKey | '') {
      this.activeSidebar = key
    },
    setIsDark(isDark: boolean) {
      this.isDark = isDark
    },
    setIsReadonly(isReadonly: boolean) {
      this.isReadonly = isReadonly
    },
    setActiveNodes(nodes: unknown[]) {
      this.activeNodes = markRaw([...nodes])
    },
    setMindMapId(id: number | null) {
      this.mindMapId = id
    },
    setLocalConfig(config: Partial<typeof this.localConfig>) {
      this.localConfig = { ...this.localConfig, ...config }
    },
  },
})
