import { settings } from '@/service/settings'
import { aiServiceClient, request, ServiceError } from './aiServiceClient'

/** A document of the user. */
export interface AiChatFile {
  id: number
  name: string
  ext: string
  /** In bytes. */
  size: number
  url: string
  createTime: string
  fileKey?: string
  key?: string
}

export interface AiChatFilePage {
  items?: AiChatFile[]
  page: number
  pageSize: number
  total: number
}

export const getFileList = (page = 1, pageSize = 20) =>
  aiServiceClient.get<AiChatFilePage>('/chat/files', { page, pageSize })

export const deleteFile = (id: number) => aiServiceClient.post(`/chat/delete/file/${id}`)

/** Stores a document and tells the assistant of it. */
export async function uploadFile(file: File): Promise<AiChatFile> {
  const body = new FormData()
  body.append('file', file)
  // the file server may have a host of its own, and knows its users by cookie
  const init: RequestInit = { method: 'POST', body, credentials: 'include' }
  const answer = await request(settings.fileServiceUploadUrl, init).catch(() => undefined)
  if (!answer?.ok) throw new ServiceError('', answer?.status)
  const stored = (await answer.json().catch(() => ({}))) as {
    fileKey?: string
    key?: string
    data?: { fileKey?: string }
  }
  const fileKey = stored.fileKey || stored.key || stored.data?.fileKey
  if (!fileKey) throw new Error('文件上传失败：未获取到 fileKey')

  const record = { fileKey, fileName: file.name, fileExt: file.name.split('.').pop()!, fileSize: file.size }
  return { ...(await aiServiceClient.post<AiChatFile>('/chat/upload', record)), fileKey }
}
