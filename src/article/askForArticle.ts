import { getArticleDetails } from '@/service/api/articles'
import type { Id } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'

/** Asks for an article as the chosen class sees it. */
function ask(id: Id) {
  const { roomId } = useGlobalStore()
  return { id: String(id), roomId, answering: getArticleDetails({ id, ...(roomId && { roomId }) }) }
}
/** The article whose page is being made. */
let next: ReturnType<typeof ask> | undefined

/** For whoever opens the page of an article, which is then on its way while the page is still being made. */
export function askForNextArticle(id: Id) {
  next = ask(id)
  next.answering.then(takeReason, () => {}) // the page will tell why it fails
}

/** For the page itself. */
export function askForArticle(id: Id) {
  const isHere = next?.id === String(id) && next.roomId === useGlobalStore().roomId
  const { answering } = isHere ? next! : ask(id)
  next = undefined
  return answering
}
