import type { Id } from '@/service/http/apiTypes'
import { isTrustedOrigin } from '@/service/web/addresses'

/** What to do when a page reports about a task: one more run of it, or its submission. */
interface TaskMessageHandler {
  onRun?: (taskId: Id) => void
  onSubmit?: (taskId: Id) => void
}

const isId = (value: unknown): value is Id =>
  ['number', 'string'].includes(typeof value) && /^\d+$/.test(String(value))

/** Reads the report of a code-practice, paper or simulation page. Says whether it was one. */
export function handleTaskWebviewMessage({ data }: { data: unknown }, handler: TaskMessageHandler) {
  const { message, data: report } = (data ?? {}) as { message?: string; data?: { taskId?: unknown } | null }
  const taskId = report?.taskId
  if (!isId(taskId) || (message !== 'taskComplete' && message !== 'taskSubmit')) return false
  if (message === 'taskComplete') handler.onRun?.(taskId)
  else handler.onSubmit?.(taskId)
  return true
}

/** Hears what pages in frames and in windows of their own report about tasks. Returns the way to stop. */
export function watchTaskMessages(handler: TaskMessageHandler) {
  const onMessage = (event: MessageEvent) => {
    if (isTrustedOrigin(event.origin)) handleTaskWebviewMessage(event, handler)
  }
  window.addEventListener('message', onMessage)
  return () => window.removeEventListener('message', onMessage)
}
