import { createAnswerForm, listTicketFields } from './answerForm'
import { bindChoiceScope, lockChoiceScopes, unlockChoiceScopes } from './choices'
import { fillFields, findValue, isChanged, readField, showText, type Form } from './fields'
import { isChoiceScope, listMatches, TICKET } from './markup'
import { listParagraphs } from './paragraphs'

const LOCK = 'ebook-choice-scope--student-detail-pending'

function listFields(root: HTMLElement) {
  const wrapper = root.querySelector<HTMLElement>('.ticket-wrapper')
  const marker = wrapper?.querySelector<HTMLElement>(TICKET)
  if (wrapper && marker) return listTicketFields({ wrapper, marker })
  return { fields: listParagraphs(root).flatMap(({ fields }) => fields), cells: [] }
}

/** Writes an exercise into `root` with the answers that one student has stored. They can be corrected. */
export function showStudentAnswers(
  root: HTMLElement,
  content: HTMLElement,
  stored: Form,
  onChange: () => void,
) {
  root.replaceChildren(content.cloneNode(true))
  unlockChoiceScopes(root)
  lockChoiceScopes(root, LOCK)
  const { fields, cells } = listFields(root)
  const form = createAnswerForm(root, fields, cells, LOCK)
  fillFields(fields, ({ key, element }) => {
    const value = findValue(stored, key)
    const isKept = !value && cells.length > 0 && !isChoiceScope(element) // the cell stays as the book has it
    return { saved: isKept ? undefined : value }
  })
  // older books have answers in the title
  for (const cell of listMatches(root, '.table-title :is(th, td)[id]:not([data-field-id])')) {
    const value = findValue(stored, cell.id)
    if (value) showText(cell, value)
  }
  bindChoiceScope(root, { onChoiceChange: onChange })

  return {
    edit: form.edit,
    close: form.close,
    hasFields: fields.length > 0,
    isChanged: () => fields.some(isChanged),
    /** Whether the student has given another answer by now where this one was corrected. */
    isOvertaken: (latest = stored) =>
      fields.some(field => {
        const known = [findValue(stored, field.key), readField(field.element)] // an earlier try may have arrived
        return isChanged(field) && !known.includes(findValue(latest, field.key))
      }),
    /**
     * The corrections, and all else as the student has it by now. Of fields with the same key the one that was changed
     * counts.
     */
    read(latest = stored): Form {
      const values = new Map<string, string>()
      for (const field of fields) {
        const { key, element } = field
        if (isChanged(field)) values.set(key, readField(element))
        else if (!values.has(key)) values.set(key, findValue(latest, key) ?? readField(element))
      }
      const others = latest.filter(({ key }) => !values.has(key))
      return [...Array.from(values, ([key, value]) => ({ key, value })), ...others]
    },
  }
}
