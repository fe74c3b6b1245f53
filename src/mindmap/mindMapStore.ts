import { defineStore } from 'pinia'
import { Loading, Notify } from 'quasar'
import { markRaw } from 'vue'
import type { NoteRecord } from '@/service/api/articles'
import { createOrEditMindmap } from '@/service/api/mindmap'
import { askWhichVersion } from '@/service/forms/askWhichVersion'
import type { Id } from '@/service/http/apiTypes'
import { getPageOwner } from '@/service/session/pageOwner'
import { parseJson } from '@/service/web/parseJson'
import { buildFirstMap, type MappedBook } from './document/buildFirstMap'
import { readDocument, writeDocument } from './document/cleanDocument'
import { fetchStoredMap, type StoredMap } from './document/fetchStoredMap'
import { markMap } from './document/markMap'
import { createEmptyDocument, type MindMapDocument, type MindMapNode } from './document/mindMapDocument'
import { collectNoteIds, createNoteNode, findPlace, getNoteColor } from './document/placeNote'
import { openUnsavedMap, type MapBase } from './document/unsavedMaps'

/** The side panels of the editor. */
export type SidebarKey = 'nodeStyle' | 'baseStyle' | 'theme' | 'structure' | 'outline' | 'nodeIconSidebar'

/** Covers the screen during long operations. */
export const showMindMapLoading = () =>
  Loading.show({
    group: 'mind-map',
    spinnerColor: 'white',
    spinnerSize: 40,
    message: '加载中...',
    messageColor: 'white',
    customClass: 'mind-map-loading',
  })
export const hideMindMapLoading = () => Loading.hide('mind-map')

/** Loads, placements and saves of one book follow each other: each works on what the one before has left. */
let queue: Promise<unknown> = Promise.resolve()
function enqueue<T>(work: () => Promise<T>) {
  const done = queue.then(work, work)
  queue = done.catch(() => {})
  return done
}

interface OpenEditor {
  /** The map as it is at this moment, with the text that is being typed. */
  read: () => MindMapDocument
  /** Draws the store's map in place of the present one. */
  drawAnew: () => void
}
let openEditor: OpenEditor | undefined

const getOwner = (bookId: Id) => `${getPageOwner()} ${bookId}`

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
    base: { came: [], sent: [] } as MapBase,
    /** The platform's map, when it has changed since the edits here began. */
    rival: null as StoredMap | null,
    /** Notes that stand on the map. */
    noteIds: [] as number[],

    isShowSidebar: false,
    activeSidebar: '' as SidebarKey | '',
    isDark: false,
    isReadonly: false,
    /** Each node that is tapped takes the look of the one chosen first. */
    isPainting: false,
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
      if (this.hasMindMap || this.loadState !== 'none') return
      this.mindMapData = markRaw({ ...this.mindMapData, root: buildFirstMap(book) })
      this.base.came.push(markMap(this.mindMapData))
    },
    /** Edits that couldn't be saved yet come back. An open editor knows its map, and renews it by itself. */
    fetchMindMapDetails(bookId: Id) {
      const owner = getOwner(bookId)
      if (openEditor && this.owner === owner) return Promise.resolve()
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
      const stored = await fetchStoredMap(this.bookId!)
      if (this.owner !== owner || getOwner(this.bookId!) !== owner) return
      const draft = openUnsavedMap(this.bookId!)
      const unsaved = draft.restore(stored?.document)
      // only the answer to the last save may have got lost
      const isStored = unsaved && stored && markMap(unsaved.written) === markMap(stored.document)
      if (isStored) draft.forget(unsaved.written)
      if (unsaved && !isStored) {
        this.mindMapId = stored?.id ?? this.mindMapId
        this.mindMapData = markRaw(unsaved.written)
        this.base = unsaved.base
        this.noteIdsList(unsaved.written.root)
        this.loadState = 'loaded'
        this.noticeRival(stored)
      } else if (stored) this.adopt(stored)
      else this.loadState = 'failed'
    },
    adopt({ id, document, noteIds }: StoredMap) {
      this.mindMapId = id
      this.mindMapData = markRaw(document)
      this.base = { came: [markMap(document)], sent: [] }
      this.noteIds = noteIds
      this.loadState = id === null ? 'none' : 'loaded'
    },
    noticeRival(stored?: StoredMap) {
      const known = [...this.base.came, ...this.base.sent, markMap(this.mindMapData)]
      const isMap = stored && (stored.id !== null || !this.hasMindMap) // else nobody is signed in any more
      const isNew = isMap && !known.includes(markMap(stored.document))
      this.rival = isNew ? markRaw(stored) : null
    },
    /** Settles which map stays when there are two. Undefined: there still are. */
    async settleRival() {
      const { rival, mindMapData: own } = this
      if (!rival) return 'own'
      hideMindMapLoading()
      const choice = this.base.came.includes(markMap(own)) ? 'stored' : await askWhichVersion('思维导图')
      if (!choice || this.rival !== rival) return undefined
      this.rival = null
      if (choice === 'own') {
        this.base = { came: [markMap(rival.document)], sent: [] }
        this.keepEdits(own)
      } else {
        openUnsavedMap(this.bookId!).forget(own)
        this.adopt(rival)
        openEditor?.drawAnew()
        Notify.create({ type: 'info', message: '思维导图已换成别处保存的那一份' })
      }
      return choice
    },
    /** The reader may have gone on elsewhere meanwhile. About what was edited here, too, saving asks. */
    renew(keepTyped: () => void) {
      const { owner } = this
      return enqueue(async () => {
        const stored = await fetchStoredMap(this.bookId!)
        if (this.owner !== owner || !openEditor) return
        keepTyped()
        if (openUnsavedMap(this.bookId!).find()) return
        this.noticeRival(stored)
        await this.settleRival()
      })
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
        if (!(await this.settleRival())) return takeOut()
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
        if (openUnsavedMap(this.bookId!).find()) this.keepEdits(this.mindMapData)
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
      const unsaved = openUnsavedMap(this.bookId!)
      if (openEditor) {
        this.keepEdits(openEditor.read())
        const stored = await fetchStoredMap(this.bookId!, true)
        if (!stored || this.owner !== owner) return false
        this.noticeRival(stored)
        const choice = await this.settleRival()
        if (!choice || this.owner !== owner) return false
        if (choice === 'stored') return true
        showMindMapLoading() // the question stood in front
      }
      const sent = this.mindMapData
      const raw = writeDocument(sent)
      const marks = [sent, readDocument(raw)].map(markMap) // what is harmful or markup comes back changed
      this.base.sent.push(...marks) // the answer may get lost
      if (unsaved.find()) this.keepEdits(sent)
      this.noteIdsList(sent.root)
      const answer = await createOrEditMindmap({
        bookId: this.bookId!,
        raw,
        noteIds: JSON.stringify(this.noteIds),
      })
      if (answer.status !== 200) return false
      if (this.owner === owner) this.base = { came: marks, sent: [] }
      if (unsaved.find()?.written === sent) unsaved.forget(sent) // else it was edited meanwhile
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
      const unsaved = openUnsavedMap(this.bookId!)
      if (!unsaved.find() && this.base.came.includes(markMap(document))) return // only looked at
      unsaved.keep({ base: this.base, written: this.mindMapData })
    },
    /** Nothing on the open map would get lost. */
    isUntouched() {
      const map = openEditor?.read()
      return !map || (!openUnsavedMap(this.bookId!).find() && this.base.came.includes(markMap(map)))
    },
    /** Undefined when the editor closes. */
    setOpenEditor(editor?: OpenEditor) {
      openEditor = editor
    },
    resetMindMapData() {
      this.mindMapId = null
      this.mindMapData = markRaw(createEmptyDocument())
      this.noteIds = []
      this.base = { came: [], sent: [] }
      this.rival = null
    },

    getNoteColor,
    collectNoteIds,
    noteIdsList(root: MindMapDocument['root']) {
      this.noteIds = [...(collectNoteIds(root) ?? [])]
    },

    setActiveSidebar(key: SidebarKey | '') {
      this.activeSidebar = key
    },
    closeSidebar() {
      this.isShowSidebar = false
      this.activeSidebar = ''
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
