import type { ApiResponse } from './apiTypes'

/**
 * Tells in a list, the newest first, what has been made since this call: a record whose answer got lost has no id yet, and
 * older ones may have its name. If the list can't be had now, nothing will count as new. `look` asks; nothing may be made
 * before `isReady`, or it would count as old.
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
  return { look, earlier, isReady: earlier.then(() => {}) }
}
