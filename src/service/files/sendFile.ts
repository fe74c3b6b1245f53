import { tellIfReplaced } from '../session/pageOwner'
import { restoreSession } from '../session/restoreSession'
import { getSessionNumber } from '../session/useTokenRecord'
import { settings } from '../settings'
import { parseJson } from '../web/parseJson'
import { EMPTY_FILE } from './uploadRules'

/** What a file server says of a file that it has stored. */
export interface StoredFile {
  key: string
  file_name?: string
  /** With its dot. */
  ext?: string
  /** In bytes. */
  file_length?: number
  url?: string
  file_path?: string
}

/** So long nothing may go out, and so long may the answer take once all is sent, in seconds that the page is in sight. */
const LONGEST_STANDSTILL = 60
const LONGEST_ANSWER = 300

/** Ends an upload that hangs: connections may die without a word. */
function endWhenStuck(request: XMLHttpRequest) {
  let seconds = 0
  let limit = LONGEST_STANDSTILL
  const timer = setInterval(() => {
    if (!document.hidden && ++seconds >= limit) request.abort()
  }, 1000)
  request.upload.addEventListener('progress', () => (seconds = 0))
  request.upload.addEventListener('load', () => {
    seconds = 0
    limit = LONGEST_ANSWER
  })
  request.addEventListener('loadend', () => clearInterval(timer))
}

interface SendOptions {
  /** Where it goes instead of the platform's file server. */
  url?: string
  /** Sent before the file, in this order. */
  fields?: Record<string, string>
  /** Cookies go along. */
  withCredentials?: boolean
  /** Hears how much has been sent, 0 to 100. */
  onProgress?: (percent: number) => void
  /** Ends the upload; it then rejects like one that got no answer. */
  signal?: AbortSignal
  /** The session has been restored for it: it isn't asked for twice. */
  isSentAgain?: boolean
}

/**
 * The one way in which files go out. Resolves when the server has stored the file and named its key; else it rejects,
 * with words for the user as message.
 */
export const sendFile = (file: Blob, fileName: string, options: SendOptions = {}) =>
  new Promise<StoredFile>((resolve, reject) => {
    const { url = `${settings.fileServerOrigin}/server/upload`, fields = {}, signal, onProgress } = options
    const form = new FormData()
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append('file', file, fileName)

    const request = new XMLHttpRequest()
    const session = getSessionNumber()
    const abort = () => request.abort()
    const fail = (message: string) => reject(new Error(message))
    const sendAgain = async () => {
      if (!(await restoreSession(session))) throw new Error('登录已过期')
      return sendFile(file, fileName, { ...options, isSentAgain: true })
    }
    request.onload = () => {
      if (request.status === 401 && request.withCredentials && !options.isSentAgain)
        return resolve(sendAgain())
      if (request.status !== 200) return fail(`上传失败: ${request.status}`)
      const answer = parseJson<(StoredFile & { fileKey?: string }) | null>(request.responseText, null)
      if (!answer) return fail('解析响应失败')
      const key = answer.key || answer.fileKey
      if (!key) return fail('上传失败') // nobody could ever find that file again
      resolve({ ...answer, key })
    }
    request.onerror = request.onabort = () => fail('网络错误')
    request.onloadend = () => signal?.removeEventListener('abort', abort)
    request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      if (lengthComputable && total) onProgress?.((loaded / total) * 100)
    }

    if (tellIfReplaced()) return fail('上传失败')
    if (!file.size) return fail(EMPTY_FILE)
    if (signal?.aborted) return fail('网络错误')
    signal?.addEventListener('abort', abort)
    request.open('POST', url)
    request.withCredentials = options.withCredentials ?? true
    endWhenStuck(request)
    request.send(form)
  })
