/** "" leaves a list in the server's order. */
export type SortOrder = '' | 'asc' | 'desc'

/** "2" comes before "10", and "a7" equals "A7". */
const { compare } = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' })

/** A list of people by school number; those without one come last in both orders. */
export function sortBySchoolNo<Person extends object>(
  people: Person[],
  order: SortOrder = 'asc',
  field: keyof Person | 'studentSchoolNo' = 'studentSchoolNo',
) {
  if (!order || !Array.isArray(people)) return people
  const direction = order === 'desc' ? -1 : 1
  const read = (person: Person) => String(person[field as keyof Person] ?? '').trim()
  return [...people].sort((a, b) => {
    const [first, second] = [read(a), read(b)]
    if (!first || !second) return Number(!first) - Number(!second)
    return direction * compare(first, second)
  })
}
