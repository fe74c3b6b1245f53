import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { queryText } from '../web/queryText'

/**
 * The query for a screen that is opened from `route`. Whoever works there as a book's assistant stays one: without this
 * mark the next screen would take them for its teacher or for a student.
 */
export const withFrom = (route: { query: LocationQuery }, query: LocationQueryRaw = {}): LocationQueryRaw =>
  queryText(route.query.from) === 'assistant' ? { ...query, from: 'assistant' } : query
