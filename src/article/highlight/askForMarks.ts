import { getArticleHighlights } from '@/service/api/articles'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'

/** What the reader has marked in an article, as the chosen class sees it. */
export function askForMarks(id: Id) {
  const { roomId } = useGlobalStore()
  return getArticleHighlights({ id, ...(roomId && { roomId }) })
}
