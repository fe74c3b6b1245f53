import * as chemistry from './chemistry.ts'
import * as music from './music.ts'
import { plane } from './plane.ts'
import * as plots from './plots.ts'
import * as structures from './structures.ts'

/** The kinds of figures that an article's "![caption](kind: …)" may name; each says how it is written. */
const kinds: Record<string, (spec: string) => string> = {
  ...structures,
  ...chemistry,
  ...music,
  ...plots,
  plane,
}

export function drawFigure(text: string) {
  const [, kind = '', spec = ''] = /^(\w+):? ?(.*)$/s.exec(text) ?? []
  return Object.hasOwn(kinds, kind) ? kinds[kind]!(spec) : undefined
}
