/** Sorts records by a numeric field. */
export const compareByKey =
  <Key extends string>(key: Key, isAscending = true) =>
  (a: Record<Key, number>, b: Record<Key, number>) =>
    isAscending ? a[key] - b[key] : b[key] - a[key]
