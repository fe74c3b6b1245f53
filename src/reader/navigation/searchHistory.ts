import type { Id } from '@/service/http/apiTypes'
import { persist, readStored } from '@/service/state/persist'

/** What was searched for in one book, the latest first. */
interface BookHistory {
  bookId: Id
  list: string[]
}
const KEY = 'search-history'
const MOST = 5

const readAll = () => {
  const stored = readStored<unknown>(KEY, [])
  return Array.isArray(stored) ? (stored as BookHistory[]) : []
}
const isOf = (bookId: Id) => (history: BookHistory) => String(history.bookId) === String(bookId)

export const readHistory = (bookId: Id) => readAll().find(isOf(bookId))?.list ?? []

function keepHistory(bookId: Id, list: string[]) {
  const all = readAll()
  const known = all.find(isOf(bookId))
  if (known) known.list = list
  else all.push({ bookId, list })
  persist(KEY, JSON.stringify(all))
}

/** Puts a keyword that was typed, or chosen from the history, in front. */
export function rememberKeyword(bookId: Id, keyword: string, isChosen: boolean) {
  const list = readHistory(bookId)
  const kept = isChosen ? list : list.slice(0, MOST - 1)
  keepHistory(bookId, [keyword, ...kept.filter(one => one !== keyword)])
}

export function forgetHistory(bookId: Id) {
  persist(KEY, JSON.stringify(readAll().filter(history => !isOf(bookId)(history))))
}
