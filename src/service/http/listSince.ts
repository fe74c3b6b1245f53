import { readTime } from '../timing/platformTime'
import { getServerNow } from '../timing/serverClock'
import type { ApiResponse } from './apiTypes'

const HOUR = 3_600_000

/**
 * Whether something is so new that a form, as an ended page has left it, may have made it and lost the answer. Older ones
 * may just have the same name.
 */
export const isJustMade = (time?: string | null) => getServerNow() - readTime(time ?? '') < HOUR

/**
 * Tells in a list, the newest first, what has been made since this call: a record whose answer got lost has no id yet, and
 * older ones may have its name. `look` asks. Whoever makes something calls `getEarlier` before, or it would count as old:
 * that asks again if the list couldn't be had at first. If it still can't, nothing will count as new.
 */
export function listSince<Item extends { id: number }>(list: () => Promise<ApiResponse<{ items: Item[] }>>) {
  const ask = async () => {
    const answer = await list().catch(() => undefined)
    return answer?.status === 200 ? answer.data.items : undefined
  }
  const first = ask()
  let before: ReturnType<typeof ask> | undefined
  const getBefore = () => (before ??= first.then(items => items ?? ask()))
  async function look(): Promise<ApiResponse<(Item & { isNew: boolean })[]>> {
    const [earlier, answer] = [await getBefore(), await list()]
    if (answer.status !== 200) return answer as ApiResponse<never>
    const isNew = ({ id }: Item) => !!earlier && !earlier.some(one => one.id === id)
    return { ...answer, data: answer.data.items.map(item => ({ ...item, isNew: isNew(item) })) }
  }
  return { look, getEarlier: async () => (await getBefore()) ?? [] }
}
