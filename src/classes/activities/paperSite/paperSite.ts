import { onBeforeUnmount } from 'vue'
import type { QuestionRecord } from '@/service/api/activityRecords'
import type { Id } from '@/service/http/apiTypes'
import { platformFlags } from '@/service/native/platformFlags'
import { getLiveToken } from '@/service/session/getLiveToken'
import { settings } from '@/service/settings'

/** A question as the bank hands it over. */
export type BankQuestion = QuestionRecord & { id?: Id }
export type PageQuery = Record<string, unknown>

/** A page of the site for questions and papers. It reads its values as they are; only the token is encoded. */
export function getPaperSiteAddress(page: string, query: PageQuery, token = '') {
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    value == null ? [] : `${name}=${String(value)}`,
  )
  if (token) pairs.push(`token=${encodeURIComponent(token)}`)
  return `${settings.mainSiteOrigin}/paper/index.html#/${page}?${pairs.join('&')}`
}

/** In browsers the site knows its user by the cookie. */
export const readAppToken = async () => (platformFlags.isNativeMobile ? getLiveToken() : '')

export const postToPaperSite = (frame: HTMLIFrameElement | null, message: object) =>
  frame?.contentWindow?.postMessage(message, settings.mainSiteOrigin)

/** What the site's pages tell, by the message's name. */
interface PaperSiteMessages {
  choice: { data?: BankQuestion }
  openCreateQuestion: object
  closeCreateQuestion: { refresh?: boolean }
  openEditPaper: { data?: { paperId?: Id } }
  navigateToQuestionList: { data?: { name?: string; query?: PageQuery } }
  closeEditPaperDialog: object
  getPaperName: { data?: { title?: string } }
}
type Handlers = { [Name in keyof PaperSiteMessages]?: (message: PaperSiteMessages[Name]) => void }

/** Hears the site, and nobody else, as long as the calling component lives. */
export function usePaperSiteMessages(handlers: Handlers) {
  function onMessage({ origin, data }: MessageEvent<{ message?: keyof PaperSiteMessages } | null>) {
    if (origin !== settings.mainSiteOrigin || !data?.message) return
    const handle = Object.hasOwn(handlers, data.message) && handlers[data.message]
    if (handle) (handle as (message: object) => void)(data)
  }
  addEventListener('message', onMessage)
  onBeforeUnmount(() => removeEventListener('message', onMessage))
}
