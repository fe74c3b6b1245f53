import type { Id } from '@/service/http/apiTypes'
import { unfold } from '@/service/nav/unfold'

export interface Target {
  blockId?: string
  taskId?: Id
  resourceId?: Id
  /** Finds what has no id of its own, such as some words of the block. */
  find?: (text: HTMLElement) => Element | null | undefined
}

/** A sound's element shows nothing itself: its card does. */
const getCard = (element: Element) =>
  element.matches('audio') ? (element.closest('.ebook-card') ?? element.parentElement!) : element

const isShown = (element: Element) => element.getClientRects().length > 0

/** Where a task or resource is met in the text: at its card, else at its block. Folds around it open. */
export function findTarget(text: HTMLElement, { taskId, resourceId, blockId, find }: Target) {
  const findByData = (name: string, value?: Id) =>
    value ? text.querySelector(`[data-${name}="${CSS.escape(String(value))}"]`) : null
  const found = [
    find?.(text),
    findByData('task-id', taskId),
    ...['resource-id', 'resourcesid', 'ebook-resourceid'].map(name => findByData(name, resourceId)),
    findByData('block-id', blockId),
  ]
    .filter(element => !!element)
    .map(getCard)
  const places = found.map(unfold)
  return found.find(isShown) ?? places.at(-1)
}
