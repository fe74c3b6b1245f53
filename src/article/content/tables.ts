import { forEachMatch } from '@/ui/forEachMatch'

/** Wide tables scroll sideways within their own frame. */
export const wrapTables = (root: HTMLElement) =>
  forEachMatch(root, 'table', table => {
    if (table.closest('.table-p')) return
    const frame = document.createElement('div')
    frame.className = 'table-p'
    table.replaceWith(frame)
    frame.append(table)
  })

export const clearCellHeights = (root: ParentNode) =>
  forEachMatch(root, 'td, th', ({ style }) => style.removeProperty('height'))
