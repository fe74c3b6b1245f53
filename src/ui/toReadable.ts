/** Reads colours in whatever way they are written. */
let pen: CanvasRenderingContext2D | undefined

/**
 * A colour of the same kind that can be read on the ground of every reading theme. None for black, white and greys:
 * such words take the page's own.
 */
export function toReadable(colour: string) {
  pen ??= document.createElement('canvas').getContext('2d')!
  pen.fillStyle = '#000' // stays where `colour` is none
  pen.fillStyle = colour
  const parts = /^#(..)(..)(..)$/.exec(pen.fillStyle)?.slice(1)
  if (!parts) return ''
  const channels = parts.map(one => parseInt(one, 16) / 255)
  if (Math.max(...channels) - Math.min(...channels) < 0.15) return ''
  const linear = channels.map(one => one ** 2.2)
  const light = 0.2126 * linear[0]! + 0.7152 * linear[1]! + 0.0722 * linear[2]!
  const wanted = Math.min(0.28, Math.max(0.21, light))
  const scale = Math.min(wanted / light, 1 / Math.max(...linear))
  const white = (wanted - light * scale) / (1 - light * scale) // what the strongest colour still lacks
  const mixed = linear.map(one => one * scale + (1 - one * scale) * white)
  return `rgb(${mixed.map(one => Math.round(255 * one ** (1 / 2.2))).join(', ')})`
}
