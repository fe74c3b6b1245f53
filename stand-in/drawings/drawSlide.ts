import { escapeXml, hash, svg } from './svg.ts'

const COLORS = ['#0048bc', '#0b7285', '#8a3b12', '#4b3b8f', '#1c6b3c']

/** Breaks a line where it would leave the slide. */
/** Lines of so many characters, which part no word of a Latin script. */
function wrap(text: string, length: number) {
  const lines = ['']
  for (const word of text.match(/[\w'-]+|./gu) ?? []) {
    if ([...lines.at(-1)!, ...word].length > length) lines.push('')
    lines[lines.length - 1] += word
  }
  return lines.filter(line => line.trim())
}

/** A slide: a title with a few lines below it, or alone in the middle. */
export function drawSlide({
  deck,
  title,
  lines,
  mark,
}: {
  deck: string
  title: string
  lines: string[]
  mark?: string
}) {
  const color = COLORS[hash(deck) % COLORS.length]!
  const rows = lines
    .flatMap(line => wrap(line, 24).map((part, index) => ({ part, isFirst: !index })))
    .slice(0, 7)
  const isCover = !lines.length
  const heading = isCover
    ? `<rect width="960" height="540" fill="${color}"/><text x="80" y="280" font-size="60" font-weight="700" fill="#fff">${escapeXml(title)}</text><path d="M80 320h160" stroke="#7fe0d0" stroke-width="8"/>`
    : `<rect width="960" height="540" fill="#fff"/><rect width="960" height="96" fill="${color}"/><text x="56" y="64" font-size="38" font-weight="700" fill="#fff">${escapeXml(title)}</text>`
  const body = rows.map(
    ({ part, isFirst }, index) =>
      `${isFirst ? `<circle cx="66" cy="${155 + index * 52}" r="6" fill="${color}"/>` : ''}<text x="92" y="${166 + index * 52}" font-size="32" fill="#242a31">${escapeXml(part)}</text>`,
  )
  const button = mark
    ? `<rect x="700" y="450" width="204" height="56" rx="28" fill="${color}"/><text x="802" y="487" font-size="26" text-anchor="middle" fill="#fff">${escapeXml(mark)}</text>`
    : ''
  return svg(960, 540, heading + body.join('') + button)
}
