import { getBookDetailsById } from '@/service/api/bookstore'
import { tellFailure } from '@/service/http/failures'
import { normalizeBook, type BookDetails } from './bookRecord'

/** Learns, after a tap, how the user stands to a book whose page is open. Resolves with whether that is known now. */
export async function refreshBook(book: BookDetails) {
  const answer = await getBookDetailsById(book.id)
  if (answer.status === 200) Object.assign(book, normalizeBook(answer.data))
  else tellFailure(answer)
  return answer.status === 200
}
