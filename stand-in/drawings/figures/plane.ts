/*
 * Draws vectors, lines, points, areas and matrix grids in a coordinate plane from one text spec.
 * The items are parsed first, then the corners they need fix the visible range and the scale, and
 * only then can toX and toY convert coordinates for the drawing helpers. Grids lie at the bottom,
 * then axes and unit numbers, then the other items in written order, clipped to the sheet.
 */
import { ACTIVE, arrow, BLUE, line, LINE, sheet, SOFT_INK, WIDTH, write } from './parts.ts'

const colors = [BLUE, '#12877f', '#b4531a', '#6849ab']
const steps = [-4, -3, -2, -1, 0, 1, 2, 3, 4]

/**
 * Numbers run up to the first word that is not one, and the rest is the label, so a label cannot
 * begin with a number. Words are parted by single spaces; a doubled space would count as a 0.
 */
function readItem(item: string) {
  const [kind = '', ...words] = item.split(' ')
  const count = words.findIndex(word => Number.isNaN(Number(word)))
  return {
    kind,
    numbers: words.slice(0, count < 0 ? undefined : count).map(Number),
    label: count < 0 ? '' : words.slice(count).join(' '),
  }
}
type Item = ReturnType<typeof readItem>

/** What a picture must show of an item, as x, y, x, y … */
function listCorners({ kind, numbers }: Item) {
  // A line has no end, so it asks for a fixed window from -1,-2 to 5,3. A map asks for the corners
  // of the transformed unit square and some room around the origin.
  const [a = 0, b = 0, c = 0, d = 0] = numbers
  if (kind === 'line') return [-1, -2, 5, 3]
  return kind === 'map' ? [a, c, b, d, a + b, c + d, -1, -1, 2, 2] : numbers
}

/**
 * Geometry in the plane, one item after another: "v 2 1 a" an arrow from the origin, "line 1 2 4 name" x + 2y = 4,
 * "dot 2 1 name", "dash 0 0 2 1" a dashed line, "poly 0 0 2 0 2 1" an area, "map 2 1 0 1" the grid as the matrix
 * (2 1; 0 1) leaves it, with the unit square.
 */
export function plane(spec: string) {
  const items = spec.split(/ ?; ?/).map(readItem)
  // The origin is included whatever the items are. Even places are read as x and odd ones as y, so
  // an item must give its coordinates in pairs.
  const corners = [0, 0, ...items.flatMap(listCorners)]
  const [xs, ys] = [0, 1].map(rest => corners.filter((_, n) => n % 2 === rest)) as [number[], number[]]
  const [left, right] = [Math.min(...xs) - 1, Math.max(...xs) + 1]
  const [bottom, top] = [Math.min(...ys) - 0.7, Math.max(...ys) + 0.8]
  // The tightest of three limits: 600 pixels across, 330 down, 84 per unit. "v 2 1 a" spans 4 by
  // 2.5 units, which would allow 150 and 132, so 84 applies.
  const scale = Math.min((WIDTH - 40) / (right - left), 330 / (top - bottom), 84)
  const margin = (WIDTH - scale * (right - left)) / 2
  const toX = (x: number) => Math.round(margin + (x - left) * scale)
  // Subtracting from top turns the axis round, since SVG's y grows downwards.
  const toY = (y: number) => Math.round(10 + (top - y) * scale)
  /** A path through points given as x, y, x, y … */
  const trace = (...numbers: number[]) =>
    `M${numbers.map((value, n) => (n % 2 ? toY(value) : toX(value))).join(' ')}`
  const area = (...numbers: number[]) =>
    `<path d="${trace(...numbers)}Z" fill="${ACTIVE}" fill-opacity=".75" stroke="${LINE}"/>`

  const draw = ({ kind, numbers, label }: Item, color: string) => {
    const [a = 0, b = 0, c = 0] = numbers
    if (kind === 'poly') return area(...numbers)
    if (kind === 'dash') return line(trace(...numbers), LINE, 1.5, 'stroke-dasharray="5 6"')
    if (kind === 'dot')
      return (
        `<circle cx="${toX(a)}" cy="${toY(b)}" r="5" fill="#b4531a"/>` +
        write(toX(a) + 14, toY(b) + 5, label, { anchor: 'start' })
      )
    if (kind === 'line') {
      const getY = (x: number) => (c - a * x) / b
      // where there is room for the name: inside the picture and off the axis
      const place = [right - 1, 3.4, 2.8, 0.6].find(x => getY(x) < top - 0.8 && getY(x) > 0.4) ?? 0.6
      // Lines after the first colour are also dashed, so they can be told apart without colour.
      const dashes = color === BLUE ? '' : 'stroke-dasharray="12 7"'
      return (
        line(trace(left, getY(left), right, getY(right)), color, 2.5, dashes) +
        write(toX(place) + 12, toY(getY(place)) - (a / b > 0 ? 10 : -16), label, { color, anchor: 'start' })
      )
    }
    const anchor = a < 0 ? 'end' : 'start'
    const name = write(toX(a) + (a < 0 ? -8 : 8), toY(b) + (b < 0 ? 16 : -6), label, {
      color,
      anchor,
      isItalic: true,
    })
    return arrow(toX(0), toY(0), toX(a), toY(b), color, 2.5) + name
  }
  // The columns (a, c) and (b, d) are the images of the unit vectors. For "map 2 1 0 1" and k = 1
  // the first line runs from -2,-4 to 6,4, and the unit square becomes 0,0, 2,0, 3,1, 1,1.
  const drawGrid = ([a = 0, b = 0, c = 0, d = 0]: number[]) => {
    const grid = steps.map(
      k =>
        trace(a * k - b * 4, c * k - d * 4, a * k + b * 4, c * k + d * 4) +
        trace(b * k - a * 4, d * k - c * 4, b * k + a * 4, d * k + c * 4),
    )
    return line(grid.join(''), '#cfdbe6', 1.2) + area(0, 0, a, c, a + b, c + d, b, d)
  }

  const axes = line(trace(left, 0, right, 0) + trace(0, bottom, 0, top), '#a9b8c6')
  const units = Array.from({ length: Math.floor(right) }, (_, n) =>
    write(toX(n + 1), toY(0) + 16, String(n + 1), { size: 11, color: SOFT_INK }),
  )
  const maps = items.filter(({ kind }) => kind === 'map').map(({ numbers }) => drawGrid(numbers))
  // Only vectors and lines use up colours. For other items indexOf gives -1, which finds no colour
  // and falls back to LINE.
  const coloured = items.filter(({ kind }) => ['v', 'line'].includes(kind))
  const others = items
    .filter(({ kind }) => kind !== 'map')
    .map(item => draw(item, colors[coloured.indexOf(item) % colors.length] ?? LINE))
  const height = Math.round(scale * (top - bottom) + 20)
  return sheet(
    height,
    `<clipPath id="edge"><rect width="${WIDTH}" height="${height}" rx="10"/></clipPath>` +
      `<g clip-path="url(#edge)">${maps.join('')}${axes}${units.join('')}${others.join('')}</g>`,
  )
}
