import type { MindMapDocument } from './mindMapDocument'

/** What the engine notes for itself, and how the reader looks at the map. */
const PASSING = new Set(['uid', 'isActive', 'needUpdate', 'inserting', 'smmVersion'])

/** Fields in one order, without those that say nothing: each program writes them as it likes. */
function keepContent(name: string, value: unknown) {
  const saysNothing = value === '' || value === null || (name === 'expand' && value === true)
  if (PASSING.has(name) || saysNothing || (Array.isArray(value) && !value.length)) return undefined
  if (typeof value !== 'object' || Array.isArray(value)) return value
  return Object.fromEntries(Object.entries(value).sort(([one], [other]) => (one < other ? -1 : 1)))
}

/** A short text that stands for a long one. */
export function markText(text: string) {
  let [low, high] = [0x811c9dc5, 0x9e3779b9]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    low = Math.imul(low ^ code, 0x01000193)
    high = Math.imul(high ^ code, 0x85ebca6b) ^ (low >>> 15)
  }
  return [text.length, low >>> 0, high >>> 0].join(' ')
}

/** The same for maps that show the same. */
export const markMap = ({ root, theme, layout }: MindMapDocument) =>
  markText(JSON.stringify({ root, theme, layout }, keepContent))
