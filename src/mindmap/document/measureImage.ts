/** In px; 0 by 0 when there is no picture at the address. */
export async function measureImage(address: string) {
  const image = new Image()
  image.src = address
  try {
    await image.decode()
  } catch {
    if (!image.naturalWidth) return { width: 0, height: 0 } // large ones may fail to decode and show all the same
  }
  return { width: image.naturalWidth, height: image.naturalHeight }
}
