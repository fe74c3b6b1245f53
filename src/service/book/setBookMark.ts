import { getBookDetailsById, toggleBookFav, toggleBookVote } from '../api/bookstore'
import type { Id } from '../http/apiTypes'
import { setMark } from '../http/setMark'

const toggles = { isFav: toggleBookFav, isVote: toggleBookVote }
export type BookMark = keyof typeof toggles

/** Sets one of the user's marks on a book, or takes it away. */
export const setBookMark = ({ id }: { id: Id }, mark: BookMark, isOn: boolean) =>
  setMark(
    { look: () => getBookDetailsById(id), isSet: book => book[mark], toggle: () => toggles[mark]({ id }) },
    isOn,
  )
