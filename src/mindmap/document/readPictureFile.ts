import { drawSmaller } from './drawSmaller'

/** Photos of phones have 12 million pixels, and a map keeps its pictures with each step that can be undone. */
const LONGEST_PX = 1600

/** A file that the reader has chosen, as a data address; pictures at the size that a map needs. */
export async function readPictureFile(file: Blob) {
  const address = await new Promise<string>(resolve => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.readAsDataURL(file)
  })
  if (!/^image\/(jpeg|png|webp)$/.test(file.type)) return address
  const image = new Image()
  image.src = address
  await image.decode().catch(() => {}) // what is no picture has no size either
  const isLarge = Math.max(image.naturalWidth, image.naturalHeight) > LONGEST_PX
  return isLarge ? drawSmaller(image, LONGEST_PX, file.type) : address
}
