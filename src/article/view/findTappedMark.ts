import type { HighlightManager } from '../highlight/manager'

/** Notes lie over underlines: a tap means them. */
const KINDS = ['note', 'discuss', 'line']
/** Words that do something of their own, such as terms and links. */
const ACTIVE = 'a[href], [role="button"]:not([data-highlight-id])'

/** The mark that a click in the text is meant for. One that ends a selection means none. */
export function findTappedMark({ getMarks, getDoms }: HighlightManager, { target }: MouseEvent) {
  if (!getSelection()!.isCollapsed) return
  const marks = getMarks(target as Node)
  const mark = KINDS.map(kind => marks.find(({ extra }) => extra === kind)).find(Boolean)
  const active = (target as Element).closest(ACTIVE)
  const isAllActive = () => getDoms(mark!.id).every(piece => active!.contains(piece))
  return mark && active && !isAllActive() ? undefined : mark
}
