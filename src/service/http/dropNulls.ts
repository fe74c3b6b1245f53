/**
 * Leaves out what a record holds as null, so that a field that is null and one that is missing are the same to everybody.
 * In lists each entry keeps its place.
 */
export function dropNulls<T>(value: T): T {
  if (Array.isArray(value)) value.forEach(dropNulls)
  else if (value && typeof value === 'object') {
    const record = value as Record<string, unknown>
    for (const name of Object.keys(record))
      if (record[name] === null) record[name] = undefined // much faster than `delete`
      else dropNulls(record[name])
  }
  return value
}
