import { escapeXml, svg } from '../svg.ts'

export const LINE = '#5b6b7c'
const INK = '#242a31'
export const SOFT_INK = '#4c5661'
export const BLUE = '#0048bc'
export const ACTIVE = '#cfe2fb'
export const FILLED = '#f2f6fa'

export const WIDTH = 640
/** A figure on white paper, as wide as a column of text. */
export const sheet = (height: number, content: string) =>
  svg(WIDTH, height, `<rect width="${WIDTH}" height="${height}" rx="10" fill="#fff"/>${content}`)

interface TextLook {
  size?: number
  color?: string
  anchor?: 'start' | 'middle' | 'end'
  isItalic?: boolean
}
export const write = (
  x: number,
  y: number,
  text: string,
  { size = 15, color = INK, anchor = 'middle', isItalic }: TextLook = {},
) =>
  `<text x="${x}" y="${y}" text-anchor="${anchor}" font-size="${size}" fill="${color}"${isItalic ? ' font-style="italic"' : ''}>${escapeXml(text)}</text>`

export const box = (x: number, y: number, width: number, height: number, fill = '#fff') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="4" fill="${fill}" stroke="${LINE}" stroke-width="1.5"/>`

export const line = (path: string, color = LINE, width = 1.5, more = '') =>
  `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`

/** An arrow whose head is at the second point. */
export function arrow(x1: number, y1: number, x2: number, y2: number, color = BLUE, width = 2) {
  const angle = Math.atan2(y2 - y1, x2 - x1)
  const head = [0.45, -0.45].map(turn =>
    [x2 - 9 * Math.cos(angle + turn), y2 - 9 * Math.sin(angle + turn)].map(Math.round).join(' '),
  )
  return line(`M${x1} ${y1}L${x2} ${y2}M${head[0]}L${x2} ${y2}L${head[1]}`, color, width)
}

/** "*C^top" is C, marked, with a pointer called "top"; "_" is an empty place. */
export function readItem(item: string) {
  const [text = '', pointer = ''] = item.replace(/^\*/, '').split('^')
  return { text: text === '_' ? '' : text, pointer, isActive: item.startsWith('*') }
}

/** "A B = label | A" has two panels, the first with a label. */
export const readPanels = (spec: string) =>
  spec.split(' | ').map(panel => {
    const [items = '', label = ''] = panel.split(/ ?= ?/)
    return { items: items.trim().split(/\s+/), label }
  })
