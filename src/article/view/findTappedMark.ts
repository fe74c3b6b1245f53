import type { HighlightManager } from '../highlight/manager'

/** Notes lie over underlines: a tap means them. */
const KINDS = ['note', 'discuss', 'line']

/** The mark that a click in the text is meant for. One that ends a selection means none. */
export function findTappedMark({ getMarks }: HighlightManager, { target }: MouseEvent) {
  if (!getSelection()!.isCollapsed) return
  const marks = getMarks(target as Node)
  return KINDS.map(kind => marks.find(({ extra }) => extra === kind)).find(Boolean)
}
