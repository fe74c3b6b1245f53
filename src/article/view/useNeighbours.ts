/*
 * Looks up the open article's neighbours in the book's contents and turns them into button-ready
 * wording, as one computed value.
 */
import { computed } from 'vue'
import { findChapterOfArticle, findNeighbours, getContentsNodeName, stripTags } from '@/service/book/contents'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'

/** What the text calls the articles before and after it. */
export function useNeighbours(place: { articleId: Id }) {
  const globalStore = useGlobalStore()
  return computed(() => {
    const { contents } = globalStore.bookInfo
    const { previousId, nextId } = findNeighbours(contents, place.articleId)
    // An article filed under another chapter entry is a 节: 12 within chapter 10 gives 10 !== 12. A
    // chapter itself, an article without a chapter and a missing neighbour all give 章.
    const getUnit = (id?: number) =>
      id && (findChapterOfArticle(contents, id)?.id ?? id) !== id ? '节' : '章'
    return {
      previousLabel: `上一${getUnit(previousId)}`,
      nextLabel: `下一${getUnit(nextId)}`,
      /** Empty after the last article. */
      nextName: stripTags(getContentsNodeName(contents, nextId)),
    }
  })
}
