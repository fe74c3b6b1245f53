import { lockChoiceScopes } from './choices'
import { listMatches, TICKET } from './markup'

/** A work order's table with its title and its buttons. */
export interface Ticket {
  id: number
  /** The element that says that the table is a work order. */
  marker: HTMLElement
  wrapper: HTMLElement
  /** Says "编辑" or "提交"; to teachers who prepare a lesson "查看详情". */
  button: HTMLButtonElement
}

const FIGURE = 'img, svg, math, canvas, video, iframe'
const isBlank = ({ textContent }: Node) => !textContent?.trim()

/** The title beside a table, when nothing stands between them. */
function findTitle(table: Element, direction: 'previousSibling' | 'nextSibling') {
  for (let node = table[direction]; node; node = node[direction]) {
    if (node instanceof HTMLElement && node.matches('.table-title'))
      return isBlank(node) && !node.querySelector(FIGURE) ? undefined : node
    if (!isBlank(node) || (node instanceof Element && node.matches('.table-p, table'))) return
  }
}

function createButton(className: string, text: string, id: number) {
  const button = document.createElement('button')
  button.type = 'button'
  button.className = className
  button.dataset.ticketWrapperId = String(id)
  button.textContent = text
  return button
}

function wrapTicket(marker: HTMLElement, isStudent: boolean): Ticket | [] {
  const id = Number(marker.closest<HTMLElement>('[data-ticket-id]')?.dataset.ticketId)
  const table = marker.closest<HTMLElement>('.table-p')
  if (!id || !table) return []
  const anchor = table.parentElement!.closest('.ticket-wrapper') ?? table
  const top = findTitle(anchor, 'previousSibling')
  const bottom = findTitle(anchor, 'nextSibling')
  if (top) top.dataset.ticketType = 'top'
  if (bottom) bottom.dataset.ticketType = 'bottom'

  const wrapper = document.createElement('div')
  wrapper.className = 'ticket-wrapper'
  wrapper.dataset.ticketId = String(id)
  const bar = document.createElement('div')
  bar.className = 'ticket-button-container'
  const button = isStudent
    ? createButton('ticket-btn ticket-btn-right', '编辑', id)
    : createButton('ticket-btn', '查看详情', id)
  bar.append(createButton('ticket-title', '交互式工单', id), button)
  table.classList.remove('ticket-wrapper')
  anchor.replaceWith(wrapper)
  wrapper.append(bar, ...(top ? [top] : []), table, ...(bottom && !top ? [bottom] : []))
  lockChoiceScopes(wrapper)
  return { id, marker, wrapper, button }
}

/** Frames the work orders of a text, each once. */
export const initTicketTables = (text: HTMLElement, isStudent: boolean) =>
  listMatches(text, `${TICKET}:not(.ticket-styled)`).flatMap(marker => {
    marker.classList.add('ticket-styled')
    return wrapTicket(marker, isStudent)
  })
