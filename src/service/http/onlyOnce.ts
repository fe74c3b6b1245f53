import type { ApiResponse } from './apiTypes'
import { tellFailure } from './failures'

interface Work<Args extends unknown[], Result, Present> {
  write: (...args: Args) => Promise<ApiResponse<Result>>
  /** Asks for the present state. */
  look: (...args: Args) => Promise<ApiResponse<Present>>
  /** Finds there what `write` would have answered, or just true. Nothing: it hasn't been done. */
  find: (present: Present, ...args: Args) => Result | boolean | undefined
  /** The same for two tries at the same thing. Left out where there is one thing only, as in a form. */
  getKey?: (...args: Args) => unknown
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
  const unsure = new Set<unknown>()

  return async (...args: Args): Promise<ApiResponse<Result>> => {
    const key = work.getKey?.(...args)
    if (unsure.has(key)) {
      const answer = await work.look(...args).catch(tellAndThrow)
      if (answer.status !== 200) {
        tellFailure(answer)
        return answer as ApiResponse<never>
      }
      const result = work.find(answer.data, ...args)
      unsure.delete(key)
      if (result) return { ...answer, data: result as Result }
    }
    let isKnown = false
    try {
      const answer = await work.write(...args)
      isKnown = answer.status < 500 // the others may come from a gateway that has lost the platform's answer
      return answer
    } finally {
      if (!isKnown) unsure.add(key)
    }
  }
}
