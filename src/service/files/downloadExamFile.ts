import { Notify } from 'quasar'
import { getFileCdnSecure } from '../api/files'
import type { Id } from '../http/apiTypes'
import { tellFailure } from '../http/failures'
import { requestAPI } from '../http/requestAPI'
import { platformFlags } from '../native/platformFlags'
import { isSignInPage } from './isSignInPage'
import { saveBlob } from './saveBlob'
import type { useFileDownload } from './useFileDownload'

/** A file of a saved answer, or one that belongs to a question. Servers write its ids in either way. */
export interface ExamFile {
  id?: Id | null
  Id?: Id | null
  questionId?: Id | null
  QuestionId?: Id | null
  fileName?: string
}

type StartDownload = ReturnType<typeof useFileDownload>['startDownload']

async function downloadOfQuestion(id: Id, fileName: string, startDownload: StartDownload) {
  const answer = await getFileCdnSecure({ id, type: 'Question' })
  if (answer.status !== 200) return tellFailure(answer, '获取下载地址失败')
  if (!answer.data) return Notify.create({ type: 'warning', message: '下载地址为空' })
  await startDownload(answer.data, fileName, id)
}

/** The name that the server gives a download. */
function readFileName(disposition: string, otherwise: string) {
  const [, encoded] = /filename\*\s*=\s*utf-8''([^;\r\n]+)/i.exec(disposition) ?? []
  if (encoded)
    try {
      return decodeURIComponent(encoded)
    } catch {
      return otherwise
    }
  const [, quoted, plain] = /filename\s*=\s*(?:"([^"]*)"|([^;\r\n]+))/i.exec(disposition) ?? []
  return quoted || plain?.trim() || otherwise
}

/** Hands the user a file of an answer or a question. Rejects when a browser's request gets no file. */
export async function downloadExamFile(file: ExamFile, startDownload: StartDownload) {
  const id = file.id || file.Id
  const questionId = file.questionId || file.QuestionId
  const fileName = file.fileName ?? ''
  if (!id && questionId) return downloadOfQuestion(questionId, fileName, startDownload)
  if (!id) return Notify.create({ type: 'warning', message: '缺少文件Id，无法下载' })

  const path = `/exam/downloadsinglefile?id=${encodeURIComponent(id)}`
  if (platformFlags.isNativeMobile) return startDownload(`/api-v2${path}`, fileName, id)
  const answer = await requestAPI.get<Blob>(path, undefined, { responseType: 'blob', silentError: true })
  if (answer.status !== 200) throw new Error(`下载失败: ${answer.status}`)
  const name = readFileName(String(answer.headers['content-disposition'] ?? ''), fileName)
  if (await isSignInPage(answer.data, name)) throw new Error('下载失败')
  saveBlob(answer.data, name)
}
