import { computed, nextTick, reactive, ref, shallowReactive } from 'vue'
import { authToken } from '../api/aiServiceClient'
import { sendMessage } from '../api/sendMessage'
import { createSession, getSessionMessages } from '../api/sessions'
import { isLookup } from './lookup'
import { showStored, type AiChatViewMessage } from './viewMessages'

/** A document that goes out with the next question. */
export interface AiChatAttachment {
  id: number
  name: string
  /** In bytes. */
  size: number
  url?: string
  fileKey?: string
}

export interface AiChatHistoryEntry {
  id: string
  name: string
  lastActiveTime: string
}

/** The conversation in use; 0 until the service has made one. */
interface Talk {
  sessionId: number
  messages: AiChatViewMessage[]
  isLoading?: boolean
  hasFailed?: boolean
}

/** An answer on its way. It may belong to a conversation that the user has left. */
interface Stream {
  talk: Talk
  hasDocuments: boolean
  stop: AbortController
}

/** Emoji take two units: half of one would make the request invalid. */
const shorten = (text: string) =>
  text
    .trim()
    .slice(0, 50)
    .replace(/[\ud800-\udbff]$/, '')

const newTalk = (): Talk => reactive({ sessionId: 0, messages: [] })

interface Options {
  /** The model that new conversations talk to. */
  getModelConfigId: () => string | undefined
  /** Of the page's address; counts for answers only, and only until another one has come. */
  launchToken?: string
  onNewSession?: (entry: AiChatHistoryEntry) => void
  onRename?: (sessionId: number, name: string) => void
}

/** Talks with the AI service: one conversation on show, and the answers that are still on their way. */
export function useConversation({ getModelConfigId, launchToken = '', onNewSession, onRename }: Options) {
  const talk = ref(newTalk())
  const streams = shallowReactive(new Set<Stream>())
  const pending = new WeakMap<Talk, Promise<void>>()

  const shownStream = computed(() => [...streams].find(stream => stream.talk === talk.value))
  const isGenerating = computed(() => !!shownStream.value)
  const isParsing = computed(() => !!shownStream.value?.hasDocuments)

  /** Gives the conversation on show its place at the service. Everybody who needs it waits for the same one. */
  function openSession(name = '新对话', modelConfigId = getModelConfigId()) {
    const { value: current } = talk
    if (current.sessionId) return Promise.resolve()
    const opening =
      pending.get(current) ??
      createSession({ name: shorten(name), ...(modelConfigId && { modelConfigId }) })
        .then(session => {
          current.sessionId = session.id
          const lastActiveTime = session.createTime || new Date().toISOString()
          if (session.id) onNewSession?.({ id: String(session.id), name: session.name ?? '', lastActiveTime })
        })
        .finally(() => pending.delete(current))
    pending.set(current, opening)
    return opening
  }

  /** At once, though its conversation may still be waiting for its place at the service. */
  function end(stream: Stream) {
    stream.stop.abort()
    streams.delete(stream)
  }

  /** Adds a question and its answer, which resolves when that has ended, one way or another. */
  async function ask(text: string, attachments: AiChatAttachment[] = []) {
    const question = text.trim()
    if ((!question && !attachments.length) || isGenerating.value) return
    const { value: current } = talk
    const stream: Stream = {
      talk: current,
      hasDocuments: attachments.length > 0,
      stop: new AbortController(),
    }
    streams.add(stream) // busy from now on: the next question would open a conversation of its own

    const key = `${Date.now()}`
    current.messages.push(
      ...attachments.map(({ name }, n): AiChatViewMessage => ({
        id: `${key}_doc_${n}`,
        role: 'user',
        type: 'document',
        fileName: name,
      })),
      ...(question ? [{ id: `${key}_user`, role: 'user', type: 'text', content: text } as const] : []),
      { id: `${key}_assistant`, role: 'assistant', type: 'text', content: '' },
    )
    const answer = current.messages.at(-1)!
    /**
     * Pieces come faster than the screen can show them, and each one has the whole answer formatted anew. In between an
     * old phone gets the time to hear of taps.
     */
    let arrived = ''
    let restMs = 0
    const showArrived = () => {
      answer.content += arrived
      arrived = ''
    }
    const showSoon = () => {
      setTimeout(requestAnimationFrame, restMs, async () => {
        const start = performance.now()
        showArrived()
        await nextTick()
        restMs = 3 * (performance.now() - start)
      })
    }
    const request = {
      input: question,
      stream: true,
      docList: attachments.flatMap(({ fileKey }) => fileKey || []),
      ...(isLookup(question) && { messages: [{ role: 'user', content: question } as const] }),
    } as const
    try {
      await openSession(question || attachments[0]!.name || '文件对话').catch(() => {}) // the answer says it
      await sendMessage(
        { ...request, sessionId: current.sessionId },
        (text, sessionName) => {
          if (!arrived) showSoon()
          arrived += text
          if (sessionName) onRename?.(current.sessionId, sessionName)
        },
        stream.stop.signal,
        authToken.token || launchToken,
      )
    } catch (error) {
      arrived = ''
      answer.content = (error as Error).message
    } finally {
      showArrived()
      streams.delete(stream)
    }
  }

  /** Shows an earlier conversation: as it stands here while its answer is on its way, else as the service has it. */
  async function openTalk(sessionId: number) {
    const running = [...streams].find(stream => stream.talk.sessionId === sessionId)
    if (running) return void (talk.value = running.talk)
    const opened: Talk = reactive({ sessionId, messages: [], isLoading: true })
    talk.value = opened
    try {
      const answer = await getSessionMessages(sessionId)
      opened.messages = showStored(Array.isArray(answer) ? answer : (answer.items ?? []))
    } catch {
      opened.hasFailed = true
    } finally {
      opened.isLoading = false
    }
  }

  return {
    talk,
    isGenerating,
    isParsing,
    openSession,
    ask,
    openTalk,
    newConversation: () => void (talk.value = newTalk()),
    stop: () => shownStream.value && end(shownStream.value),
    stopAll: () => streams.forEach(end),
  }
}
