import { getBookDetailsById, toggleBookFav, toggleBookVote } from '../api/bookstore'
import type { Id } from '../http/apiTypes'
import { tellFailure } from '../http/failures'

const toggles = { isFav: toggleBookFav, isVote: toggleBookVote }
export type BookMark = keyof typeof toggles

/**
 * Sets one of the user's marks on a book, or takes it away. The platform only knows how to turn a mark round, which
 * another device may have done since, or a call whose answer got lost: so its present state is looked at first.
 */
export async function setBookMark(book: { id: Id }, mark: BookMark, isOn: boolean) {
  const present = await getBookDetailsById(book.id)
  if (present.status >= 500) tellFailure(present)
  const isDone = present.status === 200 && !!present.data[mark] === isOn
  // a book that is no longer shown keeps its marks
  return isDone || present.status >= 500 ? present : toggles[mark](book)
}
