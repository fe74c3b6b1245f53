import type { TicketForm } from '@/service/api/tasks'
import { readFormula } from '@/ui/formulaText'
import { applyChoiceValue, readChoiceValue } from './choices'
import { CELL_INPUT, getKey, isChoiceScope } from './markup'

export type Form = TicketForm['form']

/** A blank, a choice or a cell of a work order. */
export interface Field {
  key: string
  element: HTMLElement
  /** The answer that the platform had when one last looked, or what the book says there. */
  known: string
  /** What it was told since. It may have that, even if its answer got lost. */
  sent?: string
}

/** Formulas and pictures can't be typed: a cell that held some gets them back when its text is the book's again. */
const RICH = '.math-tex, img, svg, video, audio, iframe'
const originals = new WeakMap<HTMLElement, { text: string; nodes: Node[] }>()

/** With its line breaks, which browsers write as elements. */
function readLines(parent: Node): string {
  let text = ''
  for (const node of parent.childNodes) {
    if (node instanceof Text) text += node.data
    else if (node.nodeName === 'BR') text += '\n'
    else if (node instanceof Element) {
      if (/^(DIV|P)$/.test(node.nodeName) && text && !text.endsWith('\n')) text += '\n'
      text += node.matches('.math-tex') ? readFormula(node) : readLines(node)
    }
  }
  return text
}

const findCellInput = (element: HTMLElement) =>
  element.matches('textarea')
    ? (element as HTMLTextAreaElement)
    : element.querySelector<HTMLTextAreaElement>(CELL_INPUT)

export function readField(element: HTMLElement) {
  if (isChoiceScope(element)) return readChoiceValue(element)
  const text = findCellInput(element)?.value ?? readLines(element)
  return text.replaceAll('\u00a0', ' ').trim()
}

/** To call before other content takes the place of a cell's own. */
export function noteOriginal(element: HTMLElement) {
  if (originals.has(element) || !element.querySelector(RICH)) return
  originals.set(element, { text: readField(element), nodes: [...element.childNodes] })
}

/** Shows an answer as plain text, or what the book had there if that says the same. */
export function showText(element: HTMLElement, text: string) {
  noteOriginal(element)
  const original = originals.get(element)
  if (original?.text === text) return element.replaceChildren(...original.nodes)
  element.classList.add('is-answer') // keeps its line breaks
  element.textContent = text
}

export function writeField(element: HTMLElement, value: string) {
  const input = findCellInput(element)
  if (isChoiceScope(element)) applyChoiceValue(element, value)
  else if (input) input.value = value
  else showText(element, value)
}

export function toField(element: HTMLElement): Field {
  element.dataset.fieldId ||= element.id
  return { key: getKey(element), element, known: readField(element) }
}

export const isChanged = ({ element, known, sent }: Field) =>
  sent !== undefined || readField(element) !== known

/** To call before an answer is sent, with what the platform has. */
export const noteSent = (field: Field, sent: string | undefined, saved = field.known) =>
  Object.assign(field, { known: saved, sent })
export const noteSaved = (field: Field, saved: string) => noteSent(field, undefined, saved)

export const findValue = (form: Form | undefined, key: string) =>
  form?.find(entry => entry.key === key)?.value ?? undefined

/** What was written and isn't saved yet, with what its field knows. */
export type Unsent = { value: string } & Pick<Field, 'known' | 'sent'>

/** Shows the answers that are known by now. What was typed meanwhile stays. */
export function fillFields(
  fields: Field[],
  findAnswer: (field: Field) => { saved?: string; unsent?: Unsent },
) {
  for (const field of fields) {
    const { element } = field
    const { saved, unsent } = findAnswer(field)
    const shown = readField(element)
    const value = unsent?.value ?? saved
    if (value !== undefined && value !== shown) writeField(element, value)
    if (unsent) noteSent(field, unsent.sent, saved ?? unsent.known)
    else noteSaved(field, readField(element))
  }
}
