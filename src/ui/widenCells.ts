/** As it is written a formula is much longer than as it shows. */
const FORMULA = /\\\(.*?\\\)|\\\[.*?\\\]|\$+[^$]+\$+/gs

/** Gives each cell room for its first letters: on phones the columns of a wide table would shrink to one letter. */
export function widenCells(root: ParentNode) {
  for (const { style, textContent } of root.querySelectorAll<HTMLElement>('td, th')) {
    const { length } = textContent.replace(FORMULA, 'x').trim()
    style.minWidth = `calc(${Math.min(length, 4)}em + 22px)` // with padding and line
  }
}
