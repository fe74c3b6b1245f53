import { Notify } from 'quasar'
import { computed, ref, shallowRef, watch } from 'vue'
import {
  changeNoteStyle,
  createNote,
  type HighlightSource,
  type NoteDraft,
  type NoteRecord,
} from '@/service/api/articles'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { onlyOnce } from '@/service/http/onlyOnce'
import { useGlobalStore } from '@/service/state/globalStore'
import { HIGHLIGHT_COLORS, HIGHLIGHT_LINES } from '@/service/tables/highlights'
import { useContentReady } from '@/service/book/contentReady'
import { askForMarks } from '../../highlight/askForMarks'
import type { LineResult } from '../../highlight/drawLine'
import type { HighlightManager } from '../../highlight/manager'
import { readLocation } from '../../highlight/readLocation'
import { deleteNoteOnce } from '../../notes/deleteNoteOnce'

type Look = Pick<NoteRecord, 'lineType' | 'color'>
type NewLine = Extract<LineResult, { createLine: unknown }>

const [FIRST_LINE, FIRST_COLOR] = [HIGHLIGHT_LINES[0]!.lineClassVal, HIGHLIGHT_COLORS[0]!.classVal]

const getPassage = (location: NoteRecord['location']) => {
  const { startMeta, endMeta } = readLocation(location)
  return JSON.stringify([startMeta, endMeta])
}
const createLineOnce = onlyOnce({
  write: createNote,
  look: ({ articleId }: NoteDraft) => askForMarks(articleId),
  find: (records, { location }) =>
    records.find(record => !record.body && getPassage(record.location) === getPassage(location)),
  getKey: ({ location }) => getPassage(location),
})

/** The answer, if the platform has done what it was asked. */
async function ask<T>(call: Promise<ApiResponse<T>>) {
  const answer = await call.catch(() => undefined)
  return answer?.status === 200 ? answer : undefined
}

/**
 * The reader's underlines in the open article. The page follows at once. The list of marks in the global store holds
 * what the platform has stored, and in the end the page shows just that.
 */
export function useUnderlines(place: { articleId: Id }, highlights: HighlightManager) {
  const { curLocation } = highlights
  const globalStore = useGlobalStore()
  const { articleReady } = useContentReady()

  const findRecord = (mark?: HighlightSource) =>
    globalStore.mineHighlights.find(
      ({ type, location }) => type === mark?.extra && (location as HighlightSource | null)?.id === mark?.id,
    )
  /** What was stored here, by mark: it may have to change after another article has opened. */
  const created = new Map<string, NoteRecord>()
  const findStored = (mark: HighlightSource) => findRecord(mark) ?? created.get(mark.id)
  const changeRecords = (change: (records: NoteRecord[]) => NoteRecord[]) =>
    globalStore.setMineHighlights(change(globalStore.mineHighlights))

  /** The latest wish for one underline, until the platform has answered. */
  const wanted = shallowRef<Look & { mark: HighlightSource }>()
  /** How the chosen underline looks. */
  const look = computed<Look>(() => {
    if (wanted.value && wanted.value.mark === curLocation.value) return wanted.value
    const { lineType, color } = findRecord(curLocation.value) ?? {}
    return { lineType: lineType || FIRST_LINE, color: color || FIRST_COLOR }
  })

  /** How many changes are on their way. They go one by one: what is only being stored can be changed already. */
  const waiting = ref(0)
  let lastChange = Promise.resolve()
  function send(change: () => Promise<void>) {
    waiting.value++
    lastChange = lastChange.then(change).then(() => {
      if (--waiting.value === 0) wanted.value = undefined
    })
  }
  watch(
    () => articleReady.value && !waiting.value && globalStore.mineHighlights,
    records => records && highlights.reHighlightAll(records),
  )

  async function store({ createLine: location, removeLines, ...line }: NewLine, articleId: Id) {
    const { startMeta, endMeta } = location
    const { roomId } = globalStore
    const absorbed = removeLines.flatMap(line => findRecord(line) ?? [])
    const answer = await ask(
      createLineOnce({
        articleId: Number(articleId),
        location: JSON.stringify(location),
        ...line,
        startBlockId: startMeta.blockId,
        endBlockId: endMeta.blockId,
        body: '',
        images: [],
        isPublic: false,
        ...(roomId && { roomId }),
      }),
    )
    if (!answer) {
      if (curLocation.value === location) curLocation.value = undefined
      return
    }
    created.set(location.id, answer.data)
    // only now: until then they are all that the reader has
    const removals = absorbed.map(async record => (await ask(deleteNoteOnce(record))) && record)
    const removed = await Promise.all(removals)
    if (place.articleId !== articleId) return // and its marks were fetched anew
    // the list may have been brought up to date meanwhile
    const replaced = [answer.data.id, ...removed.flatMap(record => (record ? record.id : []))]
    changeRecords(records => [
      ...records.filter(({ id }) => !replaced.includes(id)),
      { ...answer.data, location, type: 'line' },
    ])
  }

  return {
    findRecord,
    look,

    /** Underlines what is selected. An underline around it is chosen instead. */
    underline(range: Range) {
      const result = highlights.renderFromRange(FIRST_LINE, range)
      if (!result || 'largeLine' in result) return
      if ('error' in result) {
        Notify.create({ type: 'warning', message: result.error, position: 'top', timeout: 3000 })
        return
      }
      const { createLine, color, lineType } = result
      const { articleId } = place
      wanted.value = { mark: createLine, color, lineType }
      send(() => store(result, articleId))
    },

    restyle(line: HighlightSource, change: Partial<Look>) {
      const wish = { ...look.value, ...change }
      wanted.value = { mark: line, ...wish }
      highlights.changeHighlightStyle(line.id, wish.lineType, wish.color)
      send(async () => {
        const record = findStored(line)
        if (!record || !(await ask(changeNoteStyle({ id: record.id, ...wish })))) return
        changeRecords(records => records.map(one => (one.id === record.id ? { ...one, ...wish } : one)))
      })
    },

    remove(line: HighlightSource) {
      highlights.removeRange(line.id)
      send(async () => {
        const record = findStored(line)
        if (!record || !(await ask(deleteNoteOnce(record)))) return
        changeRecords(records => records.filter(one => one.id !== record.id))
      })
    },
  }
}
