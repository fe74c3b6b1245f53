import type { TextPart } from '@/service/book/textPart'

/** Cards of tasks and resources, and the papers that are answered below them. */
export const textCards: TextPart = {
  elements: '.card-mount-point, .answer-card-container',
  load: () => import('./textCards/useTextCards'),
}
