import type { AiChatMessage } from '../api/sessions'
import { readFileName } from './paragraphs'

export interface AiChatViewMessage {
  id: string
  role: 'user' | 'assistant'
  type: 'text' | 'document'
  content?: string
  fileName?: string
}

/** A stored conversation as it is shown: documents first, then the words that came with them. */
export const showStored = (messages: AiChatMessage[]) =>
  messages.flatMap(({ id, role = 'user', content = '', docList = [] }, index): AiChatViewMessage[] => {
    const key = String(id ?? index)
    return [
      ...docList.map((address, n): AiChatViewMessage => ({
        id: `${key}-doc-${n}`,
        role,
        type: 'document',
        fileName: readFileName(String(address ?? '')) || '文件',
      })),
      ...(content.trim() ? [{ id: key, role, type: 'text', content } as const] : []),
    ]
  })
