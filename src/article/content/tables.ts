import { forEachMatch } from '@/ui/forEachMatch'
import { watchWide } from '@/ui/watchWide'

/** Wide tables scroll sideways within their own frame. */
export function wrapTables(root: HTMLElement) {
  forEachMatch(root, 'table', table => {
    if (table.closest('.table-p')) return
    const frame = document.createElement('div')
    frame.className = 'table-p'
    table.replaceWith(frame)
    frame.append(table)
  })
  const { add, end } = watchWide()
  forEachMatch(root, '.table-p', add)
  return end
}

export const clearCellHeights = (root: ParentNode) =>
  forEachMatch(root, 'td, th', ({ style }) => style.removeProperty('height'))
