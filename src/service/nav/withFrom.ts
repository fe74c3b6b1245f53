import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { readViewer } from '../book/useViewer'

/**
 * The query for a screen that is opened from `route`. Whoever works there as a book's assistant stays one: without this
 * mark the next screen would take them for its teacher or for a student.
 */
export const withFrom = (route: { query: LocationQuery }, query: LocationQueryRaw = {}): LocationQueryRaw =>
  readViewer(route).isAssistant ? { ...query, from: 'assistant' } : query
