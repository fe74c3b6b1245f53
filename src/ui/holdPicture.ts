/**
 * Has a picture whose size is written down hold its place while it loads: its height follows from its shape, as the screen
 * may be narrower, and the text below would move.
 */
export function holdPicture({ style }: HTMLImageElement) {
  const { width, height } = style
  if (width.endsWith('px') && height.endsWith('px'))
    style.aspectRatio = `${parseFloat(width)} / ${parseFloat(height)}`
}
