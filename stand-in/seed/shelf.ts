import { hoursAgo } from '../model/dates.ts'

/** What somebody has read in a book. That puts it on the shelf, until it is taken off. */
export interface Study {
  userId: number
  bookId: number
  /** Reading time. */
  seconds: number
  addTime: string
  /** When it was read last. */
  studyTime: string
  isOffShelf?: boolean
}

/** Who | books, the last read first. */
const shelves = `
5 | 12 34 14 26 24 11 33 25 64 52 13 30 67 22 31 47 62 60 27 35 49
11 | 14 12
21 | 12 26 22
22 | 12 24
23 | 12
41 | 12 27`

export const seedShelf = () => ({
  studies: shelves
    .trim()
    .split('\n')
    .flatMap(line => {
      const [userId, books] = line.split(' | ') as [string, string]
      return books.split(' ').map((bookId, index): Study => ({
        userId: Number(userId),
        bookId: Number(bookId),
        seconds: Math.round(35_000 / (index + 1) ** 2) + 60 * index,
        addTime: hoursAgo(900 + 24 * ((index * 7) % 23)),
        studyTime: hoursAgo(3 + 40 * index),
      }))
    }),
})
