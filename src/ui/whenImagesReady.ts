const whenLoaded = (image: HTMLImageElement) =>
  new Promise(resolve => {
    image.addEventListener('load', resolve, { once: true })
    image.addEventListener('error', resolve, { once: true })
  })

/** Resolves once each picture in an element has loaded or failed, true in any case. */
export async function whenImagesReady(element: Element) {
  const images = element instanceof HTMLImageElement ? [element] : [...element.querySelectorAll('img')]
  // the browser fetches a lazy one only when it comes into sight
  await Promise.all(images.filter(image => !image.complete && image.loading !== 'lazy').map(whenLoaded))
  return true
}
