/*
 * Turns each work order of a text into a form that is either read or edited, switched by its one
 * button. Stored answers come in through fill(), which spares unsent words; submit() loads them
 * afresh, settles conflicts, sends all the fields and notes what was sent as saved. These steps
 * share isEditing, isSubmitting and the draft on the device.
 */
import { Notify } from 'quasar'
import { askWhichVersion } from '@/service/forms/askWhichVersion'
import { takeReason } from '@/service/http/failures'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { createAnswerForm, listTicketFields } from './answerForm'
import { fillFields, isChanged, noteSaved, noteSent, readField, writeField, type Field } from './fields'
import { isChoiceScope } from './markup'
import type { SavedAnswers } from './savedAnswers'
import type { Ticket } from './wrapTickets'

const warn = (message: string) => Notify.create({ type: 'warning', message })

/** Lets a student fill in a work order and hand it in. */
function openTicket(ticket: Ticket, answers: SavedAnswers) {
  const { id, wrapper, button } = ticket
  const { cells, fields } = listTicketFields(ticket)
  const form = createAnswerForm(wrapper, fields, cells)
  let isEditing = false
  let isSubmitting = false
  let allowReload = () => {}
  const onDevice = answers.openDraft(id, fields)

  function edit() {
    isEditing = true
    // Holds back network reloads while editing and keeps the function that lifts this. A second
    // edit() without close() would overwrite that function, so both callers check isEditing first.
    allowReload = suppressNetworkReload(() => true)
    button.textContent = '提交'
    button.classList.add('is-submit')
    form.edit()
  }
  function close() {
    isEditing = false
    allowReload()
    button.textContent = '编辑'
    button.classList.remove('is-submit')
    form.close()
  }

  /** Without one the cell stays as the book has it. */
  function findSaved({ key, element }: Field) {
    const saved = answers.findSaved(id, key)
    // An empty stored text counts as none for a typed field, but remains an answer for a choice
    // scope.
    return saved || isChoiceScope(element) ? saved : undefined
  }
  function fill() {
    const hadChanges = isEditing && fields.some(isChanged)
    fillFields(fields, field => {
      // Changed words stay unsent while they differ from the stored answer: B typed over a stored
      // A stays, but once B itself comes back as stored, it is taken as saved.
      const [value, saved] = [readField(field.element), findSaved(field)]
      return isEditing && isChanged(field) && value !== saved ? { unsent: { ...field, value } } : { saved }
    })
    if (onDevice.restore(true) && !isEditing) edit()
    if (hadChanges && !fields.some(isChanged)) close() // an earlier try has arrived
    else if (isEditing) form.fit()
    if (hadChanges) onDevice.keep() // now it is known over what
  }

  /** False when the user would rather have what was handed in elsewhere since they typed here, or has to think about it. */
  async function isToReplaceNewer() {
    const newer = fields.filter(field => {
      // Only a stored answer that is new to this page raises the question. With A known and B
      // typed, a stored C does; A, B or no stored answer do not.
      const mine = [field.known, field.sent, readField(field.element), undefined]
      return isChanged(field) && !mine.includes(findSaved(field))
    })
    const choice = newer.length ? await askWhichVersion('工单') : 'own'
    if (choice === 'stored')
      for (const field of newer) {
        writeField(field.element, findSaved(field)!)
        noteSaved(field, readField(field.element))
      }
    return choice === 'own'
  }
  async function submit() {
    if (isSubmitting) return warn('正在提交中，请稍候...')
    if (!fields.length) return warn('请先点击编辑按钮')
    if (!fields.some(isChanged)) return warn('请编辑新内容再提交')
    isSubmitting = true
    const failure = await answers.load() // all of it goes out, also what another device has handed in since
    if (!(await isToReplaceNewer())) {
      isSubmitting = false
      onDevice.keep()
      return fields.some(isChanged) ? form.fit() : close()
    }
    // A snapshot in the order of the fields, so that sent[n] still belongs to field n after the
    // wait. If B goes out and the student types C meanwhile, B is noted as saved and C remains a
    // change, which keeps the form open.
    const sent = fields.map(({ key, element }) => ({ key, value: readField(element) }))
    for (const field of fields)
      if (isChanged(field)) noteSent(field, readField(field.element), findSaved(field))
    onDevice.keep()
    const answer = answers.isLoaded() ? await answers.submit(id, sent) : undefined
    isSubmitting = false
    if (answer?.status !== 200) {
      const reason = answers.isLoaded() ? takeReason(answer, '') : failure
      return Notify.create({ type: 'negative', message: reason ? `提交失败：${reason}` : '提交失败' })
    }
    Notify.create({ type: 'positive', message: '提交成功' })
    fields.forEach((field, n) => noteSaved(field, sent[n]!.value))
    onDevice.keep()
    if (!fields.some(isChanged)) close() // else something was typed meanwhile
  }

  button.addEventListener('click', () => (isEditing ? void submit() : edit()))
  wrapper.addEventListener('input', onDevice.keep)
  // Wrapped, because edit() replaces allowReload; passing the variable itself would hand over the
  // empty function it starts with.
  return { fill, leave: () => allowReload() }
}

/** The work orders of a text. */
export function useTicketTables(tickets: Ticket[], answers: SavedAnswers) {
  const opened = tickets.map(ticket => openTicket(ticket, answers))
  return {
    fetchAndFillTicketData: () => opened.forEach(({ fill }) => fill()),
    leave: () => opened.forEach(({ leave }) => leave()),
  }
}
