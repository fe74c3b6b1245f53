import { decodeText } from '@/service/web/decodeText'
import type { AiChatMessage } from '../api/sessions'

export interface AiChatViewMessage {
  id: string
  role: 'user' | 'assistant'
  type: 'text' | 'document'
  content?: string
  fileName?: string
}

/** Names may hold a "#". */
const readName = (address: unknown) =>
  typeof address === 'string' ? decodeText(address.split('?')[0]).split('/').pop() : ''

/** A stored conversation as it is shown: documents first, then the words that came with them. */
export const showStored = (messages: AiChatMessage[]) =>
  messages.flatMap(({ id, role = 'user', content = '', docList = [] }, index): AiChatViewMessage[] => {
    const key = String(id ?? index)
    return [
      ...docList.map((address, n): AiChatViewMessage => ({
        id: `${key}-doc-${n}`,
        role,
        type: 'document',
        fileName: readName(address) || '文件',
      })),
      ...(content.trim() ? [{ id: key, role, type: 'text', content } as const] : []),
    ]
  })
