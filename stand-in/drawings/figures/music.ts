/*
 * Draws music figures from text: notes on a staff, a marked piano octave and the circle of fifths.
 * For a staff, the leading clef and metre words are taken off first, the width is shared among the
 * remaining items, and readNote turns each note's text into pitches and a length for drawNote.
 * Vertical places come from a pitch's step relative to the staff's lowest line, which is how one
 * routine serves both clefs.
 */
import { readNote, type Note } from '../notes.ts'
import { ACTIVE, line, LINE, sheet, SOFT_INK, WIDTH, write } from './parts.ts'

const INK = '#242a31'
const GAP = 12 // between two lines of the staff
const BOTTOM_LINE = 104

/**
 * Both clefs are drawn around their own origin; staff moves them into place with a translate.
 */
const trebleClef =
  'M6 31C-3 31-4 18 6 16 17 14 21 30 8 34-8 37-15 18-4 5 5-6 14-15 13-30 12-42 4-42 2-28 0-14 8 20 10 44 11 56-4 58-4 49'
const bassClef = 'M-8-14C-6-26 12-26 12-10 12 4 2 14-10 20'

/** A notehead with its stem, flag, dot, signs and extra lines, `bottom` being the step of the lowest line. */
function drawNote({ pitches, length }: Note, x: number, bottom: number) {
  // A step is one letter name, half a gap or 6 pixels. With bottom 30, step 30 lies at 104 and the
  // middle line, step 34, at 80.
  const toY = (step: number) => BOTTOM_LINE - ((step - bottom) * GAP) / 2
  // No pitches means a rest. From length 2 on it is a block sitting on the middle line, below that
  // a squiggle.
  if (!pitches.length) {
    const isLong = length >= 2
    return isLong
      ? `<rect x="${x - 7}" y="${BOTTOM_LINE - GAP * 2 - 6}" width="14" height="6" fill="${INK}"/>`
      : line(`M${x - 4} ${BOTTOM_LINE - 38}l7 9-6 7 7 9c-7-3-10 1-6 7`, INK, 2.5)
  }
  const steps = pitches.map(({ step }) => step)
  const [low, high] = [Math.min(...steps), Math.max(...steps)]
  // Lengths count quarter notes: heads are hollow from 2, stems vanish from 4 and a flag appears
  // below 1.
  const isHollow = length >= 2
  const heads = pitches.map(({ step, accidental }, n) => {
    const y = toY(step)
    // Looks only at the pitch before, so a chord's pitches must be listed from low to high.
    const shift = pitches[n - 1]?.step === step - 1 ? 13 : 0 // neighbours stand side by side
    const sign = accidental && write(x - 17, y + 6, accidental > 0 ? '♯' : '♭', { size: 19 })
    return (
      `<ellipse cx="${x + shift}" cy="${y}" rx="7" ry="5" transform="rotate(-20 ${x + shift} ${y})" fill="${isHollow ? '#fff' : INK}" stroke="${INK}" stroke-width="${isHollow ? 2.2 : 1}"/>` +
      (sign || '')
    )
  })
  const extra: string[] = []
  // Short extra lines outside the staff, on every second step. In the treble clef C4 is step 28
  // and gets one line at y 116; D4, step 29, hangs below the staff without one.
  for (let step = bottom - 2; step >= low; step -= 2) extra.push(`M${x - 12} ${toY(step)}h24`)
  for (let step = bottom + 10; step <= high; step += 2) extra.push(`M${x - 12} ${toY(step)}h24`)
  // The stem points down when the middle of the chord is above the middle line; exactly on it, the
  // stem points up.
  const isDown = low + high > (bottom + 4) * 2
  const [stemX, from, to] = isDown ? [x - 6.5, toY(high), toY(low) + 38] : [x + 6.5, toY(low), toY(high) - 38]
  const stem = length < 4 ? line(`M${stemX} ${from}V${to}`, INK, 1.6) : ''
  const flag =
    length < 1 ? line(`M${stemX} ${to}${isDown ? 'c2-10 12-12 10-22' : 'c2 10 12 12 10 22'}`, INK, 2) : ''
  // Undotted lengths are powers of two, so their logarithm is whole. 1.5 and 3 are not and get a
  // dot.
  const isDotted = Number.isInteger(Math.log2(length))
    ? ''
    : `<circle cx="${x + 14}" cy="${toY(high) - 4}" r="2" fill="${INK}"/>`
  // Heads come after the lines and the stem, so the white fill of a hollow head covers what runs
  // behind it.
  return line(extra.join(''), LINE, 1.4) + stem + flag + heads.join('') + isDotted
}

/** Notes on a staff: "bass 3/4 C3 E3/8=label | G3". "|" is a bar line. */
export function staff(spec: string) {
  // The order is fixed: "bass", then the metre, then notes and bar lines. Both prefixes must be
  // removed before the widths are worked out from items.length.
  const items = spec.split(' ')
  const isBass = items[0] === 'bass'
  if (isBass) items.shift()
  // Steps are the octave times 7 plus the letter's place counted from C: G2 is 14 + 4, E4 is 28 +
  // 2.
  const bottom = isBass ? 18 : 30 // G2, E4
  const time = /^\d\/\d$/.test(items[0]!) ? items.shift()!.split('/') : []
  const left = time.length ? 100 : 76
  // Horizontal room per item, at most 70. Twelve items without a metre get (640 - 76 - 26) / 12,
  // about 44.8, so the staff ends 20 pixels before the right edge.
  const pitch = Math.min(70, (WIDTH - left - 26) / items.length)
  const end = left + pitch * items.length + 6
  const lines = Array.from({ length: 5 }, (_, n) => `M20 ${BOTTOM_LINE - n * GAP}H${end}`)
  const clef = isBass
    ? `<g transform="translate(42 ${BOTTOM_LINE - 3 * GAP + 8})">${line(bassClef, INK, 4)}<circle cx="-8" cy="-9" r="4.5" fill="${INK}"/><circle cx="20" cy="-14" r="2.5" fill="${INK}"/><circle cx="20" cy="-3" r="2.5" fill="${INK}"/></g>`
    : `<g transform="translate(42 ${BOTTOM_LINE - GAP * 2.9})">${line(trebleClef, INK, 3)}</g>`
  const drawn = items.map((item, n) => {
    const x = left + pitch * (n + 0.5)
    if (item === '|') return line(`M${x} ${BOTTOM_LINE - 4 * GAP}V${BOTTOM_LINE}`, LINE)
    const [note = '', label = ''] = item.split('=')
    return drawNote(readNote(note), x, bottom) + write(x, 152, label, { size: 14, color: SOFT_INK })
  })
  const meter = time.map((number, n) => write(80, BOTTOM_LINE - 27 + n * 24, number, { size: 25 }))
  const bar = line(`M${end} ${BOTTOM_LINE - 4 * GAP}V${BOTTOM_LINE}`, LINE, 2)
  return sheet(
    spec.includes('=') ? 168 : 146,
    line(lines.join(''), LINE, 1.2) + bar + clef + meter.join('') + drawn.join(''),
  )
}

/** An octave of piano keys from C4 on; the named ones are marked. */
export function keyboard(spec: string) {
  const marked = spec.split(' ')
  const names = ['C4', 'D4', 'E4', 'F4', 'G4', 'A4', 'B4', 'C5']
  const left = WIDTH / 2 - 4 * 56
  const white = names.map((name, n) => {
    const fill = marked.includes(name) ? ACTIVE : '#fff'
    const x = left + n * 56
    return (
      `<rect x="${x}" y="20" width="56" height="150" rx="4" fill="${fill}" stroke="${LINE}" stroke-width="1.5"/>` +
      write(x + 28, 156, name[0]!)
    )
  })
  // Each number is the boundary to the right of that many white keys, and 17 is half a black key.
  // 3 is left out because E and F have no black key between them.
  const black = [1, 2, 4, 5, 6].map(
    n => `<rect x="${left + n * 56 - 17}" y="20" width="34" height="92" rx="3" fill="#2b3340"/>`,
  )
  return sheet(190, white.join('') + black.join(''))
}

/** The circle of fifths: major keys outside, their minor ones inside. */
export function fifths() {
  // The three lists run in step, clockwise from the top: entry n is a major key, its relative
  // minor and their shared signature.
  const majors = 'C G D A E B ♯F ♭D ♭A ♭E ♭B F'.split(' ')
  const minors = 'a e b ♯f ♯c ♯g ♯d ♭b f c g d'.split(' ')
  const signs = '0 1♯ 2♯ 3♯ 4♯ 5♯ 6♯ 5♭ 4♭ 3♭ 2♭ 1♭'.split(' ')
  const at = (n: number, radius: number) => {
    const angle = (n / 12) * 2 * Math.PI - Math.PI / 2
    return [WIDTH / 2 + radius * Math.cos(angle), 185 + radius * Math.sin(angle)].map(Math.round) as [
      number,
      number,
    ]
  }
  const rings = [148, 100, 58].map(
    (radius, n) =>
      `<circle cx="${WIDTH / 2}" cy="185" r="${radius}" fill="${['#f7e9ed', '#fff', '#fff'][n]}" stroke="${LINE}"/>`,
  )
  // Dividers stand at n + 0.5, halfway between two keys, so the names sit in the middle of their
  // sectors.
  const drawn = majors.map((major, n) => {
    const [[x1, y1], [x2, y2]] = [at(n + 0.5, 58), at(n + 0.5, 148)]
    const [[majorX, majorY], [minorX, minorY]] = [at(n, 130), at(n, 78)]
    const [signX, signY] = at(n, 166)
    return (
      line(`M${x1} ${y1}L${x2} ${y2}`, '#d5c3ca', 1) +
      write(majorX, majorY + 7, major, { size: 18 }) +
      write(signX, signY + 5, signs[n]!, { size: 13, color: SOFT_INK }) +
      write(minorX, minorY + 5, minors[n]!, { size: 14, color: SOFT_INK })
    )
  })
  return sheet(
    370,
    rings.join('') + drawn.join('') + write(WIDTH / 2, 181, '大调在外') + write(WIDTH / 2, 203, '小调在内'),
  )
}
