import { readTex } from '@/ui/formulaText'
import { FORMULA, type Passage } from './passage'
import { readDrawn } from './readDrawn'

/** Where a passage was once. `start` and `end` are NaN when the elements that they were counted in are gone. */
export interface FormerPlace extends Passage {
  /** Where the element begins in which `start` was counted. */
  countedFrom: number
  endCountedFrom: number
}

/** Lengths of typeset formulas are guessed: by so much they may be wrong. */
const CHANCE = 8

type Place = Pick<Passage, 'start' | 'end'>

/** Length of a formula's text as TeX, and typeset. One of them is exact. */
function measureFormula(formula: Element): [asTex: number, typeset: number] {
  const { textContent } = formula
  const tex = readTex(formula)
  if (tex) return [tex.length + String.raw`\(\)`.length, textContent.length]
  return [textContent.length, readDrawn(textContent).length]
}

const isFormula = ({ node }: Passage['parts'][number]) => !(node instanceof Text) && node.matches(FORMULA)

/** How far from its beginning a passage was marked: with all formulas typeset, as a rule, or all still TeX. */
function getDistance({ parts, countedFrom, start }: FormerPlace, at: number) {
  let [asTex, asTypeset] = [at, at]
  for (const part of parts) {
    if (part.start < countedFrom || part.end > at || !isFormula(part)) continue
    const [tex, typeset] = measureFormula(part.node as Element)
    asTex += tex - (part.end - part.start)
    asTypeset += typeset - (part.end - part.start)
  }
  const distance = Math.abs(asTypeset - (start || 0))
  // lengths as TeX are exact: nearly right says nothing, and right may be chance
  return asTex === (start || 0) ? Math.min(distance, CHANCE) : distance
}

/** Formulas are marked as a whole: the same letters within the TeX of one mean nothing. */
const partsNoFormula = ({ parts }: FormerPlace, { start, end }: Place) =>
  !parts.some(part => [start, end].some(edge => edge > part.start && edge < part.end && isFormula(part)))

function findEqual(former: FormerPlace, words: string) {
  const { text } = former
  const places: Place[] = []
  for (let at = text.indexOf(words); at >= 0; at = text.indexOf(words, at + 1))
    places.push({ start: at, end: at + words.length })
  return places.filter(place => partsNoFormula(former, place))
}

/** How many characters at the end of `left` are the beginning of `right`. */
function countShared(left: string, right: string) {
  let count = Math.min(left.length, right.length)
  while (!left.endsWith(right.slice(0, count))) count--
  return count
}

/** What a formula is known by: its names, units and digits as they are written and, as an index belongs to its name, drawn. */
function describeFormula({ node }: Passage['parts'][number]) {
  const tex = readTex(node as Element) ?? node.textContent
  const drawn = readDrawn(tex)
  const written = tex.replace(/\\ce\b/g, '$&2') // isotopes are drawn with an unseen 2
  return { drawn, names: `${written} ${drawn.normalize('NFKC')} ` }
}

/** Letters and digits, without the look that formulas give them, in whichever order. */
const listSigns = (drawn: string) => (drawn.normalize('NFKC').match(/[\p{L}\d]/gu) ?? []).sort().join('')

/**
 * Formulas within the words read "\(x^2\)" before they are typeset, and "𝑥2" afterwards. So only what stands around them
 * is compared, and the places that have most of it are taken.
 */
function findAroundFormulas({ parts, text }: FormerPlace, words: string) {
  const formulas = parts.filter(isFormula)
  const described = formulas.map(describeFormula)
  const readAfter = (n: number) => text.slice(formulas[n]?.end ?? 0, formulas[n + 1]?.start)
  const places: (Place & { known: number; isSame: boolean })[] = []
  for (let first = 0; first < formulas.length; first++) {
    const before = countShared(readAfter(first - 1), words)
    let known = before
    let unknown = ''
    let rest = words.slice(before)
    let [drawn, names] = ['', '']
    const canRead = (read: string) =>
      (read.match(/\p{Script=Han}+|[a-z]+|\d/giu) ?? []).every(name => names.includes(name))
    for (let last = first; last < formulas.length; last++) {
      drawn += described[last]!.drawn
      names += described[last]!.names
      const following = readAfter(last)
      const after = countShared(rest, following)
      const read = rest.slice(0, rest.length - after)
      if (canRead(read))
        places.push({
          start: formulas[first]!.start - before,
          end: formulas[last]!.end + after,
          known: known + after,
          isSame: listSigns(drawn) === listSigns(unknown + read),
        })
      const at = following ? rest.indexOf(following, 1) : 0 // a formula reads like something
      if (at < 0 || !canRead(rest.slice(0, at))) break
      unknown += rest.slice(0, at)
      known += following.length
      rest = rest.slice(at + following.length)
    }
  }
  const same = places.filter(({ isSame }) => isSame)
  const likely = same.length ? same : places
  const most = Math.max(...likely.map(({ known }) => known))
  return likely.filter(({ known }) => known === most)
}

/** The stored place itself, whatever stands there now. Readers mark formulas that are typeset. */
function findStoredPlace({ parts, countedFrom, endCountedFrom, start, end }: FormerPlace): Place[] {
  if (!(start < end)) return []
  const locate = (counted: number, from: number) => {
    let at = counted
    for (const part of parts)
      if (part.start >= from && part.start < at && isFormula(part))
        at += part.end - part.start - measureFormula(part.node as Element)[1]
    return at
  }
  return [{ start: locate(start, countedFrom), end: locate(end, endCountedFrom) }]
}

/** The author has changed some of the words: they reach from what is left of their beginning to what is left of their end. */
function findChanged(former: FormerPlace, words: string): Place[] {
  const { text } = former
  const stored = findStoredPlace(former)
  if (stored.some(({ start, end }) => text[start] === words[0] && text[end - 1] === words.at(-1)))
    return stored

  const countLeft = (take: (count: number) => string) => {
    let count = 0
    while (count < words.length && text.includes(take(count + 1))) count++
    return count
  }
  const before = countLeft(count => words.slice(0, count))
  const after = countLeft(count => words.slice(-count))
  // fewer than three letters are the same by chance
  if (before + after <= words.length / 2 || Math.max(before, after) < 3) return []

  const starts = before ? findEqual(former, words.slice(0, before)).map(({ start }) => start) : []
  const ends = after ? findEqual(former, words.slice(-after)).map(({ end }) => end) : []
  const places = starts
    .flatMap(start => ends.map(end => ({ start, end })))
    .filter(({ start, end }) => end - start >= Math.max(before, after) && end - start <= words.length * 2)
  if (places.length > 0) return places
  return [
    ...starts.map(start => ({ start, end: start + words.length })),
    ...ends.map(end => ({ start: end - words.length, end })),
  ]
}

/** Where the words of a passage stand now, or else what has taken their place. */
export function findWords(formerPlaces: FormerPlace[], words: string): Passage | undefined {
  const ways = words ? [findEqual, findAroundFormulas, findChanged, findStoredPlace] : []
  for (const find of ways) {
    const found = formerPlaces.flatMap(former =>
      find(former, words).map(place => ({ ...former, ...place, distance: getDistance(former, place.start) })),
    )
    if (found.length > 0) return found.reduce((a, b) => (b.distance < a.distance ? b : a))
  }
}
