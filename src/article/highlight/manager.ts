import { computed, onBeforeUnmount, onMounted, shallowRef, type Ref } from 'vue'
import type { HighlightSource, NoteRecord } from '@/service/api/articles'
import { useGlobalStore } from '@/service/state/globalStore'
import { persist } from '@/service/state/persist'
import { HIGHLIGHT_COLORS, HIGHLIGHT_LINES, MARK_STYLES } from '@/service/tables/highlights'
import { copySource } from './anchor'
import { drawLine, type LineResult } from './drawLine'
import { HighlightEngine, type Mark } from './engine'
import './highlight.css'
import { readLines, readSelection, type FormulaWords } from './passage'
import { placeTabStops, pressMark } from './tabStops'
import { watchHover } from './watchHover'

const [NOTE_STYLE, DISCUSS_STYLE] = MARK_STYLES.map(({ classVal, lineClassVal }) => [classVal, lineClassVal])

/** Other clients store more with a mark, and now and then less. */
function readMark({ location, type, color, lineType }: NoteRecord): Mark | undefined {
  if (typeof location === 'string' || !location?.startMeta || !location.endMeta || !location.text) return
  const source = copySource(location, location.id, type)
  if (type === 'note') return { source, classes: NOTE_STYLE! }
  if (type === 'discuss') return { source, classes: DISCUSS_STYLE! }
  return {
    source,
    classes: [color || HIGHLIGHT_COLORS[0]!.classVal, lineType || HIGHLIGHT_LINES[0]!.lineClassVal],
  }
}

/** What readers mark in the text of an article view. */
export function useHighlightManager(text: Readonly<Ref<HTMLElement | null>>) {
  const globalStore = useGlobalStore()
  /** The mark that the reader has made or chosen last. */
  const curLocation = shallowRef<HighlightSource>()
  let engine: HighlightEngine
  let stopHover = () => {}

  onMounted(() => {
    engine = new HighlightEngine(text.value!, () => {
      const entries = [...engine.marks.values()].map(({ source }) => ({ hs: source }))
      persist('highlight-lumex', JSON.stringify(entries))
      placeTabStops(engine)
    })
    text.value!.addEventListener('keydown', pressMark)
    stopHover = watchHover(engine)
    globalStore.setHighLighter(engine)
  })
  onBeforeUnmount(() => {
    stopHover()
    engine.forgetAll()
    globalStore.setHighLighter({})
  })

  /** Marks what is selected: with a kind of line as an underline, with a list of classes in that look. */
  function renderFromRange(lineType: string, range: Range): LineResult | undefined
  function renderFromRange(classes: string[], range: Range): HighlightSource | undefined
  function renderFromRange(look: string | string[], range: Range) {
    if (typeof look !== 'string') return (curLocation.value = engine.fromRange(range, look, 'none'))
    const result = drawLine(engine, look, range)
    if (result && !('error' in result))
      curLocation.value = 'largeLine' in result ? result.largeLine : result.createLine
    return result
  }

  return {
    curLocation,
    highlighterId: computed(() => curLocation.value?.id),
    renderFromRange,
    /** Shows exactly the marks of these records. */
    reHighlightAll: (records: NoteRecord[]) =>
      engine.showOnly(records.flatMap(record => readMark(record) ?? [])),
    /** Draws a stored mark; nothing when its place is gone. */
    renderFromSource(classes: string[], source: HighlightSource) {
      engine.fromStore([{ source, classes }])
      return engine.marks.get(source.id)?.source
    },
    changeHighlightStyle: (id: string, lineType: string, color: string) =>
      engine.setClasses(id, [color, lineType]),
    removeRange(id: string) {
      engine.remove(id)
      curLocation.value = undefined
    },
    /** To call before the text gives way to another. */
    removeAll() {
      engine.forgetAll()
      curLocation.value = undefined
    },
    /** The marks on a place in the text, the latest first. */
    getMarks: (node: Node) => engine.getMarks(node).map(({ source }) => source),
    /** The elements that a mark stands on, in reading order. */
    getDoms: (id: string) => engine.getDoms(id),
    /** The words that a mark stands on. */
    readWords({ id, text }: HighlightSource, formulas: FormulaWords) {
      const pieces = engine.getDoms(id)
      if (pieces.length === 0) return text
      const range = document.createRange()
      range.setStartBefore(pieces[0]!)
      range.setEndAfter(pieces.at(-1)!)
      return readLines(readSelection(range, engine.root)!, formulas)
    },
  }
}
export type HighlightManager = ReturnType<typeof useHighlightManager>
