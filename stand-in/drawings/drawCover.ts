/*
 * Draws a book's cover as an SVG string. The book's place in the category tree gives the subject,
 * and looks maps the subject to an ornament and a list of background colours. The book's position
 * among its category's books picks the background, whose lightness then decides the ink and the
 * accent handed to the ornament. Ornaments are plain functions from a colour to markup and keep no
 * state. Everything is laid out on 150 by 200 units and doubled at the end.
 */
import type { Db } from '../db.ts'
import type { Book } from '../seed/bookstore.ts'
import { findCategoryPath } from '../model/books.ts'
import { escapeXml, measure, svg } from './svg.ts'

const repeat = (count: number, draw: (n: number) => string) =>
  Array.from({ length: count }, (_, n) => draw(n)).join('')
/**
 * The third number of a point is optional and becomes 0, so notes can list bare pairs while
 * hexagons and joints carry a weight or radius.
 */
const place = (points: number[][], draw: (x: number, y: number, size: number) => string) =>
  points.map(([x, y, size = 0]) => draw(x!, y!, size)).join('')

/**
 * One height for each of the five bars; the motif takes y as 186 minus the height, so they share a
 * base line.
 */
const heights = [34, 56, 46, 78, 96]
// prettier-ignore
const hexagons = [[70, 108, 9], [104, 128, 5], [70, 148, 3], [104, 88, 3]]
// prettier-ignore
const joints = [[75, 112, 9], [44, 144, 7], [106, 144, 7], [28, 176, 5], [60, 176, 5], [92, 176, 5], [122, 176, 5]]
// prettier-ignore
const notes = [[34, 160], [66, 149], [98, 138], [126, 127]]

/** Ornaments for the lower half of a cover, which is 150 by 200. */
// prettier-ignore
const motifs = {
  rings: c => repeat(4, n => `<circle cx="118" cy="128" r="${70 - n * 16}" fill="none" stroke="${c}" stroke-width="7" opacity="${0.16 + n * 0.13}"/>`),
  wave: c => repeat(4, n => `<path d="M-10 ${118 + n * 20}c30-22 55-22 85 0s55 22 85 0V210H-10z" fill="${c}" opacity="${0.14 + n * 0.07}"/>`),
  cross: c => `<circle cx="104" cy="136" r="48" fill="${c}" opacity=".14"/><path d="M94 106h20v20h20v20h-20v20H94v-20H74v-20h20z" fill="${c}" opacity=".75"/>`,
  grid: c => `<g stroke="${c}" opacity=".35">${repeat(8, n => `<path d="M${n * 21.4} 100v100M0 ${100 + n * 14}h150"/>`)}</g><circle cx="96" cy="146" r="30" fill="none" stroke="${c}" stroke-width="3"/><path d="M96 108v76M58 146h76" stroke="${c}" stroke-width="1.5" stroke-dasharray="9 3 2 3"/>`,
  bars: c => repeat(5, n => `<rect x="${14 + n * 25}" y="${186 - heights[n]!}" width="17" height="${heights[n]}" rx="3" fill="${c}" opacity="${0.25 + n * 0.12}"/>`),
  // The upper row sits 22 units, one radius, higher and further left, so its arches straddle the
  // gaps of the lower row.
  arcs: c => repeat(3, n => `<path d="M${12 + n * 44} 184a22 22 0 0 1 44 0z" fill="${c}" opacity="${0.9 - n * 0.25}"/><path d="M${n * 44 - 10} 162a22 22 0 0 1 44 0z" fill="${c}" opacity="${0.3 + n * 0.12}"/>`),
  // Seven dots to a row and five rows. Numbers divisible by 8 (0, 8, 16, 24, 32) fall on the
  // diagonal, get the large radius, and lie on the line from 18,112 to 94,184.
  lattice: c => `<g fill="${c}">${repeat(35, n => `<circle cx="${18 + (n % 7) * 19}" cy="${112 + Math.floor(n / 7) * 18}" r="${n % 8 ? 1.6 : 4.5}" opacity="${n % 8 ? 0.5 : 0.9}"/>`)}</g><path d="M18 112l76 72" stroke="${c}" stroke-width="1.5" opacity=".6"/>`,
  hexagons: c => place(hexagons, (x, y, weight) => `<path d="M${x} ${y}l17.3 10v20l-17.3 10-17.3-10v-20z" fill="none" stroke="${c}" stroke-width="3.5" opacity="${weight / 10}"/>`),
  // The path's corners repeat the coordinates in joints, so moving a joint means changing both.
  nodes: c => `<path d="M75 112 44 144m31-32 31 32m-62 0-16 32m16-32 16 32m46-32-14 32m14-32 16 32" stroke="${c}" stroke-width="2.5" opacity=".5"/>${place(joints, (x, y, r) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${c}" opacity="${0.35 + r / 16}"/>`)}`,
  staff: c => `<g stroke="${c}" stroke-width="1.2" opacity=".55">${repeat(5, n => `<path d="M0 ${122 + n * 11}h150"/>`)}</g>${place(notes, (x, y) => `<g fill="${c}"><ellipse cx="${x}" cy="${y}" rx="7" ry="5" transform="rotate(-20 ${x} ${y})"/><rect x="${x + 5.2}" y="${y - 32}" width="1.8" height="32"/></g>`)}`,
  terminal: c => `<rect x="16" y="108" width="118" height="76" rx="7" fill="${c}" opacity=".13"/><path d="M30 126h34M44 142h52M44 158h30M30 174h20M76 126h18M84 158h24" stroke="${c}" stroke-width="5" stroke-linecap="round" opacity=".6"/>`,
  orbit: c => `${repeat(3, n => `<ellipse cx="75" cy="152" rx="46" ry="18" fill="none" stroke="${c}" stroke-width="2" opacity="${0.7 - n * 0.2}" transform="rotate(${n * 60} 75 152)"/>`)}<circle cx="75" cy="152" r="8" fill="${c}"/>`,
} satisfies Record<string, (color: string) => string>

/** Ornament and colours for the books of a subject. */
const looks: Record<string, [keyof typeof motifs, ...string[]]> = {
  数学类: ['lattice', '#1c3f94', '#20344f', '#e6ecf7'],
  化学类: ['hexagons', '#0f6d73', '#f3ead8'],
  计算机类: ['rings', '#0d3b8c', '#1e2a4a', '#0b6a8f', '#3b2f7d', '#e4ecf9', '#17495e'],
  电子信息类: ['nodes', '#27496d', '#5b3f8f', '#e9f0ee', '#8a3b2f'],
  音乐与舞蹈学类: ['staff', '#7a2e46', '#f3e7e3', '#3f3a5f', '#2f5d50'],
  设计学类: ['arcs', '#20242c', '#f6e3c4'],
  汽车制造类: ['wave', '#0f6d73', '#173f5f', '#dfe9ef', '#2c5f4a', '#40526b', '#0b5c8a'],
  机械设计制造类: ['grid', '#26323f', '#34506b', '#e7ebef'],
  自动化类: ['orbit', '#b4531a', '#1f4e79', '#3d4a5c'],
  航空装备类: ['rings', '#5b3f8f'],
  护理类: ['cross', '#e8f1ee', '#dcebf3', '#2e7f86', '#f4ece2', '#f6e4e6', '#3b7a57'],
  药学类: ['hexagons', '#2e6b4f', '#eef0dd'],
  康复治疗类: ['cross', '#25607a'],
  电子商务类: ['bars', '#b4531a', '#8c2f5a', '#f7e6d6'],
  财务会计类: ['bars', '#1e5a8a', '#e6eef2'],
  物流类: ['nodes', '#7a5a12'],
  教育类: ['arcs', '#f6e3c4', '#e3efd9', '#f8dfd8'],
  旅游类: ['wave', '#dfe9d6', '#2f6f8f'],
  数控技术应用: ['grid', '#5a4632', '#2f4858'],
  中餐烹饪: ['arcs', '#a8432b'],
  计算机应用: ['terminal', '#2b4c9b', '#e9e6f7'],
}

/** The names of a series, by layer of study. */
const series = ['普通高等教育数字教材', '高等职业教育数字教材', '中等职业教育数字教材']

/**
 * Needs the six-digit form "#rrggbb"; a short form such as "#fff" would yield NaN, so the colours
 * in looks must be written in full.
 */
const channels = (color: string) => [1, 3, 5].map(at => parseInt(color.slice(at, at + 2), 16))

/**
 * The subject's name must be a key of looks, and the book must be the very object held in books,
 * since indexOf compares identity.
 */
export function drawCover({ categories, books }: Db, book: Book) {
  const [layer, , subject] = findCategoryPath(categories, book.categoryId)
  const [motif, ...colors] = looks[subject!.name]!
  // Counts within the category, so neighbours differ and colours repeat after the list ends: with
  // two colours, the third book (place 2) gets the first again.
  const place = books.filter(({ categoryId }) => categoryId === book.categoryId).indexOf(book)
  const color = colors[place % colors.length]!
  const [max, min] = [Math.max(...channels(color)), Math.min(...channels(color))]
  // Light means that even the weakest channel exceeds 192: "#f6e3c4" has 196 as its lowest and so
  // gets dark ink.
  const isLight = min > 0xc0
  const ink = isLight ? '#26343c' : '#fff'
  // Stretches the channels over 75 to 180, the strongest becoming 180 and the weakest 75.
  // "#f6e3c4" is 246, 227, 196 and turns into rgb(180,140,75). A light colour needs unequal
  // channels, as max - min is the divisor.
  const accent = isLight
    ? `rgb(${channels(color).map(value => Math.round(180 - ((max - value) / (max - min)) * 105))})` // its hue, stronger
    : '#fff'
  // 122 is the width of 150 less a margin of 14 on both sides. The widest line sets the size for
  // the whole title: a measure of 8 gives 15.25, while 5 would give 24.4 and is held at 21.
  const size = Math.min(21, 122 / Math.max(...book.coverLines.map(measure)))
  const lines = book.coverLines.map(
    (line, n) =>
      `<text x="14" y="${48 + n * (size + 2)}" font-size="${size}" font-weight="700">${escapeXml(line)}</text>`,
  )
  const [firstAuthor] = book.author.split('　')
  // The series name is found by the layer's index in categories, so the three layers must come
  // first there, in the order of series.
  return svg(
    300,
    400,
    `<g transform="scale(2)"><path d="M0 0h150v200H0z" fill="${color}"/>${motifs[motif](accent)}<g fill="${ink}">` +
      `<text x="14" y="22" font-size="7" opacity=".75">${series[categories.indexOf(layer!)]}</text>${lines.join('')}` +
      `<text x="14" y="${46 + lines.length * (size + 2)}" font-size="7.5" opacity=".85">${firstAuthor}\u3000主编</text></g></g>`,
  )
}
