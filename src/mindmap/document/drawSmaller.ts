/** A picture as a data address, its longer side at most `longestPx`. */
export function drawSmaller(image: HTMLImageElement, longestPx: number, type = 'image/png') {
  const scale = Math.min(1, longestPx / Math.max(image.naturalWidth, image.naturalHeight))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(image.naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(image.naturalHeight * scale))
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL(type, 0.85)
}
