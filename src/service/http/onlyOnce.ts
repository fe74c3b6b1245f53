import { useConfirm } from '../forms/useConfirm'
import type { ApiResponse } from './apiTypes'
import { settle, tellFailure } from './failures'

interface Work<Args extends unknown[], Result, Present> {
  write: (...args: Args) => Promise<ApiResponse<Result>>
  /** Asks for the present state. */
  look: (...args: Args) => Promise<ApiResponse<Present>>
  /**
   * Finds there what `write` would have answered, or just true. Nothing: it hasn't been done. It looks for what was sent,
   * not for what is wanted by now; the platform may have rounded or cleaned it.
   */
  find: (present: Present, ...sent: Args) => Result | boolean | undefined
  /** The same for two tries at the same thing. Left out where there is one thing only, as in a form. */
  getKey?: (...args: Args) => unknown
  /**
   * Does what is wanted by now, when the lost try was carried out but had said something else: changes what it has made,
   * or calls `keepFirst`. Left out where two tries with one key always mean the same.
   */
  correct?: (done: Result, ...args: Args) => Promise<ApiResponse<Result>>
}
interface Try<Args, Result> {
  sent: Args
  text?: string
  /** What has come of it, once that is known. */
  done?: Result
}

/** Nobody has asked for the look, but the user has tapped for the write. */
function tellAndThrow(error: Error): never {
  tellFailure(error)
  throw error
}

/**
 * A write that does harm when it is done twice. An answer may get lost after the platform has done the work, so the next
 * try looks first whether that is so, and then answers like the lost one. Returns `write`, made safe.
 */
export function onlyOnce<Args extends unknown[], Result, Present>(work: Work<Args, Result, Present>) {
  /** What may have been done. */
  const unsure = new Map<unknown, Try<Args, Result>>()

  return async (...args: Args): Promise<ApiResponse<Result>> => {
    const key = work.getKey?.(...args)
    const text = work.correct && JSON.stringify(args)
    const lost = unsure.get(key)
    let done = lost?.done
    if (lost && !done) {
      const answer = await work.look(...lost.sent).catch(tellAndThrow)
      if (answer.status !== 200) {
        tellFailure(answer)
        return answer as ApiResponse<never>
      }
      done = (work.find(answer.data, ...lost.sent) || undefined) as Result | undefined
      if (done && text === lost.text) {
        unsure.delete(key)
        return { ...answer, data: done }
      }
    }
    let isKnown = false
    try {
      const answer = await (done ? work.correct!(done, ...args) : work.write(...args))
      // 5xx may come from a gateway that has lost the platform's answer; what was made stays to be corrected
      isKnown = done ? answer.status === 200 : answer.status < 500
      return answer
    } finally {
      if (isKnown) unsure.delete(key)
      else unsure.set(key, { sent: args, text, done })
    }
  }
}

/**
 * For `correct` where the platform takes no second word: the user reads that the first one counts, and chooses between
 * looking at that, as after a success, and staying with what is written.
 */
export async function keepFirst<Result>(done: Result) {
  const message = '上一次提交其实已经成功，之后改动的内容没有提交。'
  const isAccepted = await useConfirm()(message, { label: '查看已提交的', cancelLabel: '返回' })
  return settle({ status: isAccepted ? 200 : 409, data: done } as ApiResponse<Result>)
}
