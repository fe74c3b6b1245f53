/** As it is written a formula is much longer than as it shows. */
const FORMULA = /\\\(.*?\\\)|\\\[.*?\\\]|\$+[^$]+\$+/gs

/** Gives each cell room for its first letters: on phones the columns of a wide table would shrink to one letter. */
export function widenCells(root: ParentNode) {
  for (const cell of root.querySelectorAll<HTMLElement>('td, th')) {
    const { length } = cell.textContent.replace(FORMULA, 'x').trim()
    const letters = cell.querySelector('img') ? 4 : Math.min(length, 4) // a picture would vanish
    cell.style.minWidth = `calc(${letters}em + 22px)` // with padding and line
  }
}
