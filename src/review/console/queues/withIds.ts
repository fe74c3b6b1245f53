import type { ApiResponse, PagedResult } from '@/service/http/apiTypes'

/**
 * A queue's list, in which every entry has an id. Some come with another field in its place, or with nothing: they are
 * told apart by a number that is made once, when they arrive.
 */
export const withIds =
  <Query, Item extends { id: number }>(
    fetchList: (query: Query) => Promise<ApiResponse<PagedResult<Item>>>,
    field: string,
  ) =>
  async (query: Query) => {
    const answer = await fetchList(query)
    if (answer.status !== 200) return answer
    for (const item of answer.data.items)
      Object.assign(item, { id: item.id ?? (item as Record<string, unknown>)[field] ?? Math.random() })
    return answer
  }
