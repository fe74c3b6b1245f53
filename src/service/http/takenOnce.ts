import type { ApiResponse } from './apiTypes'

/**
 * A write that comes with something the platform takes only once, such as an SMS code or the present password, and whose
 * outcome nobody can look up. After a lost answer the platform may call the same thing wrong although it was right: the
 * user reads `words` then. Returns `write`, made honest.
 */
export function takenOnce<Args extends unknown[], Result>(
  write: (...args: Args) => Promise<ApiResponse<Result>>,
  getTaken: (...args: Args) => string,
  words: string,
  isDone: (answer: ApiResponse<Result>) => boolean = ({ status }) => status === 200,
) {
  /** What the platform may have taken. */
  let unsure = ''

  return async (...args: Args): Promise<ApiResponse<Result>> => {
    const taken = getTaken(...args)
    const isSecondTry = taken === unsure
    unsure = taken
    const answer = await write(...args)
    if (answer.status >= 500) return answer // it may come from a gateway that has lost the platform's answer
    if (!isSecondTry || isDone(answer)) unsure = ''
    else answer.data = { errorMessage: words, message: words } as Result // both kinds of refusals are read
    return answer
  }
}
