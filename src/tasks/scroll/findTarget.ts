import type { Id } from '@/service/http/apiTypes'
import { unfold } from '@/service/nav/unfold'

export interface Target {
  blockId?: string
  taskId?: Id
  resourceId?: Id
}

/** A sound's element shows nothing itself: its card does. */
const getCard = (element: Element) =>
  element.matches('audio') ? (element.closest('.ebook-card') ?? element.parentElement!) : element

const isShown = (element: Element) => element.getClientRects().length > 0

/** Where a task or resource is met in the text: at its card, else at its block. Folds around it open. */
export function findTarget(text: Element, { taskId, resourceId, blockId }: Target) {
  const find = (name: string, value?: Id) =>
    value ? text.querySelector(`[data-${name}="${CSS.escape(String(value))}"]`) : null
  const found = [
    find('task-id', taskId),
    ...['resource-id', 'resourcesid', 'ebook-resourceid'].map(name => find(name, resourceId)),
    find('block-id', blockId),
  ]
    .filter(element => element !== null)
    .map(getCard)
  const places = found.map(unfold)
  return found.find(isShown) ?? places.at(-1)
}
