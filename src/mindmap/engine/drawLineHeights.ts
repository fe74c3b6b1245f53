import type { EngineNode } from 'simple-mind-map'
import contents from 'simple-mind-map/src/core/render/node/nodeCreateContents.js'

/** Of all lines that the engine draws, in letters. */
const ENGINE_LINE_HEIGHT = 1.2

/** Gives nodes the line height that the reader has chosen: the engine keeps it, but doesn't draw it. */
export function drawLineHeights() {
  const { createTextNode } = contents
  contents.createTextNode = function (this: EngineNode, text) {
    const drawn = createTextNode.call(this, text)
    const lineHeight = Number(this.getStyle('lineHeight', false))
    if (!lineHeight || this.getData('richText')) return drawn
    const more = (lineHeight - ENGINE_LINE_HEIGHT) * Number(this.getStyle('fontSize', false))
    const lines = drawn.node.children()
    lines.forEach((line, index) => line.attr('y', Number(line.attr('y')) + more * index))
    return { ...drawn, height: drawn.height + more * (lines.length - 1) }
  }
}
