import type { ApiResponse } from './apiTypes'
import { settle, tellFailure } from './failures'

interface Deletion<Args extends unknown[], Present> {
  write: (...args: Args) => Promise<ApiResponse>
  look: (...args: Args) => Promise<ApiResponse<Present>>
  isGone: (present: Present, ...args: Args) => boolean
}

/**
 * Deletes something. What is gone already counts as deleted: an answer may have got lost, or the user has deleted it on
 * another device.
 */
export const deleteOnce =
  <Args extends unknown[], Present>({ write, look, isGone }: Deletion<Args, Present>) =>
  async (...args: Args): Promise<ApiResponse> => {
    const answer = await write(...args)
    // who isn't signed in any more, or is somebody else by now, would find all of it gone
    if ([200, 401, 403].includes(answer.status)) return answer
    settle(answer) // nothing is said until it is known what there is
    const present = await look(...args).then(settle, () => undefined)
    if (present?.status === 200 && isGone(present.data, ...args)) return present
    const failure = { ...answer }
    setTimeout(tellFailure, 0, failure) // as for any other call: the caller may tell it better
    return failure
  }
