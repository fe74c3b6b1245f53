import type { EngineNode } from 'simple-mind-map'
import contents, { type Group, type Line } from 'simple-mind-map/src/core/render/node/nodeCreateContents.js'

/** Of the engine's lines, in letters. */
const LINE_HEIGHT = 1.2
/** How much of a line stands left of its place. */
const ANCHORS: Record<string, { name: string; share: number }> = {
  left: { name: 'start', share: 0 },
  center: { name: 'middle', share: 0.5 },
  right: { name: 'end', share: 1 },
}

/** The words of a drawn line, in lines that have room. Undefined where some of them, such as double blanks, don't show. */
function breakLine({ node }: Line, words: string, roomPx: number) {
  if (node.getNumberOfChars() !== words.length) return undefined
  const letters = [...words]
  const lines: { words: string; width: number }[] = []
  let start = 0
  while (letters.length) {
    // the most letters that have room, but one at least
    let [fits, tooMany] = [1, letters.length + 1]
    const read = (count: number) => letters.slice(0, count).join('')
    const measure = (count: number) => node.getSubStringLength(start, read(count).length)
    while (tooMany - fits > 1) {
      const count = (fits + tooMany) >> 1
      if (measure(count) > roomPx) tooMany = count
      else fits = count
    }
    const line = { words: read(fits), width: measure(fits) }
    lines.push(line)
    start += line.words.length
    letters.splice(0, fits)
  }
  return lines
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
  contents.createTextNode = function (this: EngineNode, specified) {
    const text = String((typeof specified === 'string' ? specified : this.getData('text')) ?? '').replace(
      /\n$/,
      '',
    )
    if (this.getData('richText') || !text) return createTextNode.call(this, specified)
    delete this.getData().needUpdate
    delete this.getData().resetRichText

    const roomPx = this.mindMap.opt.textAutoWrapWidth
    const fontSize = Number(this.getStyle('fontSize', false))
    const lineHeight = Number(this.getStyle('lineHeight', false)) || LINE_HEIGHT
    const anchor = ANCHORS[String(this.getStyle('textAlign', false))] ?? ANCHORS.left!
    const group = this.mindMap.svg.group() // only what is in the page can be measured
    const draw = (words: string) => {
      const line = group
        .plain(words || '\ufeff')
        .addClass('smm-text-node-wrap')
        .attr('text-anchor', anchor.name)
        .attr('style', 'white-space: pre') // code keeps its indents
      this.style.text(line)
      return line
    }

    const given = text.split('\n')
    let lines = given.map(draw)
    const boxes = lines.map(({ node }) => node.getBBox())
    let widths = boxes.map(box => box.width)
    if (widths.some(width => width > roomPx)) {
      const broken = lines.map((line, index) =>
        widths[index]! > roomPx
          ? breakLine(line, given[index]!, roomPx)
          : [{ words: given[index]!, width: widths[index]! }],
      )
      group.clear()
      if (broken.includes(undefined)) {
        group.remove()
        return createTextNode.call(this, specified)
      }
      const all = broken.flatMap(some => some!)
      lines = all.map(({ words }) => draw(words))
      widths = all.map(({ width }) => width)
    }
    // all have one font, and so one height
    const { y: top, height: lineBox } = boxes[0]!
    const widest = Math.max(...widths)
    const firstTop = ((LINE_HEIGHT - 1) * fontSize) / 2
    lines.forEach((line, index) => line.attr('y', firstTop + fontSize * lineHeight * index - top))
    keepPlace(group, lines, { x: -widest * anchor.share, y: firstTop })
    group.remove()
    const width = Math.min(Math.ceil(widest), roomPx)
    const height = Math.ceil(lineBox + fontSize * lineHeight * (lines.length - 1))
    group
      .attr('data-width', width)
      .attr('data-height', height)
      .attr('data-ismultiLine', lines.length > 1)
    return { node: group, width, height }
  }
}
