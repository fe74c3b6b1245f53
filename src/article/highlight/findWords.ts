import type { Passage } from './passage'

type Find = (region: Passage, words: string) => Pick<Passage, 'start' | 'end'> | undefined

const findWhereStored: Find = ({ text, start, end }, words) =>
  words && text.slice(start, end) === words ? { start, end } : undefined

const findNearest: Find = ({ text, start }, words) => {
  if (!words) return
  const [before, after] = [text.lastIndexOf(words, start || 0), text.indexOf(words, start || 0)]
  const isBefore = before >= 0 && (after < 0 || start - before < after - start)
  const found = isBefore ? before : after
  return found < 0 ? undefined : { start: found, end: found + words.length }
}

/** How many characters at the end of `left` are the beginning of `right`. */
function countShared(left: string, right: string) {
  let count = Math.min(left.length, right.length)
  while (!left.endsWith(right.slice(0, count))) count--
  return count
}

/**
 * A formula reads "\\(x^2\\)" before it is typeset and "𝑥2" afterwards. So only the words around formulas are compared,
 * and the place that has most of them is taken.
 */
const findAroundFormulas: Find = ({ parts, text, start }, words) => {
  const formulas = parts.filter(({ node }) => !(node instanceof Text))
  const readAfter = (n: number) => text.slice(formulas[n]?.end ?? 0, formulas[n + 1]?.start)
  const found = formulas.flatMap((first, n) => {
    const before = countShared(readAfter(n - 1), words)
    const places = []
    let known = before
    let rest = words.slice(before)
    for (let last = n; last < formulas.length; last++) {
      const following = readAfter(last)
      const after = countShared(rest, following)
      places.push({ start: first.start - before, end: formulas[last]!.end + after, known: known + after })
      const at = rest.indexOf(following)
      if (at < 0) break
      known += following.length
      rest = rest.slice(at + following.length)
    }
    return places
  })
  const getDistance = (place: { start: number }) => Math.abs(place.start - (start || 0))
  return found.sort((a, b) => b.known - a.known || getDistance(a) - getDistance(b))[0]
}

const findStoredPlace: Find = ({ start, end }) => (start < end ? { start, end } : undefined)

/** Ways to find a passage whose place is stored, the surest first. `start` and `end` are NaN for places that are gone. */
export const waysToFind = [findWhereStored, findNearest, findAroundFormulas, findStoredPlace]
