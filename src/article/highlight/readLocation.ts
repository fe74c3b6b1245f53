import type { HighlightSource } from '@/service/api/articles'
import { parseJson } from '@/service/web/parseJson'

/** Where a stored note, underline or report lies in the text. Old ones may hold anything. */
export const readLocation = (location?: HighlightSource | string): Partial<HighlightSource> =>
  typeof location === 'string' ? parseJson(location, {}) : (location ?? {})
