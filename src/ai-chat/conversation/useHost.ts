import { onBeforeUnmount, onMounted } from 'vue'
import { wait } from '@/service/timing/wait'
import { isTrustedOrigin } from '@/service/web/addresses'
import { authToken } from '../api/aiServiceClient'
import { getReaderLookup } from '../api/sessions'
import { toastError } from '../toast'
import { buildLookup } from './lookup'
import type { useConversation } from './useConversation'

/** What the page around the assistant tells it. */
type AiChatHostMessage =
  | { type: 'SET_TOKEN'; token?: string }
  | { type: 'READER_LOOKUP_INIT'; selectedText?: string; context?: string }
  | { type: 'EMBED_SLEEP' | 'NEW_CHAT' }

/** The phone app sends the token when the frame has loaded. */
const TOKEN_WAIT_MS = 2000

interface Options {
  /** It explains selections, and begins with the first one. */
  isLookupScene: boolean
  /** It talks about a book, and begins at once. */
  isBookScene: boolean
  fromApp: boolean
  /** The reader wants a new conversation. */
  beginAnew: () => void
}

/** Files have no origin to go by: there it is enough that the message comes from the page around. */
const isHost = ({ source, origin }: MessageEvent) =>
  source === parent && parent !== window && (isTrustedOrigin(origin) || location.protocol === 'file:')

export function useHost(
  conversation: ReturnType<typeof useConversation>,
  { isLookupScene, isBookScene, fromApp, beginAnew }: Options,
) {
  const { talk, openSession, ask, newConversation, stopAll } = conversation
  /** The newest passage that waits for its explanation. */
  let wanted: { selectedText: string; context: string } | undefined
  let isExplaining = false
  /** Grows when the host calls everything off. */
  let round = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  let hasBegun = false
  /** Later conversations begin with their first question. */
  function beginTalk() {
    clearTimeout(timer)
    if (isBookScene && !hasBegun && !talk.value.sessionId) openSession().catch(() => {}) // the first question tries again
    hasBegun = true
  }

  /** Explains one passage after another; those that were overtaken are left out. */
  async function explain() {
    if (isExplaining) return
    isExplaining = true
    while (wanted) {
      await whenQuiet() // the conversation changes only when its answer is complete
      if (!wanted) break
      const { selectedText, context } = wanted
      const begun = round
      wanted = undefined
      try {
        if (!talk.value.sessionId || !isLookupScene) {
          newConversation()
          await openSession(selectedText, await getReaderLookup())
        }
        await whenQuiet()
        if (!wanted && begun === round) void ask(buildLookup(selectedText, context))
      } catch (error) {
        toastError((error as Error).message || '查词初始化失败，请稍后重试')
      }
    }
    isExplaining = false
  }
  /** A typed question may still be on its way to its answer. */
  async function whenQuiet() {
    while (conversation.isGenerating.value) await wait(100)
  }

  function onMessage(event: MessageEvent<AiChatHostMessage | null>) {
    if (!isHost(event) || typeof event.data !== 'object' || !event.data) return
    const message = event.data
    if (message.type === 'SET_TOKEN' && message.token) {
      authToken.token = message.token
      beginTalk()
    }
    if (message.type === 'NEW_CHAT' || message.type === 'EMBED_SLEEP') {
      wanted = undefined
      round++
    }
    if (message.type === 'EMBED_SLEEP') stopAll()
    if (message.type === 'NEW_CHAT') beginAnew()
    if (message.type !== 'READER_LOOKUP_INIT') return
    const selectedText = message.selectedText?.trim()
    if (!selectedText) return
    wanted = { selectedText, context: message.context?.trim() ?? '' }
    void explain()
  }

  onMounted(() => {
    addEventListener('message', onMessage)
    if (fromApp) timer = setTimeout(beginTalk, TOKEN_WAIT_MS)
    else beginTalk()
  })
  onBeforeUnmount(() => {
    removeEventListener('message', onMessage)
    clearTimeout(timer)
  })
}
