import { forEachMatch } from '@/ui/forEachMatch'
import { watchWide } from '@/ui/watchWide'

/** Such words in a cell deserve more than a few letters in each line. */
const LONG = 12

/** Where nothing scrolls, as in the columns of an opened book, a wide table gets smaller letters, down to these. */
const SMALLEST = 0.5
function fitColumn(frame: Element) {
  const { style } = frame.querySelector('table')!
  style.removeProperty('--fit')
  if (getComputedStyle(frame).overflowX !== 'visible') return
  const fit = frame.clientWidth / frame.scrollWidth
  if (fit < 1) style.setProperty('--fit', String(Math.max(SMALLEST, Math.floor(fit * 100) / 100)))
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
    requestAnimationFrame(() => entries.forEach(({ target }) => fitColumn(target))),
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
