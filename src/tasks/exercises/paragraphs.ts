/*
 * Finds the paragraphs of a text whose blanks and choices are answered in place, and links them to
 * the user's saved answers for the article. `initFills` makes them usable and passes what is typed
 * to `answers.write`; `fetchAndFillData` shows what is saved or still unsent. Both work on the
 * same `fields`, whose `known` values tell a change from what was there before.
 */
import { openBlank } from './blanks'
import { unlockChoiceScopes } from './choices'
import { fillFields, toField, type Field } from './fields'
import { BLANK, CHOICE, getKey, isChoiceScope, listMatches, PARAGRAPH, TICKET } from './markup'
import type { SavedAnswers } from './savedAnswers'

const WRAPPED_TITLE = '.ticket-wrapper .table-title'
const OF_WORK_ORDER = `${TICKET}, [data-ticket-id], ${WRAPPED_TITLE}`

/** Text with blanks and choices that save themselves. */
interface Paragraph {
  id: number
  element: HTMLElement
  fields: Field[]
}

export function listParagraphs(text: HTMLElement) {
  const isFree = (element: HTMLElement) => !element.closest(OF_WORK_ORDER)
  return listMatches(text, PARAGRAPH).flatMap((element): Paragraph | [] => {
    // Answers are filed under this number, so an id that is missing, zero or not a number rules
    // the paragraph out.
    const id = Number(element.dataset.fillId)
    if (!id || !isFree(element)) return []
    const own = listMatches(element, `${BLANK}, ${CHOICE}, [data-field-id]`).filter(isFree)
    const isExercise = own.some(one => one.matches(`${BLANK}, ${CHOICE}`))
    // Drafts on the device name a field by its position in this list, so another order or
    // selection would put earlier drafts into the wrong fields.
    return isExercise ? { id, element, fields: own.filter(getKey).map(toField) } : []
  })
}

/** The paragraphs of a text that are answered in place. */
export function useFillParagraphs(text: HTMLElement, answers: SavedAnswers) {
  const paragraphs = listParagraphs(text).map(one => ({
    ...one,
    draft: answers.openDraft(one.id, one.fields),
  }))

  function save(target: Element) {
    for (const { id, element, fields, draft } of paragraphs)
      if (element.contains(target)) answers.write(id, fields, draft)
  }
  return {
    hasAny: paragraphs.length > 0,
    initFills() {
      for (const { element, fields } of paragraphs) {
        unlockChoiceScopes(element)
        for (const field of fields)
          if (field.element.matches(BLANK) && !isChoiceScope(field.element)) openBlank(field.element)
        element.addEventListener('input', ({ target }) => save(target as Element))
      }
    },
    fetchAndFillData() {
      for (const { id, fields, draft } of paragraphs) {
        fillFields(fields, ({ key }) => ({
          saved: answers.findSaved(id, key),
          unsent: answers.findUnsent(id, key),
        }))
        // Comes after `fillFields`, as `restore` compares the draft with the `known` values set
        // there.
        if (draft.restore()) answers.write(id, fields, draft)
      }
    },
  }
}
