import { getFileCdnSecure, type PreviewFile } from '@/service/api/files'
import { takeReason } from '@/service/http/failures'
import { requestAPI } from '@/service/http/requestAPI'

const API = '/api-v2/'

function decode(text: string) {
  try {
    return atob(decodeURIComponent(text))
  } catch {
    return text
  }
}

/** What a download address leads to: some carry it as "url", in Base64. Below the API only path and query count. */
export function resolveDownload(address: string) {
  const url = new URL(address, location.href)
  const carried = url.searchParams.get('url')
  const target = carried ? new URL(decode(carried), location.href) : url
  return target.pathname.startsWith(API) ? target.pathname + target.search : target.href
}

/** The text of a markdown file. Rejects when it can't be had. */
export async function fetchMarkdown({ resourceId, taskId, bookId, roomId }: PreviewFile) {
  const answer = await getFileCdnSecure({ id: resourceId, type: 'Resource', taskId, bookId, roomId })
  takeReason(answer) // it is told in the text's place
  if (answer.status !== 200 || !answer.data) throw new Error('no address')
  const address = resolveDownload(answer.data)
  if (address.startsWith(API)) {
    const file = await requestAPI.get<string>(address.slice(API.length - 1), undefined, {
      responseType: 'text',
      silentError: true,
    })
    if (file.status !== 200) throw new Error(`status ${file.status}`)
    return file.data
  }
  const file = await fetch(address, { credentials: 'omit' })
  if (!file.ok) throw new Error(`status ${file.status}`)
  return file.text()
}
