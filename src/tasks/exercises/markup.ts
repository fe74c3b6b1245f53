/** How the text of books marks what can be answered. */
export const CHOICE = '[data-fill-type="choice"], .ebook-choice-scope'
export const BLANK = '[data-scope="fill"]'
export const PARAGRAPH = '[data-fill-id]'
export const TICKET = '[data-ebook-type="ticket"]'
export const CELL_INPUT = '.ticket-cell-input'

/** The name under which an answer is saved. */
export const getKey = ({ dataset, id }: HTMLElement) => dataset.fieldId || id

export const isChoiceScope = (element?: Element | null) => element?.matches(CHOICE) ?? false

export const listMatches = (root: ParentNode, selector: string) => [
  ...root.querySelectorAll<HTMLElement>(selector),
]
