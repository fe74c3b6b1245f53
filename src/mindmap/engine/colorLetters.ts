import { colors } from 'quasar'
import type { EngineNode } from 'simple-mind-map'
import contents from 'simple-mind-map/src/core/render/node/nodeCreateContents.js'
import Style from 'simple-mind-map/src/core/render/node/Style.js'
import { WORDS_COLOR } from '../document/pictureText'
import { isDarkTheme } from './themes'

/** The grey letters of dark themes have less on a note's ground, and can't be read there. */
const LEAST_CONTRAST = 2.75

function isLegible(letters: string, style: Style) {
  const page = isDarkTheme(style.ctx.mindMap.getTheme()) ? '#000' : '#fff' // shows through a clear map
  const behind = colors.blend(style.merge('backgroundColor', true), page)
  const ground = colors.blend(style.merge('fillColor'), behind)
  const [darker, lighter] = [colors.luminosity(letters), colors.luminosity(ground)].sort((a, b) => a - b)
  return (lighter! + 0.05) / (darker! + 0.05) >= LEAST_CONTRAST
}

/**
 * A theme's letters are made for its own grounds, those of notes with pictures for a light one. Where a node has
 * another, its letters are drawn in a colour that can be read there, unless the reader has chosen one.
 */
export function colorLetters() {
  const { merge } = Style.prototype
  Style.prototype.merge = function (name, isRoot) {
    const value = merge.call(this, name, isRoot)
    const { color, fillColor } = this.ctx.getData()
    if (name !== 'color' || color || !fillColor || isLegible(value, this)) return value
    const legible = isLegible(WORDS_COLOR, this) ? WORDS_COLOR : '#fff'
    this.addToEffectiveStyles({ color: legible })
    return legible
  }

  const { createRichTextNode } = contents
  contents.createRichTextNode = function (this: EngineNode, text = this.getData('text') ?? '') {
    const isKept = !this.getData('color') && isLegible(WORDS_COLOR, this.style)
    return createRichTextNode.call(this, isKept ? text : text.replace(`color: ${WORDS_COLOR};`, ''))
  }
}
