/*
 * Asks the platform how far a sheet's grading has come and lets a change through only while it is
 * pending.
 */
import { Notify } from 'quasar'
import { getExamReviewStatus } from '@/service/api/exams'
import type { Id } from '@/service/http/apiTypes'
import { asksToSignIn } from '@/service/http/failures'

/** Whether a sheet may still be changed. Otherwise the user reads why not. */
export async function checkReviewStatus(paperResultId: Id | undefined, action: '提交' | '暂存') {
  // Without an id there is no sheet to ask about.
  if (!paperResultId) return true
  const answer = await getExamReviewStatus({ paperResultId }).catch(() => undefined)
  const { status, message } = (answer?.status === 200 && answer.data) || {}
  if (status === 'pending') return true
  if (asksToSignIn(answer)) return false
  const refusals: Record<string, string> = {
    reviewing: `教师正在批阅中，不能${action}`,
    reviewed: `作业已批阅，不能${action}`,
  }
  // An unknown status falls back on the platform's own message; no status at all means that the
  // request failed.
  const refusal = status ? (refusals[status] ?? (message || '当前状态不允许操作')) : undefined
  Notify.create({ type: 'warning', message: refusal ?? '获取批阅状态失败，请稍后重试' })
  return false
}
