import type { HighlightSource } from '@/service/api/articles'
import { HIGHLIGHT_COLORS } from '@/service/tables/highlights'
import type { HighlightEngine, Mark } from './engine'
import { getSelectedParts, readSelection, readWords } from './passage'

/** Characters of the longest underline. */
const LONGEST = 300

export type LineResult =
  /** The selection lies within this underline. Nothing was drawn. */
  | { largeLine: HighlightSource }
  | { error: string }
  /** The new underline took in `removeLines`, and the look of the first of them. */
  | {
      createLine: HighlightSource
      text: string
      removeLines: HighlightSource[]
      color: string
      lineType: string
    }

const isLine = ({ source }: Mark) => source.extra === 'line'

/** Underlines what is selected. Underlines that it overlaps become one with it; those that only touch it stay. */
export function drawLine(engine: HighlightEngine, wantedType: string, range: Range): LineResult | undefined {
  const readMarks = (selection: Range) => {
    const passage = readSelection(selection, engine.root)
    return passage ? getSelectedParts(passage).map(({ node }) => engine.getMarks(node).filter(isLine)) : []
  }

  const selected = readMarks(range)
  const around = selected[0]?.find(mark => selected.at(-1)!.includes(mark))
  if (around) return { largeLine: around.source }

  const whole = range.cloneRange()
  const lines = new Set(selected.flat())
  // it also comes to those that are added meanwhile: of old, underlines may overlap
  for (const { source } of lines) {
    const pieces = engine.getDoms(source.id)
    const [first, last] = [pieces[0]!, pieces.at(-1)!]
    if (whole.comparePoint(first, 0) < 0) whole.setStartBefore(first)
    if (whole.comparePoint(last, last.childNodes.length) > 0) whole.setEndAfter(last)
    for (const line of readMarks(whole).flat()) lines.add(line)
  }

  const passage = readSelection(whole, engine.root)
  if (!passage) return
  if (readWords(passage, 'as drawn').length > LONGEST) return { error: '合并后的划线文字不能超过300字' }
  const text = readWords(passage, 'as TeX') // before its nodes are parted
  const joined = [...lines]
  const [color = HIGHLIGHT_COLORS[0]!.classVal, lineType = wantedType] = joined[0]?.classes ?? []
  const createLine = engine.fromRange(whole, [color, lineType], 'line')!
  const removeLines = joined.map(({ source }) => source)
  engine.remove(...removeLines.map(({ id }) => id))
  return { createLine, text, removeLines, color, lineType }
}
