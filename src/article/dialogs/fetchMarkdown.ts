import { getFileCdnSecure, type PreviewFile } from '@/service/api/files'
import { resolveDownload } from '@/service/files/resolveDownload'
import { takeReason } from '@/service/http/failures'
import { requestAPI } from '@/service/http/requestAPI'
import { isRelative } from '@/service/web/addresses'

/** Older Chinese editors save their files as GB18030. */
async function readWords(file: Blob | Response) {
  const bytes = await file.arrayBuffer()
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}

/** The text of a markdown file. Rejects when it can't be had. */
export async function fetchMarkdown({ resourceId, taskId, bookId, roomId }: PreviewFile) {
  const answer = await getFileCdnSecure({ id: resourceId, type: 'Resource', taskId, bookId, roomId })
  takeReason(answer) // it is told in the text's place
  if (answer.status !== 200 || !answer.data) throw new Error('no address')
  const address = resolveDownload(answer.data)
  if (isRelative(address)) {
    const file = await requestAPI.get<Blob>(address, undefined, {
      responseType: 'blob',
      silentError: true,
    })
    if (file.status !== 200) throw new Error(`status ${file.status}`)
    return readWords(file.data)
  }
  const file = await fetch(address, { credentials: 'omit' })
  if (!file.ok) throw new Error(`status ${file.status}`)
  return readWords(file)
}
