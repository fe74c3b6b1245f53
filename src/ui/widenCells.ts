/** Gives each cell room for its first letters: on phones the columns of a wide table would shrink to one letter. */
export function widenCells(root: ParentNode) {
  for (const { style, textContent } of root.querySelectorAll<HTMLElement>('td, th'))
    style.minWidth = `calc(${Math.min(textContent.trim().length, 4)}em + 22px)` // with padding and line
}
