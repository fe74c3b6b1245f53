import { closeBlank, openBlank } from './blanks'
import { lockChoiceScopes, unlockChoiceScopes, type ChoiceLock } from './choices'
import { noteOriginal, readField, showText, toField, type Field } from './fields'
import { BLANK, CELL_INPUT, CHOICE, getKey, isChoiceScope, listMatches, PARAGRAPH, TICKET } from './markup'
import type { Ticket } from './wrapTickets'

type Parts = Pick<Ticket, 'marker' | 'wrapper'>

/** Not part of an exercise within the table. What stands in the title is the table's own. */
function belongsTo({ marker, wrapper }: Parts, element: HTMLElement) {
  for (let parent = element.parentElement; parent && parent !== wrapper; parent = parent.parentElement) {
    if (parent === marker) continue
    if (parent.matches(TICKET) || (parent.matches(PARAGRAPH) && !parent.closest('.table-title'))) return false
  }
  return true
}

/** What can be answered in a work order, its cells once more by themselves. */
export function listTicketFields(ticket: Parts) {
  const list = (selector: string) =>
    listMatches(ticket.wrapper, selector).filter(one => belongsTo(ticket, one) && getKey(one))
  const choices = list(CHOICE)
  const blanks = list(BLANK).filter(one => !isChoiceScope(one))
  const cells = list('[data-field-id]').filter(
    one => !one.matches(`${CHOICE}, ${BLANK}`) && !choices.some(choice => one.contains(choice)),
  )
  return { cells, fields: [...choices, ...blanks, ...cells].map(toField) }
}

/** The boxes of a row are as high as its longest text. All rows are measured together. */
function fitRows(rows: Set<Element>) {
  const boxes = [...rows].map(row => listMatches(row, CELL_INPUT))
  for (const { style } of boxes.flat()) style.height = 'auto'
  const heights = boxes.map(row => Math.max(...row.map(box => box.scrollHeight)) + 4)
  boxes.forEach((row, n) => row.forEach(({ style }) => (style.height = `${heights[n]}px`)))
}

/** Opens the answers in `root` for writing, and closes them. Cells get boxes to type into. */
export function createAnswerForm(
  root: HTMLElement,
  fields: Field[],
  cells: HTMLElement[],
  lock: ChoiceLock = 'ebook-choice-scope--ticket-pending',
) {
  const blanks = fields.map(({ element }) => element).filter(one => one.matches(BLANK) && !isChoiceScope(one))

  const rowsToFit = new Set<Element>()
  function fitRow(row: Element) {
    if (!rowsToFit.size)
      requestAnimationFrame(() => {
        fitRows(rowsToFit)
        rowsToFit.clear()
      })
    rowsToFit.add(row)
  }
  root.addEventListener('input', ({ target }) => {
    if ((target as Element).matches(CELL_INPUT)) fitRow((target as Element).parentElement!.parentElement!)
  })
  const fit = () => {
    for (const cell of cells) fitRow(cell.parentElement!)
  }

  return {
    fit,
    edit() {
      blanks.forEach(openBlank)
      for (const cell of cells) {
        const box = document.createElement('textarea')
        box.className = 'ticket-cell-input'
        box.dataset.fieldId = getKey(cell)
        box.rows = 1
        box.setAttribute('aria-label', '填写')
        box.value = readField(cell)
        noteOriginal(cell)
        cell.replaceChildren(box)
      }
      fit()
      unlockChoiceScopes(root, lock)
    },
    close() {
      blanks.forEach(closeBlank)
      for (const cell of cells) showText(cell, readField(cell))
      lockChoiceScopes(root, lock)
    },
  }
}
