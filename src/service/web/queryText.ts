import type { LocationQueryValue } from 'vue-router'

/** One value of a route's query as text. A key that stands there twice arrives as a list: the first one counts. */
export const queryText = (value: LocationQueryValue | LocationQueryValue[] | undefined) =>
  (Array.isArray(value) ? value[0] : value) ?? ''
