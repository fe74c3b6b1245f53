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
 * older ones may have its name. If the list can't be had now, nothing will count as new. `look` asks; nothing may be made
 * before `earlier` is there, or it would count as old.
 */
export function listSince<Item extends { id: number }>(list: () => Promise<ApiResponse<{ items: Item[] }>>) {
  const before = list().catch(() => undefined)
  async function look(): Promise<ApiResponse<(Item & { isNew: boolean })[]>> {
    const [earlier, answer] = [await before, await list()]
    if (answer.status !== 200) return answer as ApiResponse<never>
    const isNew = ({ id }: Item) => earlier?.status === 200 && !earlier.data.items.some(one => one.id === id)
    return { ...answer, data: answer.data.items.map(item => ({ ...item, isNew: isNew(item) })) }
  }
  const earlier = before.then(answer => (answer?.status === 200 ? answer.data.items : []))
  return { look, earlier }
}
