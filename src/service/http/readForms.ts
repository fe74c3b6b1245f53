import { parseJson } from '../web/parseJson'
import type { ApiResponse, PagedResult } from './apiTypes'

// The platform says the same thing in several ways. Endpoints read them, so that screens know one.

/** `sent` only tells the type of what the platform sends. */
export type ReadAnswer<Sent, Read> = Promise<ApiResponse<Read>> & { sent?: Sent }

/** Gives a successful answer the form that `read` makes of it. It may have no content. */
export const readAs = <Sent, Read>(
  call: Promise<ApiResponse<Sent>>,
  read: (sent: Sent | undefined) => Read,
): ReadAnswer<Sent, Read> =>
  call.then((answer: ApiResponse) => {
    if (answer.status === 200) answer.data = read((answer.data || undefined) as Sent | undefined)
    return answer as ApiResponse<Read>
  })

/** A list as it is, or within a record: as `items`, as `data` or under one of `names`. Else an empty one. */
export function toList<Item>(sent: unknown, ...names: string[]): Item[] {
  const record = Object(sent) as Record<string, unknown>
  return [sent, ...[...names, 'items', 'data'].map(name => record[name])].find(Array.isArray) ?? []
}

/** A record, which may come as its JSON text. Else an empty one. */
export function toRecord<Item extends object>(sent: unknown): Partial<Item> {
  const record = typeof sent === 'string' ? parseJson<unknown>(sent, {}) : sent
  return record && typeof record === 'object' ? record : {}
}

/** A number, which may come as its text. Nothing where there is none. */
export function toNumber(sent: unknown) {
  const number = typeof sent === 'string' && sent.trim() ? Number(sent) : sent
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

/** A page of a list, which may come as the whole list, and within a record that holds it under `name`. */
export function toPage<Item>(sent: unknown, name?: string): PagedResult<Item> {
  const record = Object(sent) as Record<string, unknown>
  const page = Object((name && record[name]) || sent) as PagedResult<Item>
  const items = toList<Item>(page)
  return { ...page, items, totalCount: page.totalCount ?? items.length }
}
