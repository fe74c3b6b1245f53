import { platformFlags } from '@/service/native/platformFlags'
import { getLiveToken } from '@/service/session/getLiveToken'
import { settings } from '@/service/settings'

/** What the reader tells the assistant in its frame. It never answers. */
type ChatMessage =
  | { type: 'SET_TOKEN'; token: string }
  | { type: 'READER_LOOKUP_INIT'; selectedText: string; context: string; query: string }
  | { type: 'EMBED_SLEEP' | 'NEW_CHAT' }

const getPage = () => (platformFlags.isNativeMobile ? './ai-chat/index.html' : settings.aiChatPage)
const getAddress = (query: string) =>
  `${getPage()}#/lumex/ai-chat?${query}${platformFlags.isNativeMobile ? '&fromApp=1' : ''}`

/** Talks about a book. The id is that of the book's model configuration. */
export const getBookChatAddress = (id: string | number) =>
  getAddress(`id=${encodeURIComponent(id)}&isEmbed=true`)
/** Explains selected text. */
export const getLookupAddress = (nonce: number) =>
  getAddress(`isEmbed=true&scene=reader-lookup&_nonce=${nonce}`)

/** Frames load an error page like any other. Of another origin only its server's silence can be told. */
export async function isChatThere() {
  const answer = await fetch(getPage(), { method: 'HEAD', mode: 'no-cors' }).catch(() => undefined)
  return !!answer && (answer.ok || answer.type === 'opaque')
}

/** Nobody but the assistant hears it, wherever the frame has gone. */
export function postToChat(frame: HTMLIFrameElement | null, message: ChatMessage) {
  const origin = platformFlags.isNativeMobile ? '/' : new URL(settings.aiChatPage, location.href).origin
  frame?.contentWindow?.postMessage(message, origin)
}

export async function sendToken(frame: HTMLIFrameElement | null) {
  const token = platformFlags.isNativeMobile ? await getLiveToken() : localStorage.getItem('token')
  if (token) postToChat(frame, { type: 'SET_TOKEN', token })
}
