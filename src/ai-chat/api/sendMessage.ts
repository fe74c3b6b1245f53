import { dropNulls } from '@/service/http/dropNulls'
import { buildHeaders, getApiBase, request as send, ServiceError } from './aiServiceClient'

export interface AiChatRequest {
  sessionId: number
  /** The question, or "" with documents alone. */
  input: string
  stream: true
  /** File keys of the documents that come with it. */
  docList: string[]
  /** Only for a passage that is to be explained. */
  messages?: { role: 'user'; content: string }[]
}

/** A line of the answer. */
export interface AiChatStreamChunk {
  content?: ({ type: string; text?: string } | null)[]
  /** The name that the service has given to the conversation. */
  sessionName?: string
}

/** Calls `onLine` for each line of a stream, the last one with or without its end. */
async function readLines(stream: ReadableStream<Uint8Array>, onLine: (line: string) => void) {
  const reader = stream.getReader()
  const decoder = new TextDecoder() // a character may arrive in two pieces
  let rest = ''
  for (;;) {
    const { done, value } = await reader.read()
    rest += decoder.decode(value, { stream: !done })
    const lines = rest.split('\n')
    rest = done ? '' : lines.pop()!
    for (const line of lines) if (line.trim()) onLine(line.trim())
    if (done) return
  }
}

function parseChunk(line: string) {
  try {
    return dropNulls(JSON.parse(line) as AiChatStreamChunk | null)
  } catch {
    console.error('Failed to parse message:', line)
  }
}

/** By status. Visitors can read books, but not ask about them. */
const REASONS: Record<number, string> = { 401: '请先登录，再来提问', 429: '您提问太频繁，请稍后再试' }

/** Asks a question. Resolves when the answer has ended or was stopped by `signal`. */
export async function sendMessage(
  request: AiChatRequest,
  onChunk: (text: string, sessionName?: string) => void,
  signal: AbortSignal,
  token: string,
) {
  try {
    const answer = await send(`${getApiBase()}/chat/completions`, {
      method: 'POST',
      headers: buildHeaders(token),
      body: JSON.stringify(request),
      signal,
    })
    if (!answer.ok || !answer.body) throw new ServiceError('', answer.status)
    let isAnswered = false
    await readLines(answer.body, line => {
      const chunk = parseChunk(line)
      if (!chunk) return
      const parts = chunk.content?.filter(part => part?.type === 'text') ?? []
      const text = parts.map(part => part!.text ?? '').join('')
      isAnswered ||= !!text
      onChunk(text, chunk.sessionName)
    })
    if (!isAnswered) throw new ServiceError('')
  } catch (error) {
    if (signal.aborted) return // the user had enough
    console.error('API Error:', error)
    const status = error instanceof ServiceError ? error.status : undefined
    throw new ServiceError(REASONS[status ?? 0] ?? '请求失败，请稍后再试', status)
  }
}
