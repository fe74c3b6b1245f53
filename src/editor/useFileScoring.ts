/*
 * Sends an answer file to be scored, writes the score into the file and tells the user how it
 * went. `handleScore` guards against a second run for the same key and turns what `requestScore`
 * throws into a notice, so callers get no rejection from a failed request.
 */
import { isAxiosError } from 'axios'
import { Loading, Notify } from 'quasar'
import { reactive } from 'vue'
import { testCoding, type CodingAnswer } from '@/service/api/exams'
import type { Id } from '@/service/http/apiTypes'

interface ScoredFile {
  fileKey: string
  fileName: string
  score?: number | null
}

/** Lets the platform score answer files. `onScored` hears of each score. */
export function useFileScoring<Scored extends ScoredFile>(
  onScored?: (file: Scored, score: number, answer: CodingAnswer, questionId: Id) => void,
) {
  /** Keys of the files that are being scored. */
  const scoringFileKeys = reactive(new Set<string>())

  async function requestScore(file: Scored, questionId: Id, paperId?: Id | null) {
    const body = {
      FileKey: file.fileKey,
      questionId,
      OriginalFileName: file.fileName,
      ...(paperId && { PaperId: String(paperId) }),
    }
    const { status, data } = await testCoding(body, { silentError: true })
    // A reply can arrive and still report a failure; its message is thrown for `handleScore` to
    // show.
    if (status !== 200 || !data.success) throw new Error(data?.message || '未知错误')
    return data
  }

  async function handleScore(file: Scored, questionId: Id, paperId?: Id | null) {
    if (scoringFileKeys.has(file.fileKey)) return
    // Added before the first `await`, so a second click already finds the key.
    scoringFileKeys.add(file.fileKey)
    const endLoading = Loading.show({ group: 'scoring', message: '正在打分，请稍候...' })
    try {
      const answer = await requestScore(file, questionId, paperId)
      // Only null and undefined mean no result: a score of 0 is stored and reported.
      if (answer.score == null) return void Notify.create({ type: 'info', message: '无结果' })
      file.score = answer.score
      onScored?.(file, answer.score, answer, questionId)
      Notify.create({ type: 'positive', message: '打分成功' })
    } catch (error) {
      const reason = isAxiosError(error) ? '网络错误' : (error as Error).message
      Notify.create({ type: 'negative', message: `打分失败：${reason}` })
    } finally {
      // Runs after the early return too, so the file can be scored again.
      endLoading()
      scoringFileKeys.delete(file.fileKey)
    }
  }
  return { handleScore, scoringFileKeys }
}
