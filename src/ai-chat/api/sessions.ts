import { aiServiceClient } from './aiServiceClient'

/** A conversation. */
export interface AiChatSession {
  id: number
  name: string
  createTime: string
  lastActiveTime?: string
  updateTime?: string
}

export interface AiChatMessage {
  id?: number | string
  role?: 'user' | 'assistant'
  content: string
  /** Addresses of the documents that came with it. */
  docList?: string[]
}

export const createSession = (body: { name: string; modelConfigId?: string }) =>
  aiServiceClient.post<AiChatSession>('/session/create', body)

/** The newest first; with `keyword` those in which it stands. */
export const getSessionList = (page = 1, pageSize = 20, keyword?: string) =>
  aiServiceClient.get<{ items?: AiChatSession[] }>('/session/list', { page, pageSize, keyword })

export const getSessionMessages = (id: number) =>
  aiServiceClient.get<AiChatMessage[] | { items?: AiChatMessage[] }>(`/session/${id}/messages`)

export const deleteSession = (id: number) => aiServiceClient.post(`/session/delete/${id}`)

/** The model that explains what readers select. */
export async function getReaderLookup() {
  const name = 'reader-lookup'
  const config = await aiServiceClient.get<{ modelConfigId?: number | string; id?: number | string }>(
    '/model/config',
    { name },
  )
  const id = config.modelConfigId ?? config.id ?? ''
  if (id === '') throw new Error(`${name} 配置缺少 id（用于 modelConfigId）`)
  return String(id)
}
