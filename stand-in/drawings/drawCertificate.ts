/*
 * Draws a portrait sheet from a book's data: paper and double frame first, then centred lines of
 * text, and last a half-transparent seal, which thus lies over any letters it meets.
 */
import type { Db } from '../db.ts'
import type { Book } from '../seed/bookstore.ts'
import { getPublisher } from '../model/books.ts'
import { escapeXml, svg } from './svg.ts'

/** The certificate that a book has been published. */
export function drawCertificate(db: Db, book: Book) {
  const publisher = getPublisher(db, book)
  // Needs a date that starts with year and month, parted by hyphens. Number drops the leading
  // zero: '2025-03-01' is printed as 2025年3月.
  const [year, month] = book.publishDate.split('-').map(Number)
  // `y` is the baseline. Only `text` is escaped; `more` must be ready-made attributes.
  const write = (y: number, size: number, text: string, more = '') =>
    `<text x="300" y="${y}" text-anchor="middle" font-size="${size}" ${more}>${escapeXml(text)}</text>`
  return svg(
    600,
    800,
    `<path d="M0 0h600v800H0z" fill="#fdfaf2"/><rect x="24" y="24" width="552" height="752" fill="none" stroke="#b08d4a" stroke-width="6"/>` +
      `<rect x="38" y="38" width="524" height="724" fill="none" stroke="#b08d4a"/><g fill="#3a332a">` +
      write(158, 44, '数字教材出版证书', 'font-weight="700" letter-spacing="4"') +
      write(270, 20, '兹证明') +
      write(326, 32, `《${book.name}》`, 'font-weight="700"') +
      write(378, 20, `${book.author.replace('\u3000', '、')} 主编`) +
      write(434, 20, '已由本社审定，作为数字教材正式出版。') +
      write(480, 20, `书号：${book.isbn}`) +
      write(640, 22, publisher) +
      write(676, 18, `${year}年${month}月`) +
      `</g><g fill="none" stroke="#c8332b" opacity=".75"><circle cx="420" cy="630" r="62" stroke-width="5"/><path d="m420 596 9 22 24 1-19 15 7 23-21-13-21 13 7-23-19-15 24-1z" fill="#c8332b"/></g>`,
  )
}
