import type { ApiResponse, PagedResult } from '../http/apiTypes'

const PAGE_SIZE = 15

/** Some lists don't say whether they go on: a full page does. */
export async function completePage<Item>(request: Promise<ApiResponse<PagedResult<Item>>>) {
  const answer = await request
  if (answer.status === 200) {
    const { items } = answer.data
    answer.data = { ...answer.data, hasNextPage: answer.data.hasNextPage ?? items.length >= PAGE_SIZE }
  }
  return answer
}
