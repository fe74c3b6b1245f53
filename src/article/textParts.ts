import { areaPorts } from '@/service/areaPorts'
import type { ArticlePlace, TextPart, TextStages } from '@/service/book/textPart'

/** Selects what stands in the text without being text. */
export const selectTextParts = () => areaPorts.textParts.map(({ elements }) => elements).join() || ':not(*)'

let composables: Awaited<ReturnType<TextPart['load']>>['default'][] = []

/** To be awaited before the first article is shown. */
export async function loadTextParts() {
  const modules = await Promise.all(areaPorts.textParts.map(({ load }) => load()))
  composables = modules.map(module => module.default)
}

/** Tells the parts what happens to the text, one after another. One that fails doesn't keep the text from the others. */
export function useTextParts(place: ArticlePlace): TextStages {
  const parts = composables.map(use => use(place))
  function tell(report: (part: Partial<TextStages>) => void) {
    for (const part of parts) {
      try {
        report(part)
      } catch (error) {
        reportError(error)
      }
    }
  }
  return {
    onLeave: () => tell(part => part.onLeave?.()),
    onRequest: () => tell(part => part.onRequest?.()),
    onText: (text, visit) => tell(part => part.onText?.(text, visit)),
    onReady: article => tell(part => part.onReady?.(article)),
  }
}
