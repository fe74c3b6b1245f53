/*
 * Draws stacks, array rows, linked lists, binary trees and circular queues as SVG from one-line
 * texts. Each exported function splits its text, derives positions from `WIDTH` and the number of
 * items or panels, and passes the joined fragments with a height to `sheet`. `readItem` separates
 * an item's text from its pointer name and its active mark for arrays, lists and trees. Later
 * fragments paint over earlier ones, so the order of joining matters where shapes overlap. Nothing
 * is kept between calls.
 */
import {
  ACTIVE,
  arrow,
  BLUE,
  box,
  FILLED,
  LINE,
  line,
  readItem,
  readPanels,
  sheet,
  SOFT_INK,
  WIDTH,
  write,
} from './parts.ts'

/**
 * The active colour wins even for an empty cell; otherwise an empty text leaves the cell white.
 */
const fill = (text: string, isActive: boolean) => (isActive ? ACTIVE : text ? FILLED : '#fff')

/** Stacks side by side, each from its bottom up: "A B = before | A B C = after". */
export function stack(spec: string) {
  const panels = readPanels(spec)
  const pitch = WIDTH / panels.length
  // Leaves 78 pixels of each panel for the arrow and the word beside the stack.
  const width = Math.min(110, pitch - 78)
  // All panels get as many rows as the fullest one, and at least 4, so their floors line up and
  // free places show.
  const rows = Math.max(4, ...panels.map(({ items }) => items.length))
  const floor = 32 + rows * 34
  const drawn = panels.map(({ items, label }, n) => {
    const x = pitch * n + (pitch - width - 50) / 2
    const cells = Array.from({ length: rows }, (_, row) => {
      const text = items[row] ?? ''
      const y = floor - (row + 1) * 34
      // The last item is the top one. Without items the index is -1, so no cell is marked.
      return box(x, y, width, 34, fill(text, row === items.length - 1)) + write(x + width / 2, y + 23, text)
    })
    // Middle of the top item: with 4 rows the floor is at 168, so 3 items give 168 - 102 + 17 =
    // 83.
    const top = floor - items.length * 34 + 17
    const pointer =
      arrow(x + width + 32, top, x + width + 6, top) +
      write(x + width + 38, top + 5, 'top', { size: 14, color: BLUE, anchor: 'start', isItalic: true })
    return cells.join('') + pointer + write(x + width / 2, floor + 26, label, { size: 14, color: SOFT_INK })
  })
  return sheet(floor + (panels.some(({ label }) => label) ? 44 : 28), drawn.join(''))
}

/** Rows of an array with pointers above: "23 *17^mid 5 _ = first step | …". A lone "^end" points behind the last cell. */
export function cells(spec: string) {
  const panels = readPanels(spec)
  // A lone "^end" counts as an item here, which reserves the place its arrow points at.
  const count = Math.max(...panels.map(({ items }) => items.length))
  const labelWidth = panels.some(({ label }) => label) ? 120 : 0
  const width = Math.min(68, (WIDTH - 48 - labelWidth) / count)
  const left = (WIDTH - labelWidth - width * count) / 2
  // One pointer anywhere makes every row 36 higher, so that the rows stay evenly spaced.
  const rowHeight = spec.includes('^') ? 92 : 56
  const drawn = panels.map(({ items, label }, row) => {
    // The extra height goes above the cells, where the arrows are: the first row starts at 60 with
    // pointers and at 24 without.
    const y = 24 + row * rowHeight + (rowHeight - 56)
    const places = items.map((item, n) => {
      const { text, pointer, isActive } = readItem(item)
      const x = left + n * width
      const middle = x + width / 2
      const mark =
        pointer &&
        arrow(middle, y - 22, middle, y - 4) +
          write(middle, y - 27, pointer, { size: 14, color: BLUE, isItalic: true })
      // Only the arrow is drawn for a place behind the last cell, with neither box nor index.
      if (!text && item.startsWith('^')) return mark
      const index =
        row === panels.length - 1 ? write(middle, y + 54, String(n), { size: 12, color: SOFT_INK }) : ''
      return box(x, y, width, 36, fill(text, isActive)) + write(middle, y + 24, text) + mark + index
    })
    const note = write(left + width * count + 14, y + 24, label, {
      size: 14,
      color: SOFT_INK,
      anchor: 'start',
    })
    return places.join('') + note
  })
  return sheet(40 + panels.length * rowHeight, drawn.join(''))
}

/** A linked list: "*C^top B A". The last node points nowhere. */
export function chain(spec: string) {
  const items = spec.split(/\s+/).map(readItem)
  const pitch = Math.min(140, (WIDTH - 40) / items.length)
  // The pitch includes a gap of 34 for the link. The last node needs none, so three nodes at 140
  // take 386 pixels, and those are centred.
  const left = (WIDTH - pitch * items.length + 34) / 2
  const drawn = items.map(({ text, pointer, isActive }, n) => {
    const x = left + n * pitch
    const [width, isLast] = [pitch - 34, n === items.length - 1]
    // The divider at 64% splits a node into text, centred at 32%, and link, centred at 82%.
    return (
      box(x, 56, width, 38, fill(text, isActive)) +
      line(`M${x + width * 0.64} 56v38`) +
      write(x + width * 0.32, 81, text) +
      (isLast
        ? write(x + width * 0.82, 81, '∧', { size: 13 })
        : arrow(x + width * 0.82, 75, x + pitch - 4, 75, LINE)) +
      (pointer &&
        arrow(x + width * 0.32, 32, x + width * 0.32, 50) +
          write(x + width * 0.32, 26, pointer, { size: 14, color: BLUE, isItalic: true }))
    )
  })
  return sheet(122, drawn.join(''))
}

/**
 * The place in `children` has a meaning: the first is the left child, the second the right one,
 * and undefined keeps the place of a missing one.
 */
interface TreeNode {
  text: string
  isActive: boolean
  children: (TreeNode | undefined)[]
}

/** "A(B(,D),C)" */
function readTree(spec: string) {
  // Shared by all the nested calls of `read`: each starts here and leaves it just behind the node
  // it has read.
  let at = 0
  const read = (): TreeNode | undefined => {
    // Matches an empty name too, so in "B(,D)" the left child uses up no characters and becomes
    // undefined, while D stays on the right.
    const [name = ''] = /^[^(),]*/.exec(spec.slice(at)) ?? []
    at += name.length
    const node: TreeNode = { ...readItem(name.trim()), children: [] }
    if (spec[at] === '(') {
      do {
        at++ // "(" or ","
        node.children.push(read())
      } while (spec[at] === ',')
      at++ // ")"
    }
    return node.text ? node : undefined
  }
  return read()!
}

/** Binary trees side by side: "A(B(D,E),*C(,F)) = label | …". */
export function tree(spec: string) {
  const panels = spec.split(' | ').map(panel => {
    const [text = '', label = ''] = panel.split(/ ?= ?/)
    return { root: readTree(text.trim()), label }
  })
  const pitch = WIDTH / panels.length
  // A missing child counts 0, so "A(B(,D),C)" is 3 deep.
  const getDepth = (node?: TreeNode): number => (node ? 1 + Math.max(0, ...node.children.map(getDepth)) : 0)
  const depth = Math.max(...panels.map(({ root }) => getDepth(root)))
  // Halving the spread at each level keeps subtrees apart: children at ±150 have theirs 75 to
  // either side, so the inner ones stay 150 apart.
  const draw = (node: TreeNode, x: number, level: number, spread: number): string => {
    const y = 40 + level * 62
    const branches = node.children.map((child, side) => {
      if (!child) return ''
      const childX = x + (side ? spread : -spread)
      return line(`M${x} ${y}L${childX} ${y + 62}`) + draw(child, childX, level + 1, spread / 2)
    })
    const circle = `<circle cx="${x}" cy="${y}" r="18" fill="${node.isActive ? ACTIVE : FILLED}" stroke="${LINE}" stroke-width="1.5"/>`
    // Lines run from centre to centre, so a circle has to come after them to cover their ends.
    return branches.join('') + circle + write(x, y + 5, node.text)
  }
  // Taken from the deepest tree, so that the labels of all panels share one line.
  const bottom = 40 + (depth - 1) * 62 + 34
  const drawn = panels.map(
    ({ root, label }, n) =>
      draw(root, pitch * (n + 0.5), 0, Math.min(150, pitch / 4)) +
      write(pitch * (n + 0.5), bottom + 18, label, { size: 14, color: SOFT_INK }),
  )
  return sheet(bottom + (panels.some(({ label }) => label) ? 34 : 6), drawn.join(''))
}

/** A circular queue: "H _ _ D E F G _ ; front 3 ; rear 1". */
export function ring(spec: string) {
  const [items = '', ...pointers] = spec.split(/ ?; ?/)
  const places = items.split(' ')
  const [centerX, centerY] = [WIDTH / 2, 160]
  // Place 0 is at twelve o'clock and places run clockwise; of 8, place 2 is at three o'clock.
  // Halves give the middle of a segment.
  const at = (place: number, radius: number) => {
    const angle = (place / places.length) * 2 * Math.PI - Math.PI / 2
    return [centerX + radius * Math.cos(angle), centerY + radius * Math.sin(angle)].map(Math.round) as [
      number,
      number,
    ]
  }
  const segments = places.map((item, n) => {
    const text = item === '_' ? '' : item
    const [[x1, y1], [x2, y2], [x3, y3], [x4, y4]] = [at(n, 112), at(n + 1, 112), at(n + 1, 60), at(n, 60)]
    const [x, y] = at(n + 0.5, 86)
    const [indexX, indexY] = at(n + 0.5, 44)
    // Follows the outer rim clockwise, then the inner one back, hence the opposite sweep flags.
    // The short arc is right as long as a segment spans at most half the ring.
    const path = `M${x1} ${y1}A112 112 0 0 1 ${x2} ${y2}L${x3} ${y3}A60 60 0 0 0 ${x4} ${y4}Z`
    return (
      `<path d="${path}" fill="${fill(text, false)}" stroke="${LINE}" stroke-width="1.5"/>` +
      write(x, y + 5, text) +
      write(indexX, indexY + 4, String(n), { size: 12, color: SOFT_INK })
    )
  })
  const marks = pointers.map(pointer => {
    const [name = '', place] = pointer.split(' ')
    const middle = Number(place) + 0.5
    // The arrow runs inwards from radius 142 to 118, just short of the rim at 112, with the name
    // further out at 164.
    const [[x1, y1], [x2, y2], [x, y]] = [at(middle, 142), at(middle, 118), at(middle, 164)]
    return arrow(x1, y1, x2, y2) + write(x, y + 5, name, { size: 14, color: BLUE, isItalic: true })
  })
  return sheet(330, segments.join('') + marks.join(''))
}
