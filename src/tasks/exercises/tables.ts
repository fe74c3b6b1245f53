import { Notify } from 'quasar'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { closeBlank, openBlank } from './blanks'
import { lockChoiceScopes, unlockChoiceScopes } from './choices'
import { fillFields, noteOriginal, readField, showText, toField, writeField, type Field } from './fields'
import { BLANK, CELL_INPUT, CHOICE, getKey, isChoiceScope, listMatches, PARAGRAPH, TICKET } from './markup'
import type { SavedAnswers } from './savedAnswers'
import type { Ticket } from './wrapTickets'

/** Not part of an exercise within the table. What stands in the title is the table's own. */
function belongsTo({ marker, wrapper }: Ticket, element: HTMLElement) {
  for (let parent = element.parentElement; parent && parent !== wrapper; parent = parent.parentElement) {
    if (parent === marker) continue
    if (parent.matches(TICKET) || (parent.matches(PARAGRAPH) && !parent.closest('.table-title'))) return false
  }
  return true
}

function listFields(ticket: Ticket) {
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

const warn = (message: string) => Notify.create({ type: 'warning', message })
const isChanged = ({ element, known }: Field) => readField(element) !== known

/** Lets a student fill in a work order and hand it in. */
function openTicket(ticket: Ticket, answers: SavedAnswers) {
  const { id, wrapper } = ticket
  const button = ticket.button!
  const { cells, fields } = listFields(ticket)
  const blanks = fields.map(({ element }) => element).filter(one => one.matches(BLANK) && !isChoiceScope(one))
  let isEditing = false
  let isSubmitting = false
  let allowReload = () => {}

  const rowsToFit = new Set<Element>()
  function fitRow(row: Element) {
    if (!rowsToFit.size)
      requestAnimationFrame(() => {
        fitRows(rowsToFit)
        rowsToFit.clear()
      })
    rowsToFit.add(row)
  }

  function edit() {
    isEditing = true
    allowReload = suppressNetworkReload()
    button.textContent = '提交'
    button.classList.add('is-submit')
    blanks.forEach(openBlank)
    for (const cell of cells) {
      const box = document.createElement('textarea')
      box.className = 'ticket-cell-input'
      box.dataset.fieldId = getKey(cell)
      box.rows = 1
      box.value = readField(cell)
      noteOriginal(cell)
      cell.replaceChildren(box)
      fitRow(cell.parentElement!)
    }
    unlockChoiceScopes(wrapper)
  }
  function close() {
    isEditing = false
    allowReload()
    button.textContent = '编辑'
    button.classList.remove('is-submit')
    blanks.forEach(closeBlank)
    for (const cell of cells) showText(cell, readField(cell))
    lockChoiceScopes(wrapper)
  }

  function fill() {
    fillFields(fields, field => {
      const saved = answers.findSaved(id, field.key)
      return {
        saved: saved || isChoiceScope(field.element) ? saved : undefined, // else the cell stays as the book has it
        unsent: isEditing && isChanged(field) ? readField(field.element) : undefined,
      }
    })
    if (isEditing) for (const cell of cells) fitRow(cell.parentElement!)
  }

  async function submit() {
    if (isSubmitting) return warn('正在提交中，请稍候...')
    if (!fields.length) return warn('请先点击编辑按钮')
    if (!fields.some(isChanged)) return warn('请编辑新内容再提交')
    isSubmitting = true
    const wasLoaded = answers.isLoaded()
    const isLoaded = wasLoaded || (await answers.load())
    if (isLoaded && !wasLoaded) fill()
    const sent = fields.map(({ key, element }) => ({ key, value: readField(element) }))
    const answer = isLoaded ? await answers.submit(id, sent) : undefined
    isSubmitting = false
    if (answer?.status !== 200) return Notify.create({ type: 'negative', message: '提交失败' })
    Notify.create({ type: 'positive', message: '提交成功' })
    fields.forEach((field, n) => (field.known = sent[n]!.value))
    answers.drafts.delete(id)
    if (!fields.some(isChanged)) close() // else something was typed meanwhile
  }

  button.addEventListener('click', () => (isEditing ? void submit() : edit()))
  wrapper.addEventListener('input', ({ target }) => {
    if ((target as Element).matches(CELL_INPUT)) fitRow((target as Element).parentElement!.parentElement!)
  })
  const draft = answers.drafts.get(id)
  if (draft) {
    edit()
    draft.allowReload()
    answers.drafts.delete(id)
    for (const [n, value] of draft.values) {
      const field = fields[n]
      if (!field) continue
      writeField(field.element, value)
      field.known = undefined
    }
  }
  return {
    fill,
    /** What isn't handed in yet stands in the table again when the article is opened anew. */
    leave() {
      if (!isEditing) return
      const values = new Map(
        fields.flatMap((field, n) => (isChanged(field) ? [[n, readField(field.element)]] : [])),
      )
      if (values.size) answers.drafts.set(id, { values, allowReload })
      else allowReload()
    },
  }
}

/** The work orders of a text. */
export function useTicketTables(tickets: Ticket[], answers: SavedAnswers) {
  const opened = tickets.map(ticket => openTicket(ticket, answers))
  return {
    fetchAndFillTicketData: () => opened.forEach(({ fill }) => fill()),
    leave: () => opened.forEach(({ leave }) => leave()),
  }
}
