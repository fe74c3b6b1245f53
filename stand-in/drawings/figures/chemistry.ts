/*
 * Turns short text specs into chemistry figures: ball models, electron shells, a table of atomic
 * radii and a crystal layer. Each exported function computes positions in pixels, joins the shapes
 * and passes them to sheet, which adds the white background at the fixed width. Later shapes cover
 * earlier ones, so the order of joining matters.
 */
import { box, line, LINE, sheet, SOFT_INK, WIDTH, write } from './parts.ts'

/** Colours of the usual ball models. */
const balls: Record<string, [color: string, radius: number]> = {
  H: ['#f4f6f8', 17],
  C: ['#515b66', 24],
  N: ['#4a78d0', 24],
  O: ['#d64b45', 24],
  Na: ['#a98ad8', 20],
  Cl: ['#5fbf6a', 30],
}
/**
 * The element must be a key of balls, or the destructuring throws. Hydrogen is nearly white and
 * therefore gets a dark letter.
 */
const ball = (element: string, x: number, y: number, scale = 1) => {
  const [color, radius] = balls[element]!
  return (
    `<circle cx="${x}" cy="${y}" r="${radius * scale}" fill="${color}" stroke="${LINE}" stroke-width="1.2"/>` +
    write(x, y + 5, element, { color: element === 'H' ? '#242a31' : '#fff' })
  )
}

/** Atoms with their places, then bonds between their numbers: "O 0 0; H -1 1; H 1 1; 0-1; 0-2"; "0=1" is double. */
export function molecule(spec: string) {
  // A space inside an item marks an atom; bonds have none. Atoms are numbered from 0 in written
  // order, with bonds not counted.
  const items = spec.split(/ ?; ?/)
  const atoms = items
    .filter(item => / /.test(item))
    .map(item => {
      // Places are in units of 74 pixels around 320,130, with y growing downwards: "H -1 1" lands
      // at 246,204.
      const [element = '', x, y] = item.split(' ')
      return { element, x: WIDTH / 2 + Number(x) * 74, y: 130 + Number(y) * 74 }
    })
  const bonds = items.flatMap(item => {
    // Atoms fail the pattern and add no bond. The number stays a string here, so atom "0" still
    // counts as present.
    const [, from, kind, to] = /^(\d+)([-=])(\d+)$/.exec(item) ?? []
    if (!from) return []
    const [a, b] = [atoms[Number(from)]!, atoms[Number(to)]!]
    const length = Math.hypot(b.x - a.x, b.y - a.y)
    // A step of 5 pixels at right angles to the bond. For a level double bond at y 130 the two
    // lines run at 135 and 125. The two atoms must lie apart, since their distance is the divisor.
    const [dx, dy] = [((b.y - a.y) / length) * 5, ((a.x - b.x) / length) * 5]
    return (kind === '=' ? [-1, 1] : [0]).map(side =>
      line(
        `M${Math.round(a.x + dx * side)} ${Math.round(a.y + dy * side)}L${Math.round(b.x + dx * side)} ${Math.round(b.y + dy * side)}`,
        '#8a97a5',
        kind === '=' ? 5 : 8,
      ),
    )
  })
  // Bonds go first so that the balls hide their ends, which run to the atoms' centres.
  return sheet(260, bonds.join('') + atoms.map(({ element, x, y }) => ball(element, x, y)).join(''))
}

/** Atoms with their electrons, shell by shell: "Na 2 8 1 | Cl 2 8 7". */
export function shells(spec: string) {
  const panels = spec.split(' | ')
  const drawn = panels.map((panel, n) => {
    const [element = '', ...counts] = panel.split(' ')
    // The middle of the panel's equal share: two panels are centred at 160 and 480.
    const x = (WIDTH / panels.length) * (n + 0.5)
    const rings = counts.map((count, shell) => {
      const radius = 38 + shell * 24
      const electrons = Array.from({ length: Number(count) }, (_, index) => {
        // Starts at the top and goes clockwise, as y grows downwards; eight electrons stand 45
        // degrees apart.
        const angle = (index / Number(count)) * 2 * Math.PI - Math.PI / 2
        const [ex, ey] = [x + radius * Math.cos(angle), 110 + radius * Math.sin(angle)].map(Math.round)
        return `<circle cx="${ex}" cy="${ey}" r="5" fill="${shell === counts.length - 1 ? '#d9793a' : '#0048bc'}"/>`
      })
      return `<circle cx="${x}" cy="110" r="${radius}" fill="none" stroke="#a9b8c6" stroke-width="1.5"/>${electrons.join('')}`
    })
    return (
      rings.join('') +
      `<circle cx="${x}" cy="110" r="20" fill="#f6e3c4" stroke="${LINE}"/>` +
      write(x, 115, element) +
      write(x, 222, counts.join('，'), { size: 14, color: SOFT_INK })
    )
  })
  return sheet(240, drawn.join(''))
}

/** Picometres, by period. */
const radiiByPeriod = [
  [['H', 37], ['He', 32]],
  [['Li', 152], ['Be', 112], ['B', 85], ['C', 77], ['N', 75], ['O', 73], ['F', 71], ['Ne', 69]],
  [['Na', 186], ['Mg', 160], ['Al', 143], ['Si', 118], ['P', 110], ['S', 103], ['Cl', 99], ['Ar', 97]],
] as [string, number][][] // prettier-ignore

export const radii = () =>
  sheet(
    306,
    radiiByPeriod
      .flatMap((period, row) =>
        period.map(([element, radius], column) => {
          // Helium is second in its period but moves to the last column, x 591, above neon and
          // argon.
          const x = 45 + (element === 'He' ? 7 : column) * 78
          const y = [40, 116, 220][row]!
          return (
            `<circle cx="${x}" cy="${y}" r="${radius * 0.2}" fill="hsl(${200 + column * 14} 55% 78%)" stroke="${LINE}"/>` +
            write(x, radius < 50 ? y - 12 : y + 5, element, { size: 14 }) +
            write(x, y + Math.max(radius * 0.2, 16) + 17, String(radius), { size: 12, color: SOFT_INK })
          )
        }),
      )
      .join(''),
  )

/** One layer of a crystal of two kinds of ions: "Na Cl". */
export function lattice(spec: string) {
  // Exactly two ions are expected. The parity of column plus row alternates them like a chessboard
  // over 8 columns and 4 rows.
  const ions = spec.split(' ')
  const places = Array.from({ length: 32 }, (_, n) => [n % 8, Math.floor(n / 8)] as const)
  return sheet(
    260,
    box(76, 12, 488, 236, '#f7fafc') +
      places.map(([x, y]) => ball(ions[(x + y) % 2]!, 110 + x * 60, 44 + y * 57, 0.92)).join(''),
  )
}
