import type { TextPart } from '@/service/book/textPart'

/** What students write into the text, and the buttons beside it. Choices are text that can be read and marked. */
const ANSWERS =
  '[data-scope="fill"], [data-ebook-type="ticket"] [data-field-id]:not(.ebook-choice-scope):not([data-fill-type="choice"])'

/** Blanks, choices and work orders, which are answered in the text itself. */
export const exercises: TextPart = {
  elements: `${ANSWERS}, .ticket-button-container, .fill-view-btn`,
  load: () => import('./exercises/useExercises'),
}
