const CARD = 174 // px
const GAP = 8

/** How many cards stand in a row of the roll: all if they fit into `width`, else as many as two rows need. */
export function countRollColumns(count: number, width: number) {
  if (count * (CARD + GAP) - GAP <= width) return count
  return Math.max(Math.floor((width + GAP) / (CARD + GAP)), Math.ceil(count / 2))
}
