import type { BookSort } from '@/service/api/bookstore'
import type { Id } from '@/service/http/apiTypes'

export const BOOK_SORT_OPTIONS: { label: string; value: BookSort }[] = [
  { label: '综合排序', value: '' },
  { label: '最新', value: 'time' },
  { label: '最热', value: 'sales' },
]

/** The first choice of most filters: no restriction. */
export const ALL = { id: '', name: '全部' }

/** The ids of a filter, which the server takes as one text joined by ",". */
export const splitIds = (ids: string) => ids.split(',').filter(Boolean)

/** Adds an id at the end, or takes it away. */
export function toggleId(ids: string, id: Id) {
  const others = splitIds(ids).filter(one => one !== String(id))
  return (others.length < splitIds(ids).length ? others : [...others, id]).join(',')
}
