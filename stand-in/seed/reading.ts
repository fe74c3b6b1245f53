import type { ArticleDetails } from '../../src/service/api/articles.ts'
import type { BookExtendedSettings } from '../../src/service/api/books.ts'
import type { StoredFile } from '../model/files.ts'

/** How far somebody has read an article, as last reported. */
export interface Reading {
  userId: number
  articleId: number
  percent: number
  /** How far it was ever read, for reports. Left out where that is `percent`. */
  furthest?: number
  /** Milliseconds since 1970. */
  time: number
}

export interface ClosedReading {
  roomId: number
  userId: number
  seconds: number
  /** By article. */
  percents: Record<number, number>
}

export const seedReading = () => ({
  readings: [
    { userId: 5, articleId: 1231, percent: 100, time: Date.now() - 86_400_000 },
    { userId: 5, articleId: 1232, percent: 37, time: Date.now() - 3_600_000 },
    ...[34, 26, 24, 33, 25, 64, 52].flatMap((bookId, index) => [
      { userId: 5, articleId: bookId * 100 + 10, percent: 100, time: Date.now() - (index + 3) * 86_400_000 },
      {
        userId: 5,
        articleId: bookId * 100 + 20,
        percent: 100 - 13 * index,
        time: Date.now() - (index + 2) * 86_400_000,
      },
    ]),
  ] as Reading[],
  /** What students had read when they went on from an ended class to the next one. */
  closedReadings: [] as ClosedReading[],
  /** Accounts of the people who write and edit a book, by its id. */
  bookAuthors: { 12: [12, 9] } as Record<number, number[]>,
  /** The last id that was given to a new record. */
  lastId: 10_000,
  /** What people have uploaded. */
  files: [
    { id: 1, key: 'data/roster.csv', name: '点名册.csv', size: 171 },
    { id: 2, key: 'video/stack.jpg', name: '示意图.jpg', size: 7790 },
    { id: 3, key: 'doc/complexity.pdf', name: '设计说明.pdf', size: 227_824 },
    { id: 4, key: 'data/stack.zip', name: '我的工程.dj', size: 323 },
  ] as StoredFile[],
  /** By book. */
  bookSettings: {
    12: {
      bookPaperInteractive: 'dialog',
      bookSimulationInteractive: 'embed',
      isCodeHighlight: true,
      allowDragProgress: true,
      allowSpeedControl: true,
      videoCompletePercent: 0.9,
    },
    11: { bookPaperInteractive: 'embed' },
    14: { bookPaperInteractive: 'noCard' },
  } as Record<number, BookExtendedSettings>,
  /** Laid over what an article answers, by its id: for tests that need a text of their own. */
  articleChanges: { 1513: { templateCustomVars: '{"themeColor": #c2334d' } } as Record<
    number,
    Partial<ArticleDetails>
  >,
})
