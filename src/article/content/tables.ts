import { forEachMatch } from '@/ui/forEachMatch'
import { watchWide } from '@/ui/watchWide'

/** Such words in a cell deserve more than a few letters in each line. */
const LONG = 12

/** Where nothing scrolls, as in the columns of an opened book, a wide table gets smaller letters, down to these. */
const SMALLEST = 0.5
function fitColumns(frames: Element[]) {
  const styles = frames.map(frame => frame.querySelector('table')!.style)
  for (const style of styles) style.removeProperty('--fit')
  // read all, then write: one layout instead of one for each table
  const fits = frames.map(frame =>
    getComputedStyle(frame).overflowX === 'visible' ? frame.clientWidth / frame.scrollWidth : 1,
  )
  fits.forEach((fit, n) => {
    if (fit < 1) styles[n]!.setProperty('--fit', String(Math.max(SMALLEST, Math.floor(fit * 100) / 100)))
  })
}

/** Wide tables scroll sideways within their own frame. */
export function wrapTables(root: HTMLElement) {
  forEachMatch(root, 'table', table => {
    if (table.closest('.table-p')) return
    const frame = document.createElement('div')
    frame.className = 'table-p'
    table.replaceWith(frame)
    frame.append(table)
  })
  forEachMatch(root, 'td', cell => cell.classList.toggle('is-long', cell.textContent.trim().length > LONG))
  const { add, end } = watchWide()
  const observer = new ResizeObserver(entries =>
    requestAnimationFrame(() => fitColumns(entries.map(({ target }) => target))),
  )
  forEachMatch(root, '.table-p', frame => {
    add(frame)
    observer.observe(frame)
  })
  return () => {
    end()
    observer.disconnect()
  }
}

export const clearCellHeights = (root: ParentNode) =>
  forEachMatch(root, 'td, th', ({ style }) => style.removeProperty('height'))
