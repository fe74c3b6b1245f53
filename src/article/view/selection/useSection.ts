import { ref, watch } from 'vue'
import type { HighlightSource } from '@/service/api/articles'
import { useGlobalStore } from '@/service/state/globalStore'
import { MARK_STYLES } from '@/service/tables/highlights'
import { createUuid } from '@/service/web/createUuid'
import { copySource } from '../../highlight/anchor'
import type { HighlightManager } from '../../highlight/manager'

const { classVal, lineClassVal } = MARK_STYLES[0]!

/** Opens what readers write about a passage: notes and error reports. The passage is marked while they write. */
export function useSection(highlights: HighlightManager) {
  const globalStore = useGlobalStore()
  const isReporting = ref(false)

  /** Marks what is selected, or an earlier mark once more. Both may be nothing that can be marked. */
  function beginSection(classes: string[], passage: Range | HighlightSource, text: string) {
    const source =
      passage instanceof Range
        ? highlights.renderFromRange(classes, passage)
        : highlights.renderFromSource(classes, copySource(passage, createUuid(), 'none'))
    highlights.curLocation.value = undefined // the toolbar isn't for this one
    if (source) globalStore.setSection({ text, hs: source })
    return source
  }

  let noteId = ''
  watch(
    () => globalStore.isHighlighter,
    ending => {
      if (!ending) return
      globalStore.setIsHighlighter(null)
      highlights.removeRange(noteId)
    },
  )

  return {
    openNote(passage: Range | HighlightSource, text: string) {
      const source = beginSection([classVal, lineClassVal], passage, text)
      if (!source) return
      noteId = source.id
      globalStore.setIsShowNoteDiscuss({ isShow: true, note_discuss: '笔记' })
    },
    openReport(passage: Range | HighlightSource, text: string) {
      isReporting.value = !!beginSection(['errata'], passage, text)
    },
    isReporting,
    closeReport() {
      const { hs } = globalStore.getSectionData
      if (hs) highlights.removeRange(hs.id) // the dialog couldn't be had
      isReporting.value = false
    },
  }
}
