import type { EngineNode } from 'simple-mind-map'
import contents, { type Group, type Line } from 'simple-mind-map/src/core/render/node/nodeCreateContents.js'

/** Of the engine's lines, in letters. */
const LINE_HEIGHT = 1.2
const ANCHORS: Record<string, string> = { center: 'middle', right: 'end' }

/** The words of a drawn line, in lines that have room. Undefined where some of them, such as double blanks, don't show. */
function breakLine({ node }: Line, words: string, roomPx: number) {
  if (node.getNumberOfChars() !== words.length) return undefined
  const lines: string[] = []
  let [start, end] = [0, 0]
  for (const letter of words) {
    if (end > start && node.getSubStringLength(start, end + letter.length - start) > roomPx) {
      lines.push(words.slice(start, end))
      start = end
    }
    end += letter.length
  }
  return [...lines, words.slice(start)]
}

/** Moves the lines together. By itself the group would be laid out again for each of them, as often as it moves. */
function keepPlace(group: Group, lines: Line[], place: Record<'x' | 'y', number>) {
  for (const axis of ['x', 'y'] as const) {
    group[axis] = to => {
      for (const line of lines) line.attr(axis, Number(line.attr(axis)) + to - place[axis])
      place[axis] = to
      return group
    }
  }
}

/**
 * Draws plain texts as the engine does, but in the line height that the reader has chosen, and many times faster: the
 * engine lays out each text anew for every letter of it.
 */
export function drawTexts() {
  const { createTextNode } = contents
  contents.createTextNode = function (this: EngineNode, given) {
    const text = String((typeof given === 'string' ? given : this.getData('text')) ?? '').replace(/\n$/, '')
    if (this.getData('richText') || !text) return createTextNode.call(this, given)
    delete this.getData().needUpdate
    delete this.getData().resetRichText

    const roomPx = this.mindMap.opt.textAutoWrapWidth
    const fontSize = Number(this.getStyle('fontSize', false))
    const lineHeight = Number(this.getStyle('lineHeight', false)) || LINE_HEIGHT
    const anchor = ANCHORS[String(this.getStyle('textAlign', false))] ?? 'start'
    const group = this.mindMap.svg.group() // only what is in the page can be measured
    const draw = (words: string) => {
      const line = group
        .plain(words || '\ufeff')
        .addClass('smm-text-node-wrap')
        .attr('text-anchor', anchor)
      this.style.text(line)
      return line
    }
    const measure = (lines: Line[]) => lines.map(({ node }) => node.getBBox())

    let words = text.split('\n')
    let lines = words.map(draw)
    let boxes = measure(lines)
    if (boxes.some(({ width }) => width > roomPx)) {
      const broken = lines.map((line, index) =>
        boxes[index]!.width > roomPx ? breakLine(line, words[index]!, roomPx) : [words[index]!],
      )
      group.clear()
      if (broken.includes(undefined)) {
        group.remove()
        return createTextNode.call(this, given)
      }
      words = broken.flatMap(some => some!)
      lines = words.map(draw)
      boxes = measure(lines)
    }
    const firstTop = ((LINE_HEIGHT - 1) * fontSize) / 2
    lines.forEach((line, index) => line.attr('y', firstTop + fontSize * lineHeight * index - boxes[index]!.y))
    keepPlace(group, lines, { x: Math.min(...boxes.map(({ x }) => x)), y: firstTop })
    group.remove()
    const width = Math.min(Math.ceil(Math.max(...boxes.map(box => box.width))), roomPx)
    const height = Math.ceil(boxes.at(-1)!.height + fontSize * lineHeight * (lines.length - 1))
    group
      .attr('data-width', width)
      .attr('data-height', height)
      .attr('data-ismultiLine', lines.length > 1)
    return { node: group, width, height }
  }
}
