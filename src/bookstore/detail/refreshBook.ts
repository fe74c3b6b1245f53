import { getBookDetailsById } from '@/service/api/bookstore'
import { normalizeBook, type BookDetails } from './bookRecord'

/** Learns how the user stands to a book whose page is open already. Resolves with whether that is known now. */
export async function refreshBook(book: BookDetails) {
  const answer = await getBookDetailsById(book.id)
  if (answer.status === 200) Object.assign(book, normalizeBook(answer.data))
  return answer.status === 200
}
