import type { Ref } from 'vue'
import { useRoute } from 'vue-router'
import type { HighlightSource, NoteRecord } from '@/service/api/articles'
import type { Visit } from '@/service/book/textPart'
import type { Id } from '@/service/http/apiTypes'
import { unfold } from '@/service/nav/unfold'
import { settle } from '@/service/http/failures'
import { tryLater } from '@/service/http/tryLater'
import { useGlobalStore } from '@/service/state/globalStore'
import { getLineClass } from '@/service/tables/highlights'
import { createUuid } from '@/service/web/createUuid'
import { parseJson } from '@/service/web/parseJson'
import { queryText } from '@/service/web/queryText'
import { holdElement } from '@/ui/holdPlace'
import { useWhenShownAgain } from '@/ui/useWhenShownAgain'
import { copySource } from '../highlight/anchor'
import { askForMarks } from '../highlight/askForMarks'
import { useHighlightManager } from '../highlight/manager'
import { getReadingLine } from '../scroll/scrollToBlock'

const FLASH_MS = 1000

function readMark(record: NoteRecord): NoteRecord {
  const location =
    typeof record.location === 'string' ? parseJson(record.location, record.location) : record.location
  return {
    ...record,
    lineType: getLineClass(record.lineType),
    location: typeof location === 'object' ? { ...location, extra: record.type } : location,
  }
}

/** The passage that an address asks to show; addresses come from anywhere. */
function readPassage(address: string) {
  try {
    const source = JSON.parse(decodeURIComponent(address)) as Partial<HighlightSource> | null
    if (source?.startMeta && source.endMeta)
      return copySource(source as HighlightSource, createUuid(), 'none')
  } catch {
    // no passage: the article opens all the same
  }
}

/** What the user has marked in the open article. */
export function useArticleMarks(place: { articleId: Id }, text: Readonly<Ref<HTMLElement | null>>) {
  const route = useRoute()
  const globalStore = useGlobalStore()
  const highlights = useHighlightManager(text)
  let fetched = Promise.resolve<NoteRecord[] | undefined>([])

  async function fetchRecords(isUnasked = false) {
    const answer = await askForMarks(place.articleId).catch(() => undefined)
    if (answer && isUnasked) settle(answer) // nobody waits for it
    return answer?.status === 200 ? answer.data.map(readMark) : undefined
  }
  function fetchMarks() {
    globalStore.setMineHighlights([])
    fetched = fetchRecords()
  }
  /** Brings the marks up to date. Resolves with whether that has worked. */
  async function refreshMarks() {
    const { mineHighlights: before } = globalStore
    const records = await fetchRecords(true)
    // changed here meanwhile, or another article's by now: the answer may be older
    if (!records || globalStore.mineHighlights !== before) return false
    globalStore.setMineHighlights(records)
    return true
  }
  useWhenShownAgain(refreshMarks)
  async function drawMarks(visit: Visit) {
    const answer = await fetched
    if (visit.aborted) return
    if (!answer) tryLater(async () => visit.aborted || refreshMarks())
    const fetchedRecords = answer ?? []
    // on a slow line the reader may have marked something before they came
    const isNew = ({ id }: NoteRecord) => fetchedRecords.every(record => record.id !== id)
    const records = [...fetchedRecords, ...globalStore.mineHighlights.filter(isNew)]
    globalStore.setMineHighlights(records)
    highlights.reHighlightAll(records)
    flashPassage(visit)
  }

  /** Shows what an error report was about. */
  function flashPassage(visit: Visit) {
    const passage = readPassage(queryText(route.query.location))
    if (!passage) return
    highlights.renderFromSource(['high-errata'], passage)
    const [first] = highlights.getDoms(passage.id)
    if (first && !first.getClientRects().length) holdElement(text.value!, unfold(first), getReadingLine())
    setTimeout(() => visit.aborted || globalStore.highlighter.remove?.(passage.id), FLASH_MS)
  }

  return { highlights, fetchMarks, drawMarks, removeMarks: highlights.removeAll }
}
